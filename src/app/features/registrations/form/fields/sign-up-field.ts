import { signal } from '@angular/core';
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { dateOf } from '@core/days/dates';
import { plainIban } from '@core/iban';
import { compactPhone } from '@core/phones';
import type { Day, Json } from '@core/records';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';
import { dayOfAnswer } from '../../schema/answer-texts';
import { isFilled, isGiven } from '../../schema/answers';
import type { InputType, SubField } from '../../schema/field-catalogues';
import type { FieldEntry } from '../../schema/form-model';

/** Builds the controls of a form's fields, filled with what is stored, and reads their answers back. */

export type Widget = Exclude<InputType, 'custom-selector'> | 'number' | 'boolean';

/** A field's entry, with what only the form's own rows set. */
export type FieldLook = FieldEntry & { autocomplete?: string; latestDay?: Day };

export interface SignUpField {
  /** The name of its control in the group that holds it. */
  key: string;
  /** The element id. */
  id: string;
  widget: Widget;
  entry: FieldLook;
  control: AbstractControl;
  /** Returns the value in the form that the converters take. */
  read(): unknown;
  /** The sub-fields of an object field, or the two boxes of a time. */
  parts?: SignUpField[];
  rows?: FieldRows;
}

type Body = Pick<SignUpField, 'control' | 'read' | 'parts' | 'rows'>;

export const sanitizeFieldKey = (key: string): string =>
  key.replace(/\s/g, '').replaceAll('.', '_').replace('///', '-');

const stringWidgets: readonly InputType[] = [
  'text',
  'textarea',
  'time',
  'image',
  'file',
  'selector',
  'selector-filter',
  'selector-input',
  'checkbox',
  'radiobutton',
  'mark',
];

/** Returns null for a kind of field that the form cannot draw. */
export function widgetOf({ type, inputType = 'text' }: FieldEntry): Widget | null {
  if (type === 'date' || type === 'array' || type === 'boolean' || type === 'object') return type;
  if (type === 'number') return inputType === 'text' ? 'number' : inputType === 'selector' ? 'selector' : null;
  if (type !== 'string') return null;
  if (inputType === 'custom-selector') return 'selector';
  return stringWidgets.includes(inputType) ? inputType : null;
}

/**
 * Creates the fields that can be drawn. `stored` holds the values by key. Only a sign-up must begin with a row in each
 * required list and bring copies of the documents: the club may know a document without them.
 */
export function createFields(
  entries: readonly (readonly [string, FieldLook])[],
  stored: Json,
  { idPrefix = '', isSignUp = false } = {},
): SignUpField[] {
  return entries.flatMap(([key, entry]) => {
    const widget = widgetOf(entry);
    if (!widget) return [];
    const id = idPrefix + sanitizeFieldKey(key);
    const value = stored[key] ?? null;
    let body: Body;
    if (widget === 'object') body = objectBody(entry, stored, isSignUp);
    else if (widget === 'array') body = arrayBody(key, entry, value, entry.required && isSignUp ? 1 : 0);
    else if (widget === 'time') body = timeBody(id, entry, value);
    else if (widget === 'date') body = dateBody(entry, value);
    else if (widget === 'checkbox') body = ticksBody(entry, value);
    else body = plainBody(widget, entry, value, cleanerOf(key, widget, entry));
    return { key, id, widget, entry, ...body };
  });
}

/** Field keys may hold dots, so reach these controls through `controls`, never through `get`. */
export function groupOf(fields: readonly SignUpField[]): FormGroup {
  return new FormGroup(Object.fromEntries(fields.map(({ key, control }) => [key, control])));
}

export function valuesOf(fields: readonly SignUpField[]): Json {
  return Object.fromEntries(fields.map((field) => [field.key, field.read()]));
}

/** Describes a sub-field or a column like any other field. */
export function subEntry({ type, regrex, ...look }: SubField, required: boolean): FieldLook {
  const isOwnType = type === 'number' || type === 'date' || type === 'boolean';
  return { ...look, required, schema: regrex, type: isOwnType ? type : 'string', inputType: isOwnType ? 'text' : type };
}

export interface FieldRow {
  id: string;
  control: FormGroup;
  fields: SignUpField[];
}

