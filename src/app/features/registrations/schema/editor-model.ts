import type { PathObject, SchemaField } from '@core/records';
import { catalogues } from './field-catalogues';
import type { CatalogueSection, InscriptionSchemaKind } from './field-catalogues';
import { pathObjectOf, sectionsIn } from './form-model';
import type { FoundField } from './form-model';

/** Converts between schemas and the registration editor's tables of fields. No argument is changed. */

/** 0 hidden, 1 optional, 2 made mandatory by the registration, 3 mandatory in the base schema. */
export type FieldRequirementLevel = 0 | 1 | 2 | 3;

export type AdminFieldEntry = SchemaField & { name: string; required: FieldRequirementLevel };

/** A section of the editor. Its other keys are its fields: read them with `adminFieldsOf`. */
export interface AdminSection extends Pick<CatalogueSection, 'name' | 'tooltip' | 'alert'> {
  active: boolean;
  [field: string]: unknown;
}

export type AdminInscriptionFormModel = Record<string, AdminSection>;

export interface AdminFieldRow {
  nameInEsquema: string;
  show: { val: boolean };
  require: { val: boolean };
}

export function adminFieldsOf(section: AdminSection): [nameInEsquema: string, entry: AdminFieldEntry][] {
  const { active: _active, name: _name, tooltip: _tooltip, alert: _alert, ...fields } = section;
  return Object.entries(fields as Record<string, AdminFieldEntry>);
}

/** Lists the fields of the base schema with their levels in a registration's own schema. A new one shows them all. */
export function editorModel(
  base: PathObject,
  kind: InscriptionSchemaKind,
  own: PathObject = base,
): AdminInscriptionFormModel {
  const ownSections = sectionsIn(own, kind);
  const ownFields = ownSections.flatMap(({ fields }) => fields);
  const levelOf = ({ descriptor, required }: FoundField): FieldRequirementLevel => {
    if (required) return 3;
    const asked = ownFields.find((field) => field.descriptor === descriptor);
    return !asked ? 0 : asked.required ? 2 : 1;
  };
  return Object.fromEntries(
    sectionsIn(base, kind).map(({ key, section: { name, tooltip, alert }, fields }) => {
      const entries = fields.map((field) => [
        field.descriptor.nameInEsquema,
        { ...structuredClone(field.record), required: levelOf(field), name: field.descriptor.name },
      ]);
      const active = ownSections.some((section) => section.key === key);
      return [
        key,
        { ...Object.fromEntries(entries), active, name, ...(tooltip && { tooltip }), ...(alert && { alert }) },
      ];
    }),
  );
}

/** Returns the base schema without the hidden fields, and with the mandatory ones listed as required. */
export function schemaOfRows(
  base: PathObject,
  rows: Readonly<Record<string, readonly AdminFieldRow[]>>,
  kind: InscriptionSchemaKind,
): PathObject {
  const schema = structuredClone(base);
  for (const [key, sectionRows] of Object.entries(rows)) {
    for (const { nameInEsquema: name, show, require } of sectionRows) {
      const path = catalogues[kind][key]?.properties.find(({ nameInEsquema }) => nameInEsquema === name)?.path;
      const holder = path && pathObjectOf(schema, path);
      if (!holder) continue;
      const required = holder.required ?? [];
      if (show.val) {
        if (require.val && !required.includes(name)) holder.required = [...required, name];
      } else {
        holder.required = required.filter((other) => other !== name);
        delete holder.properties[name];
        dropEmpty(schema, path);
      }
    }
  }
  return schema;
}

/** Removes the path objects that have no field left, innermost first. */
function dropEmpty(schema: PathObject, path: readonly string[]): void {
  if (!path.length || Object.keys(pathObjectOf(schema, path)!.properties).length) return;
  const outer = path.slice(0, -1);
  delete pathObjectOf(schema, outer)!.properties[path.at(-1)!];
  dropEmpty(schema, outer);
}
