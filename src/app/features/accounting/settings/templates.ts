import type { AccountingCategory, AccountingTax, BillingProfile, Id, SavingRecord, UserAddress } from '@core/records';

interface RecordsByKind {
  taxes: AccountingTax;
  boxes: SavingRecord;
  billing: BillingProfile;
  categories: AccountingCategory;
  userAddress: UserAddress;
}

export type SettingsKind = keyof RecordsByKind;

/** A record as the settings tables list it, tagged with its kind. */
export type SettingsRow<Kind extends SettingsKind = SettingsKind> = {
  [Each in Kind]: RecordsByKind[Each] & { key: Each };
}[Kind];

export interface AccountingEditDialogData {
  type: SettingsKind;
  /** The record to edit. Without one the dialog adds a record. */
  info?: SettingsRow;
  /** The categories that may become the parent. */
  categoryParents?: { id: Id; name: string }[];
  /** The billing profile that an address belongs to. */
  profileId?: Id;
}

export type FieldValue = string | number | boolean | null;

export interface AccountingFieldTemplate {
  key: string;
  type: 'input' | 'selector' | 'check';
  /** The label: a fixed text or a catalogue key. */
  name: string;
  /** A heading that precedes the field. */
  heading?: string;
  required?: boolean | ((record: SettingsRow | undefined) => boolean);
  pattern?: RegExp;
  inputType?: 'number' | 'email';
  /** The field shares its line with the next. */
  isHalf?: boolean;
}

const atom = String.raw`[^<>()[\]\\.,;:\s@"]`;
const emailPattern = new RegExp(String.raw`^(${atom}+(\.${atom}+)*|".+")@(${atom}+\.)+${atom}{2,}$`);

const name = (key: string): AccountingFieldTemplate => ({ key, type: 'input', name: 'Nombre', required: true });
const description: AccountingFieldTemplate = { key: 'description', type: 'input', name: 'Descripción' };
const active: AccountingFieldTemplate = { key: 'active', type: 'check', name: 'global.common.activate' };

/** The word for each kind of record, and its fields in display order. */
export const templates: Record<SettingsKind, { word: string; fields: AccountingFieldTemplate[] }> = {
  taxes: {
    word: 'impuesto',
    fields: [name('title'), { key: 'percent', type: 'input', name: 'Porcentaje', inputType: 'number', required: true }],
  },
  boxes: {
    word: 'caja',
    fields: [
      name('name'),
      description,
      {
        key: 'IBAN',
        type: 'input',
        name: 'IBAN',
        required: (record) => record?.key === 'boxes' && (record.allowDom || record.allowGlobaTalent),
      },
      { key: 'facturactionProfile', type: 'selector', name: 'Perfil de facturación', required: true },
      active,
    ],
  },
  billing: {
    word: 'perfil de facturación',
    fields: [
      {
        key: 'fiscalDay',
        type: 'selector',
        name: 'Día',
        required: true,
        isHalf: true,
        heading: 'Inicio del año fiscal',
      },
      { key: 'fiscalMonth', type: 'selector', name: 'Mes', required: true, isHalf: true },
      { ...name('firstName'), heading: 'global.title.general_info' },
      {
        key: 'email',
        type: 'input',
        name: 'Correo electrónico',
        inputType: 'email',
        required: true,
        pattern: emailPattern,
      },
      { key: 'cif', type: 'input', name: 'CIF', required: true },
    ],
  },
  categories: {
    word: 'categoría',
    fields: [name('name'), description, { key: 'categoryParent', type: 'selector', name: 'Categoria Padre' }, active],
  },
  userAddress: {
    word: 'dirección',
    fields: [
      { key: 'address', type: 'input', name: 'Dirección', required: true },
      { key: 'countryId', type: 'selector', name: 'País', required: true, isHalf: true },
      { key: 'postalCodeId', type: 'input', name: 'Código postal', required: true, isHalf: true },
    ],
  },
};

/** Returns the value with which a field starts. */
export function startValue({ key, type }: AccountingFieldTemplate, record: SettingsRow | undefined): FieldValue {
  const nested = record?.key === 'billing' && { ...record.facturationProfile, cif: record.userCif?.[0]?.cif };
  const values: Record<string, unknown> = { ...record, ...nested };
  return (values[key] as FieldValue | undefined) ?? (type === 'check' ? false : null);
}
