import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { FormArray } from '@angular/forms';
import { electronicFormatIBAN, isValidIBAN } from 'ibantools';
import { isSafeLink, withScheme } from '@core/addresses';

const documentLetters = 'TRWAGMYFPDXBNJZSQVHLCKE';
const documentShape = new RegExp(`^(\\d{8}|[XYZ]\\d{7})[${documentLetters}]$`);

const label = '[a-zA-Z0-9](?:[a-zA-Z0-9-]{0,61}[a-zA-Z0-9])?';
const emailShape = new RegExp(`^[\\w.!#$%&'*+/=?^\`{|}~-]+@${label}(?:\\.${label})+$`);

const isEmpty = (value: unknown) => value === null || value === undefined || value === '';
const errorIf = (isWrong: boolean, name: string): ValidationErrors | null => (isWrong ? { [name]: true } : null);

/** The other fields of the group or list that a field stands in, with their names. */
function siblings(field: AbstractControl): [name: string, sibling: AbstractControl][] {
  return Object.entries(field.parent?.controls ?? {}).filter(([, sibling]) => sibling !== field);
}

/** Checks for form fields, beside those of the form library. */
export class FormValidators {
  /** Blanks between the groups and small letters are fine. */
  static IBAN(field: AbstractControl): ValidationErrors | null {
    return errorIf(!isValidIBAN(electronicFormatIBAN(field.value) ?? ''), 'invalidIBAN');
  }

  static IBANNoRequired(field: AbstractControl): ValidationErrors | null {
    return isEmpty(field.value) ? null : FormValidators.IBAN(field);
  }

  static CreateIBANValidator(required = false): ValidatorFn {
    return required ? FormValidators.IBAN : FormValidators.IBANNoRequired;
  }

  /** Takes every value: the card processor's own kit checks card numbers. */
  static CreditCard(): null {
    return null;
  }

  /** Answers a maker, so that it is used in the same way as `CreateIBANValidator`. */
  static MinCharacters(length = 1): (required?: boolean) => ValidatorFn {
    return (required = false) =>
      ({ value }) => {
        const isLeftToOthers = required ? value === null || value === undefined : isEmpty(value);
        return errorIf(!isLeftToOthers && String(value).length < length, 'invalidLength');
      };
  }

  /** Unlike every sibling whose name contains `prefix`; switched-off siblings do not count. */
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

  /** Unlike every sibling. */
  static duplicateInFormArray(field: AbstractControl): ValidationErrors | null {
    return errorIf(field.value !== '' && siblings(field).some(([, { value }]) => value === field.value), 'duplicate');
  }

  static duplicateFromArray(taken: readonly unknown[]): ValidatorFn {
    return ({ value }) => errorIf(taken.includes(value), 'duplicate');
  }

  /** Exactly this value, letter case and blanks included. */
  static equal(expected: unknown): ValidatorFn {
    return ({ value }) => errorIf(value !== expected, 'equal');
  }

  /** A Spanish national identity number or foreigner's number, with the right letter at its end. */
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

  /** At least one tick in a list of boxes. */
  /** Accepts an empty field, and a link that is safe to open once `withScheme` has completed it. */
  static link({ value }: AbstractControl): ValidationErrors | null {
    return isEmpty(value) || isSafeLink(withScheme(value)) ? null : { link: true };
  }

  static hasOneTrue(field: AbstractControl): ValidationErrors | null {
    return errorIf(field instanceof FormArray && !field.controls.some(({ value }) => value), 'required');
  }
}