/** The rows of a list field. The first `minCount` are always there and cannot be deleted. */
export class FieldRows {
  readonly control = new FormArray<FormGroup>([]);
  readonly list = signal<readonly FieldRow[]>([]);

  constructor(
    readonly fieldName: string,
    private readonly columns: readonly (readonly [string, FieldLook])[],
    readonly minCount: number,
    stored: readonly Json[] = [],
  ) {
    for (const element of stored) this.addNewData(element);
    while (this.list().length < minCount) this.addNewData();
  }

  addNewData(element: Json = {}): FieldRow {
    const id = this.freeId();
    const fields = createFields(this.columns, element, { idPrefix: `${id}_` });
    const row = { id, fields, control: groupOf(fields) };
    this.control.push(row.control);
    this.list.update((rows) => [...rows, row]);
    return row;
  }

  delete(position: number): void {
    this.control.removeAt(position);
    this.list.update((rows) => rows.toSpliced(position, 1));
  }

  /** The first rows stay, even if there are to be fewer. */
  setCount(count: number): void {
    while (this.list().length < count) this.addNewData();
    while (this.list().length > Math.max(count, this.minCount)) this.delete(this.list().length - 1);
  }

  read(): Json[] {
    const cell = (field: SignUpField) => {
      const value = field.read() ?? '';
      return field.widget === 'number' && isFilled(value) ? Number(value) : value;
    };
    return this.list().map(({ fields }) => Object.fromEntries(fields.map((field) => [field.key, cell(field)])));
  }

  private freeId(index = 0): string {
    const id = `${this.fieldName}_${index}`;
    return this.list().some((row) => row.id === id) ? this.freeId(index + 1) : id;
  }
}

/** Phones offer the decimal sign of their own language. Blanks alone stand for an empty field. */
const decimal = /^\s*(-?\d+([.,]\d+)?\s*)?$/;

/** Measures that people type in another unit: 62500 is a weight in grams, and 1.80 a height in metres. */
const inOtherUnit = { kg: /^\s*\d{4}/, cm: /^\s*\d[.,]\d/ };

/** A weight is converted, so it must be a number even where the registration asks for a text. */
const isNumeric = (widget: Widget, { unit }: FieldLook) => widget === 'number' || unit === 'kg';

type Cleaner = (text: string) => string | null;

/** People write the year 2022 as "2.022", too. A measure such as "62.500" kg has decimals. */
const ungrouped = (text: string) => (/^\s*-?[1-9]\d{0,2}[.,]\d{3}\s*$/.test(text) ? text.replace(/[.,]/g, '') : text);

/** Returns what turns the text that people type into the one that the platform takes. */
function cleanerOf(key: string, widget: Widget, entry: FieldLook): Cleaner {
  if (isNumeric(widget, entry)) return (text) => (entry.unit ? text : ungrouped(text)).trim().replace(',', '.');
  if (entry.customValidator?.errorValue === 'invalidIBAN') return plainIban;
  if (/^phone\d$/.test(key)) return compactPhone;
  return (text) => text.trim();
}

function plainBody(widget: Widget, entry: FieldLook, stored: unknown, clean: Cleaner): Body {
  const control = new FormControl(widget === 'boolean' ? !!stored : stored, validatorsOf(widget, entry, clean));
  const read = () => (typeof control.value === 'string' ? clean(control.value) : control.value);
  return { control, read };
}

function validatorsOf(widget: Widget, entry: FieldLook, clean: Cleaner): ValidatorFn[] {
  const { required, schema, unit, validator, customValidator } = entry;
  return [
    required && (widget === 'boolean' ? Validators.requiredTrue : Validators.required),
    required && notBlank,
    isNumeric(widget, entry) && Validators.pattern(decimal),
    unit && unitCheck(unit),
    schema && patternCheck(schema, widget, clean),
    validator,
    customValidator?.validFunction(required),
  ].filter((check) => typeof check === 'function');
}

function unitCheck(unit: keyof typeof inOtherUnit): ValidatorFn {
  return ({ value }) => (inOtherUnit[unit].test(String(value ?? '')) ? { pattern: true } : null);
}

