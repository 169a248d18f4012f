import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { FormArray } from '@angular/forms';
import { isValidIBAN } from 'ibantools';
import { isSafeLink, webAddress, withScheme } from '@core/addresses';
import { plainIban } from '@core/iban';
import { isPhone } from '@core/phones';

const documentLetters = 'TRWAGMYFPDXBNJZSQVHLCKE';
const documentShape = new RegExp(`^(\\d{8}|[XYZ]\\d{7})[${documentLetters}]$`);

const label = '[a-zA-Z0-9](?:[a-zA-Z0-9-]{0,61}[a-zA-Z0-9])?';
const emailShape = new RegExp(`^[\\w.!#$%&'*+/=?^\`{|}~-]+@${label}(?:\\.${label})+$`);

const isEmpty = (value: unknown) => value === null || value === undefined || value === '';
const errorIf = (isWrong: boolean, name: string): ValidationErrors | null => (isWrong ? { [name]: true } : null);

/** Returns the other controls in the field's group or array, with their names. */
function siblings(field: AbstractControl): [name: string, sibling: AbstractControl][] {
  return Object.entries(field.parent?.controls ?? {}).filter(([, sibling]) => sibling !== field);
}

/** Validators in addition to Angular's built-in ones. */
export class FormValidators {
  /** Accepts spaces between the groups and lowercase letters. */
  static IBAN(field: AbstractControl): ValidationErrors | null {
    return errorIf(!isValidIBAN(plainIban(field.value)), 'invalidIBAN');
  }

  static IBANNoRequired(field: AbstractControl): ValidationErrors | null {
    return isEmpty(field.value) ? null : FormValidators.IBAN(field);
  }

  static CreateIBANValidator(required = false): ValidatorFn {
    return required ? FormValidators.IBAN : FormValidators.IBANNoRequired;
  }

  static phone({ value }: AbstractControl): ValidationErrors | null {
    return errorIf(!isPhone(value), 'pattern');
  }

  /** Accepts every value, because the card processor's SDK validates card numbers. */
  static CreditCard(): null {
    return null;
  }

  /** Returns a validator factory, so that it is used in the same way as `CreateIBANValidator`. */
  static MinCharacters(length = 1): (required?: boolean) => ValidatorFn {
    return (required = false) =>
      ({ value }) => {
        const isLeftToOthers = required ? value === null || value === undefined : isEmpty(value);
        return errorIf(!isLeftToOthers && String(value).length < length, 'invalidLength');
      };
  }

  /** The value must differ from every enabled sibling whose name contains `prefix`. */
  static duplicate(prefix: string): ValidatorFn {
    return (field) =>
      errorIf(
        field.value !== '' &&
          siblings(field).some(
            ([name, { enabled, value }]) => enabled && name.includes(prefix) && value === field.value,
          ),
        'duplicate',
      );
  }

  /** The value must differ from every sibling's. */
  static duplicateInFormArray(field: AbstractControl): ValidationErrors | null {
    return errorIf(field.value !== '' && siblings(field).some(([, { value }]) => value === field.value), 'duplicate');
  }

  static duplicateFromArray(taken: readonly unknown[]): ValidatorFn {
    return ({ value }) => errorIf(taken.includes(value), 'duplicate');
  }

  /** Requires exactly this word, as a safeguard against a deletion by mistake. */
  static equal(expected: string | null): ValidatorFn {
    return ({ value }) => errorIf(value !== expected, 'equal');
  }

  /** Requires a Spanish national or foreigner's identity number with the correct check letter. */
  static documentValidator({ value }: AbstractControl): ValidationErrors | null {
    if (!value) return null;
    const text = String(value).toUpperCase();
    const digits = text.slice(0, 8).replace(/^[XYZ]/, (letter) => String('XYZ'.indexOf(letter)));
    const isValid = documentShape.test(text) && documentLetters[Number(digits) % 23] === text.at(-1);
    return errorIf(!isValid, 'document');
  }

  static email({ value }: AbstractControl): ValidationErrors | null {
    return errorIf(!isEmpty(value) && !emailShape.test(String(value)), 'email');
  }

  /** Accepts an empty field, and a link that is safe to open once `withScheme` has completed it. */
  static link({ value }: AbstractControl): ValidationErrors | null {
    return isEmpty(value) || isSafeLink(withScheme(value)) ? null : { link: true };
  }

  /** Accepts an empty field, and an address of a web site with or without its scheme. */
  static webAddress({ value }: AbstractControl): ValidationErrors | null {
    return errorIf(!isEmpty(value) && !webAddress(value), 'link');
  }

  /** Requires at least one checked box in a list of checkboxes. */
  static hasOneTrue(field: AbstractControl): ValidationErrors | null {
    return errorIf(field instanceof FormArray && !field.controls.some(({ value }) => value), 'required');
  }
}
