/*
 * Checks the validators by handing them bare controls: null means that a value is accepted. Those
 * that judge a value by itself share one table, which runs as one test per row. Those that compare
 * siblings or look at a whole list need a real parent, so their tests build a `FormGroup` or a
 * `FormArray` and call the validator on its controls.
 */
import { FormArray, FormControl, FormGroup } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { FormValidators } from './form-validators';

const passes = (check: ValidatorFn, value: unknown) => check(new FormControl(value)) === null;

describe('FormValidators', () => {
  // Each row lists the values that must pass, then those that must fail. The letter of 12345678Z
  // follows from 12345678 % 23 = 14, the index of Z in the validator's letters. In X1234567L the X
  // counts as 0, and 1234567 % 23 = 19 gives L.
  const valid: [name: string, check: ValidatorFn, right: unknown[], wrong: unknown[]][] = [
    [
      'identity documents',
      FormValidators.documentValidator,
      ['12345678Z', '12345678z', 'X1234567L', 'x1234567l', 'Y0000000Z', null, ''],
      ['12345678A', '12345678-Z', '1234567Z', 'X12345678L', ' 12345678Z', '12345678', 'ABCDEFGHI'],
    ],
    [
      'e-mail addresses',
      FormValidators.email,
      ['ana+club@example.org', "o'neill/x@mail.example.org", '_a@b-c.es', null, ''],
      ['ana@example', 'ana@-example.org', 'ana@example-.org', 'ana example@b.org', 'a@b.org\nnot an address', '@b.org'],
    ],
    [
      'bank accounts',
      FormValidators.IBAN,
      [
        'ES9121000418450200051332',
        'es91 2100 0418 4502 0005 1332',
        'ES91\u00a02100-0418.4502 0005\t1332\u200b',
        'DE89370400440532013000',
      ],
      ['ES9021000418450200051332', 'ES912100041845020005133', 'XX9121000418450200051332', '', null],
    ],
    ['bank accounts that may be missing', FormValidators.CreateIBANValidator(), ['', null], ['ES90']],
    ['required texts of a least length', FormValidators.MinCharacters(7)(true), ['1234567', null], ['', '123456']],
    ['optional texts of a least length', FormValidators.MinCharacters(7)(), ['1234567', null, ''], ['123456']],
    ['the exact word', FormValidators.equal('Eliminar'), ['Eliminar'], ['eliminar', 'Eliminar ', 'Elimina', '', null]],
    ['names not taken', FormValidators.duplicateFromArray(['Sub-12', '']), ['sub-12', null], ['Sub-12', '']],
  ];

  it.each(valid)('judges %s', (_, check, right, wrong) => {
    // Filtering first makes a failure show the very values that were misjudged.
    expect(right.filter((value) => !passes(check, value))).toEqual([]);
    expect(wrong.filter((value) => passes(check, value))).toEqual([]);
  });

  it('finds the same text in another field of the group', () => {
    const check = FormValidators.duplicate('title');
    // `subtitle1` takes part because its name contains the prefix. `title2` is disabled, `note`
    // lacks the prefix, and two empty texts are no duplicates, so the other fields checked below
    // pass.
    const { controls } = new FormGroup({
      title0: new FormControl('Jugador'),
      subtitle1: new FormControl('Jugador', check),
      title2: new FormControl({ value: 'Socio', disabled: true }),
      title3: new FormControl('Socio'),
      note: new FormControl('Nota'),
      title4: new FormControl('Nota'),
      title5: new FormControl(''),
      title6: new FormControl(''),
    });
    expect(check(controls.subtitle1)).toEqual({ duplicate: true });
    for (const field of [controls.title3, controls.title4, controls.title6]) expect(check(field)).toBeNull();
    // A control without a parent has no siblings to differ from.
    expect(check(new FormControl('Jugador'))).toBeNull();
  });

  it('finds the same option in a list, and a list without a tick', () => {
    const options = new FormArray([new FormControl('S'), new FormControl('M'), new FormControl('S')]);
    expect(options.controls.map(FormValidators.duplicateInFormArray)).toEqual([
      { duplicate: true },
      null,
      { duplicate: true },
    ]);
    const boxes = new FormArray([new FormControl(false), new FormControl(null)]);
    expect(FormValidators.hasOneTrue(boxes)).toEqual({ required: true });
    boxes.at(1).setValue(true);
    expect(FormValidators.hasOneTrue(boxes)).toBeNull();
    // Whatever is not a `FormArray` is accepted, even an unchecked box.
    expect(FormValidators.hasOneTrue(new FormControl(false))).toBeNull();
  });
});