function patternCheck(schema: string, widget: Widget, clean: Cleaner): ValidatorFn {
  const pattern = new RegExp(`^(?:${schema})$`);
  return ({ value }) => {
    if (!isFilled(value)) return null;
    let text = clean(String(value));
    if (!text) return null;
    if (widget === 'image' || widget === 'file') {
      // A stored file was checked when it came. Of a new one only the head is matched: 20 MB would exhaust the stack.
      if (!text.startsWith('data:')) return null;
      text = text.slice(0, text.indexOf(',') + 65);
    }
    return pattern.test(text) ? null : { pattern: true };
  };
}

function ticksBody({ options = [], required }: FieldLook, stored: unknown): Body {
  const ticks = options.map((_, index) => new FormControl(Array.isArray(stored) && stored.includes(index)));
  const control = new FormArray(ticks, required ? FormValidators.hasOneTrue : null);
  return { control, read: () => control.value };
}

/** The box holds a day. A custom date is stored as its sender's midnight in seconds, which stays while its day does. */
function dateBody({ required, auxType }: FieldLook, stored: unknown): Body {
  const seconds = auxType && isFilled(stored) && Number.isFinite(Number(stored)) ? Number(stored) : null;
  const storedDay = seconds === null ? String(stored ?? '').slice(0, 10) || null : dayOfAnswer(seconds);
  const control = new FormControl(storedDay, required ? Validators.required : null);
  const read = () => {
    const day = control.value;
    if (!auxType || !day) return day;
    return seconds !== null && day === storedDay ? seconds * 1000 : dateOf(day).getTime();
  };
  return { control, read };
}

function timeBody(id: string, { required }: FieldLook, stored: unknown): Body {
  const total = isGiven(stored) ? Math.floor(Number(stored) / 1000) : null;
  const box = (name: string) => subEntry({ type: 'number', name, regrex: '\\d+' }, required);
  const parts = createFields(
    [
      ['minutes', box('global.common.minutes')],
      ['seconds', box('global.common.seconds')],
    ],
    total === null ? {} : { minutes: Math.floor(total / 60), seconds: total % 60 },
    { idPrefix: `${id}_` },
  );
  const read = () => {
    const [minutes, seconds] = parts.map((part) => parseInt(String(part.read()), 10));
    const typed = 60 * minutes + seconds;
    return typed === total ? stored : 1000 * typed;
  };
  return { control: groupOf(parts), read, parts };
}

/** A yes/no question switches its dependent sub-fields on. Switched off, they are emptied, unchecked and not sent. */
function objectBody(entry: FieldLook, stored: Json, needsCopies: boolean): Body {
  const { properties = {}, depended, dependent = [], notRequired = [] } = entry;
  const isRequired = (key: string, { type }: SubField) =>
    dependent.includes(key) && !notRequired.includes(key) && (type !== 'image' || needsCopies);
  const parts = createFields(
    Object.entries(properties).map(([key, sub]) => [key, subEntry(sub, isRequired(key, sub))] as const),
    stored,
  );
  const question = parts.find(({ key }) => key === depended)?.control;
  const followers = parts.filter(({ key }) => dependent.includes(key)).map(({ control }) => control);
  const changeBool = (isOn: boolean) => {
    for (const control of followers) {
      if (isOn) control.enable();
      else control.reset({ value: null, disabled: true });
    }
  };
  if (question) {
    if (followers.some(({ value }) => isFilled(value))) question.setValue(true);
    changeBool(question.value);
    question.valueChanges.subscribe(changeBool);
  }
  return { control: groupOf(parts), read: () => valuesOf(parts), parts };
}

function arrayBody(key: string, entry: FieldLook, stored: unknown, minCount: number): Body {
  const { arrayDescription = {}, mandatory = [], required } = entry;
  const columns = Object.entries(arrayDescription).map(
    ([name, column]) => [name, subEntry(column, mandatory.includes(name))] as const,
  );
  const rows = new FieldRows(key, columns, minCount, Array.isArray(stored) ? stored : []);
  rows.control.setValidators(required ? Validators.required : null);
  rows.control.updateValueAndValidity();
  return { control: rows.control, read: () => rows.read(), rows };
}
