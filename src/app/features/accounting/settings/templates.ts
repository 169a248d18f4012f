import type { ValidatorFn } from '@angular/forms';
import { takesBankPayments } from '@core/payment-methods';
import type { AccountingCategory, AccountingTax, BillingProfile, Id, SavingRecord, UserAddress } from '@core/records';
import { FormValidators } from '@shared/forms/form-validators/form-validators';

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
  id?: Id;
  /** The billing profile that an address belongs to. */
  profileId?: Id;
}

export type FieldValue = string | number | boolean | null;

/** What the form of the dialog holds. */
export type SettingsValues = Record<string, FieldValue>;

export interface AccountingFieldTemplate {
  key: string;
  type: 'input' | 'selector' | 'check';
  /** The label: a fixed text or a catalogue key. */
  name: string;
  /** A heading that precedes the field. */
  heading?: string;
  required?: boolean | ((record: SettingsRow | undefined) => boolean);
  pattern?: RegExp;
  validator?: ValidatorFn;
  inputType?: 'email';
  /** The field takes a number within these limits, which may have decimals. */
  range?: { min: number; max: number };
  /** The field shares its line with the next. */
  isHalf?: boolean;
}

const atom = String.raw`[^<>()[\]\\.,;:\s@"]`;
const emailPattern = new RegExp(String.raw`^(${atom}+(\.${atom}+)*|".+")@(${atom}+\.)+${atom}{2,}$`);

const name = (key: string): AccountingFieldTemplate => ({
  key,
  type: 'input',
  name: 'global.common.name',
  required: true,
});
const description: AccountingFieldTemplate = { key: 'description', type: 'input', name: 'global.common.description' };
const active: AccountingFieldTemplate = { key: 'active', type: 'check', name: 'global.common.activate' };

/** The key of the word for each kind of record, and its fields in display order. */
export const templates: Record<SettingsKind, { word: string; fields: AccountingFieldTemplate[] }> = {
  taxes: {
    word: 'global.table.titles.taxes_one',
    fields: [
      name('title'),
      {
        key: 'percent',
        type: 'input',
        name: 'module.accounting.percentage',
        range: { min: 0, max: 100 },
        required: true,
      },
    ],
  },
  boxes: {
    word: 'global.table.titles.savings_one',
    fields: [
      name('name'),
      description,
      {
        key: 'IBAN',
        type: 'input',
        name: 'IBAN',
        required: (record) => record?.key === 'boxes' && takesBankPayments(record),
        validator: FormValidators.IBANNoRequired,
      },
      {
        key: 'facturactionProfile',
        type: 'selector',
        name: 'global.table.headers.facturactionProfile',
        required: true,
      },
      active,
    ],
  },
  billing: {
    word: 'global.table.titles.facture_profiles_one',
    fields: [
      {
        key: 'fiscalDay',
        type: 'selector',
        name: 'module.calendar.view_day',
        required: true,
        isHalf: true,
        heading: 'module.accounting.startYear',
      },
      { key: 'fiscalMonth', type: 'selector', name: 'module.calendar.view_month', required: true, isHalf: true },
      { ...name('firstName'), heading: 'global.title.general_info' },
      {
        key: 'email',
        type: 'input',
        name: 'global.common.email',
        inputType: 'email',
        required: true,
        pattern: emailPattern,
      },
      { key: 'cif', type: 'input', name: 'module.accounting.cif', required: true },
    ],
  },
  categories: {
    word: 'global.table.titles.categories_one',
    fields: [
      name('name'),
      description,
      { key: 'categoryParent', type: 'selector', name: 'module.accounting.parent_category' },
      active,
    ],
  },
  userAddress: {
    word: 'global.table.titles.addresses_one',
    fields: [
      { key: 'address', type: 'input', name: 'global.common.direction', required: true },
      { key: 'countryId', type: 'selector', name: 'global.common.country', required: true, isHalf: true },
      { key: 'postalCodeId', type: 'input', name: 'global.inscription.postal_code', required: true, isHalf: true },
    ],
  },
};

/** Returns the values with which the form starts. */
export function startValues(type: SettingsKind, record?: SettingsRow): SettingsValues {
  const nested = record?.key === 'billing' && { ...record.facturationProfile, cif: record.userCif?.[0]?.cif };
  const values: Record<string, unknown> = { ...record, ...nested };
  const { fields } = templates[type];
  return Object.fromEntries(
    fields.map((field) => [field.key, (values[field.key] as FieldValue) ?? (field.type === 'check' ? false : null)]),
  );
}
