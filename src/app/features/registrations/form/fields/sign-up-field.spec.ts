/*
 * Checks that fields built by createFields keep stored answers, refuse wrong input and read typed
 * text in the form that the platform takes. Most cases build a single field, through one of two
 * helpers, and then look at its control or call read(). The last two follow a question and a list
 * through several changes, so the order of their steps matters.
 */
import type { FormGroup } from '@angular/forms';
import { optionalsFields } from '../../schema/field-catalogues';
import { catalogueModel, fieldsOf } from '../../schema/form-model';
import { createFields } from './sign-up-field';
import type { FieldLook } from './sign-up-field';

/**
 * The key holds a dot on purpose: stored values must be found by the whole key, not by a path.
 */
const custom = (type: keyof typeof optionalsFields, stored?: unknown, more?: Partial<FieldLook>) =>
  createFields([['a.b', { name: 'A', required: false, ...optionalsFields[type], ...more }]], { 'a.b': stored })[0];

/**
 * Takes the longer way through catalogueModel and fieldsOf, so that what the catalogue adds, such
 * as a unit, is checked too. The field is listed as required.
 */
function fromCatalogue(path: string, name: string, record: { type: string }, stored = {}, isSignUp = false) {
  const model = catalogueModel({ properties: { [path]: { properties: { [name]: record }, required: [name] } } });
  return createFields(fieldsOf(Object.values(model)[0]), stored, { isSignUp })[0];
}

describe('the fields of a sign-up form', () => {
  it.each([
    ['DATE', 1_600_000_123, 1_600_000_123_000],
    ['DATE', 0, 0],
    ['TIME', 125_500, 125_500],
    ['TIME', 0, 0],
    ['TIME', undefined, NaN],
    ['SELECTOR', 0, 0],
    ['CHECKBOX', [0, 2], [true, false, true]],
  ] as const)('give back a stored %s of %j unchanged', (type, stored, value) => {
    // A time of 125,500 ms fills the boxes with 2 and 5. As 2 × 60 + 5 is still the stored 125
    // seconds, the stored value comes back with its half second, not 125,000. Empty boxes give
    // NaN, and a stored 0 must not pass for empty.
    expect(custom(type, stored, { options: ['x', 'y', 'z'] }).read()).toEqual(value);
  });

  it.each([
    ['Tokyo', '2024-05-11T15:00Z'],
    ['Lima', '2024-05-12T05:00Z'],
  ])('show the day that somebody in %s has chosen', (_, midnight) => {
    // Both instants are midnight of 12 May on the sender's clock: Tokyo is nine hours ahead of
    // UTC, Lima five behind.
    expect(custom('DATE', Date.parse(midnight) / 1000).control.value).toBe('2024-05-12');
  });

  it.each<[keyof typeof optionalsFields, Partial<FieldLook>, unknown, boolean]>([
    ['BOOL', { required: true }, false, false],
    ['TEXT', { required: true }, '  ', false],
    ['CHECKBOX', { required: true, options: ['x'] }, [], false],
    ['TEXT', {}, 'x'.repeat(151), false],
    ['NUM', {}, '1,5', true],
    ['NUM', {}, '1 o 2', false],
    ['NUM', {}, ' ', true],
    ['STRING', { schema: '\\d{5}' }, ' ', true],
    ['STRING', { schema: '\\d{5}', required: true }, ' ', false],
    ['STRING', { schema: 'a|b' }, 'ab', false],
    ['IMAGE', { schema: 'data:image/jpeg;base64,(\\w{4})*' }, `data:image/jpeg;base64,${'A'.repeat(20_000_000)}`, true],
    ['IMAGE', { schema: 'data:image/jpeg;base64,.*' }, 'data:image/png;base64,AAAA', false],
  ])('check a %s with %j', (type, look, value, isValid) => {
    // `a|b` refuses "ab" because patternCheck puts the schema in a group before anchoring it. The
    // huge image passes because only the head and 64 characters after the comma are matched, which
    // still fit groups of four.
    expect(custom(type, value, look).control.valid).toBe(isValid);
  });

  it.each([
    ['NUM', '2.022', '2022'],
    ['NUM', ' 1,5 ', '1.5'],
    ['NUM', '0.125', '0.125'],
    ['STRING', ' 12345678Z ', '12345678Z'],
  ] as const)('read a %s that was typed as "%s"', (type, typed, answer) => {
    // "2.022" loses its point as a thousands sign, but "0.125" starts with a zero and so stays a
    // decimal.
    expect(custom(type, typed).read()).toBe(answer);
  });

  it.each(['number', 'string'])('take only a number for a weight that is stored as a %s', (type) => {
    // The unit kg makes the field numeric even when the record's type is a string.
    const field = fromCatalogue('UserDataSeason', 'weight', { type });
    field.control.setValue('62,5');
    expect([field.control.valid, field.read()]).toEqual([true, '62.5']);
    field.control.setValue('62 kg');
    expect(field.control.valid).toBe(false);
  });

  it.each([
    ['weight', '62500', false],
    ['weight', '100,5', true],
    ['height', '1,80', false],
    ['height', '180', true],
  ])('refuse a %s that was typed in another unit: %s', (name, typed, isValid) => {
    const field = fromCatalogue('UserDataSeason', name, { type: 'number' });
    field.control.setValue(typed);
    // Four digits at the start betray grams, and a single digit before the decimal sign betrays
    // metres. "100,5" and "180" match neither.
    expect(field.control.valid).toBe(isValid);
  });

  it('take blanks alone for no telephone number', () => {
    const field = fromCatalogue('UserClub', 'phone2', { type: 'string' }, { phone2: ' ' });
    expect(field.read()).toBeNull();
  });

  it('switch a question on for a stored answer, and forget the answer when it is switched off', () => {
    const record = {
      type: 'object',
      dependance: { depended: 'hasDocument', dependent: ['identificationDocument', 'imageDocument'] },
    };
    // The stored answer is no, yet a document number is there, so objectBody sets the question to
    // yes before it switches the sub-fields.
    const stored = { hasDocument: false, identificationDocument: '1Z' };
    const field = fromCatalogue('UserDocumentation', 'identification', record, stored, true);
    expect(field.read()).toMatchObject({ hasDocument: true, identificationDocument: '1Z' });
    // A sign-up also needs the copy, `imageDocument`, which is not stored.
    expect(field.control.valid).toBe(false);
    // This empties and disables the dependent controls, and disabled controls do not count towards
    // the group's validity.
    (field.control as FormGroup).controls['hasDocument'].setValue(false);
    expect(field.read()).toMatchObject({ hasDocument: false, identificationDocument: null });
    expect(field.control.valid).toBe(true);
    // The office accepts what the club knows, also without a copy.
    expect(fromCatalogue('UserDocumentation', 'identification', record, stored).control.valid).toBe(true);
  });

  it('check a required list again as rows come and go, and reuse a freed row id', () => {
    const { rows, control } = fromCatalogue('Info', 'brothers', { type: 'array' });
    // Without `isSignUp` a required list begins with no rows, so it is invalid until one is added.
    expect(control.valid).toBe(false);
    rows!.addNewData();
    rows!.addNewData();
    rows!.delete(0);
    rows!.addNewData();
    // Deleting the first row frees `brothers_0`. The next row takes this lowest free id but goes
    // to the end of the list.
    expect(rows!.list().map(({ id }) => id)).toEqual(['brothers_1', 'brothers_0']);
    expect(control.valid).toBe(true);
  });
});
