import type { SignUpField } from './sign-up-field';

interface Keyboard {
  /** An e-mail box drops the blank that a phone puts after a suggested word. */
  type?: 'email' | 'tel';
  inputmode?: 'numeric' | 'decimal';
  autocomplete?: string;
  autocapitalize?: 'characters' | 'words' | 'none';
}

const capitals: Keyboard = { autocapitalize: 'characters' };
const words: Keyboard = { autocapitalize: 'words' };
const whole: Keyboard = { inputmode: 'numeric' };

const keyboards = new Map<string, Keyboard>(
  Object.entries<Keyboard>({
    phone1: { type: 'tel', autocomplete: 'tel' },
    phone2: { type: 'tel' },
    phone3: { type: 'tel' },
    email: { type: 'email', autocomplete: 'email', autocapitalize: 'none' },
    address: { autocomplete: 'address-line1' },
    postalCodeId: { autocomplete: 'postal-code', ...capitals },
    owner: { autocomplete: 'name', ...words },
    firstName: words,
    lastName: words,
    secondSurname: words,
    IBAN: capitals,
    identificationDocument: capitals,
    ownerIdentificationDocument: capitals,
    numBrothers: whole,
    numberSeasons: whole,
    number: whole,
    minutes: whole,
    seconds: whole,
  }),
);

/** Returns the keyboard that a phone shows for a text box, and what the browser may fill in. */
export function keyboardOf({ key, widget, entry }: SignUpField): Keyboard {
  return {
    autocomplete: entry.autocomplete ?? 'off',
    ...(widget === 'number' && { inputmode: 'decimal' }),
    ...keyboards.get(key),
  };
}
