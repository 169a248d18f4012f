import { live } from '@core/live';
import type { InscriptionQuestions, PathObject } from '@core/records';
import { adminFieldsOf, editorModel, schemaOfRows } from '../../../schema/editor-model';
import type { AdminSection } from '../../../schema/editor-model';
import type { InscriptionSchemaKind } from '../../../schema/field-catalogues';

export interface CheckCellValue {
  val: boolean;
  disabled: boolean;
}

export interface FieldRequirementRow {
  /** The catalogue key of the field's name. */
  name: string;
  nameInEsquema: string;
  /** Both boxes are disabled for a field that the platform requires. Only its section's switch can drop it. */
  show: CheckCellValue;
  require: CheckCellValue;
}

export interface FieldSection extends Pick<AdminSection, 'name' | 'tooltip' | 'alert' | 'active'> {
  key: string;
  kind: InscriptionSchemaKind;
  informationText: string;
  rows: FieldRequirementRow[];
}

/** What is chosen in a section, without what its panel looks like. */
export interface FieldSectionValues {
  id: string;
  informationText: string;
  fields: { id: string; show: boolean; require: boolean }[];
}

type Schemas = Pick<InscriptionQuestions, 'zaldekForm' | 'playerForm'>;
type FieldChoice = Schemas & Pick<InscriptionQuestions, 'inscriptionInternalTitles'>;

const noFields: PathObject = { properties: {} };

/** Which of the platform's fields a registration asks for, and which of them are mandatory. Its records are live. */
export class FieldTables {
  readonly sections: FieldSection[];

  /** Without `stored`, every field starts shown. */
  constructor(
    private readonly base: Schemas,
    stored?: Partial<FieldChoice>,
  ) {
    const own = stored ?? base;
    const texts = stored?.inscriptionInternalTitles ?? {};
    this.sections = [
      ...sectionsOf(base.zaldekForm, own.zaldekForm ?? noFields, 'zaldek', texts),
      ...sectionsOf(base.playerForm, own.playerForm ?? noFields, 'player', texts),
    ];
  }

  /** Switching a section on brings back only the fields that the platform requires. */
  changeSection(section: FieldSection, active: boolean): void {
    section.active = active;
    for (const { show, require } of section.rows) show.val = require.val = active && show.disabled;
  }

  /** A mandatory field is always shown. */
  changeRequired(row: FieldRequirementRow, check: 'show' | 'require', val: boolean): void {
    row[check].val = val;
    if (check === 'show' && !val) row.require.val = false;
    if (check === 'require' && val) row.show.val = true;
  }

  values(): FieldSectionValues[] {
    return this.sections.map(({ key, informationText, rows }) => ({
      id: key,
      informationText,
      fields: rows.map(({ nameInEsquema, show, require }) => ({
        id: nameInEsquema,
        show: show.val,
        require: require.val,
      })),
    }));
  }

  choice(values = this.values()): FieldChoice {
    const kindOf = new Map(this.sections.map(({ key, kind }) => [key, kind]));
    const rowOf = ({ id, show, require }: FieldSectionValues['fields'][number]) => ({
      nameInEsquema: id,
      show: { val: show },
      require: { val: require },
    });
    const rowsOf = (kind: InscriptionSchemaKind) =>
      Object.fromEntries(
        values.filter(({ id }) => kindOf.get(id) === kind).map(({ id, fields }) => [id, fields.map(rowOf)]),
      );
    return {
      zaldekForm: schemaOfRows(this.base.zaldekForm, rowsOf('zaldek'), 'zaldek'),
      playerForm: schemaOfRows(this.base.playerForm, rowsOf('player'), 'player'),
      inscriptionInternalTitles: Object.fromEntries(values.map(({ id, informationText }) => [id, informationText])),
    };
  }

  /** The same fields as another state of the registration asks for them. */
  storedAs(stored: Partial<FieldChoice>): FieldTables {
    return new FieldTables(this.base, stored);
  }
}

function sectionsOf(
  base: PathObject,
  own: PathObject,
  kind: InscriptionSchemaKind,
  texts: Record<string, string>,
): FieldSection[] {
  return Object.entries(editorModel(base, kind, own)).map(([key, section]) => {
    const { name, tooltip, alert, active } = section;
    const rows = adminFieldsOf(section).map(([nameInEsquema, { name, required: level }]) => ({
      name,
      nameInEsquema,
      show: live({ val: active && level > 0, disabled: level === 3 }),
      require: live({ val: active && level > 1, disabled: level === 3 }),
    }));
    return live({ key, kind, name, tooltip, alert, active, informationText: texts[key] ?? '', rows });
  });
}
