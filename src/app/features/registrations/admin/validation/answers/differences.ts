import { FormControl, Validators } from '@angular/forms';
import { merge } from 'rxjs';
import type { Json } from '@core/records';
import { paymentNames } from '../../../payment/payer-data.service';
import { createFields } from '../../../form/fields/sign-up-field';
import type { SignUpField } from '../../../form/fields/sign-up-field';
import type { SignUpForm } from '../../../form/sign-up-form';
import type { Answers, Difference, Source } from './answers';

/** Fields that only make sense together, with the name under which the office chooses among them. */
const groups = [
  { name: 'global.inscription.direction', keys: ['address', 'countryId', 'regionId', 'townId', 'postalCodeId'] },
  { name: paymentNames.account, keys: ['owner', 'ownerIdentificationDocument', 'IBAN'] },
];

const isPicture = ({ widget }: SignUpField) => widget === 'image' || widget === 'file';
export const plain = (text: string) => text.replace(/\s/g, '').toLowerCase();

type Texts = ReadonlyMap<string, string>;

/**
 * Compares the answers in a form with what the club knows. The texts of both are listed by field key. Blanks and capitals
 * make no difference, and the pictures of a document only count for themselves where its number is the same.
 *
 * `former` is what the club knew when the office decided. Only what has changed since is compared again, and answers that
 * agreed with it follow the change.
 */
export function differencesOf(
  answers: Answers,
  known: Json,
  texts: Record<Source, Texts> & { former?: Texts },
): Difference[] {
  const compare = ({ name, fields }: Unit): Difference[] => {
    const picture = fields.length === 1 && isPicture(fields[0]);
    const [before, now] = [texts.known, texts.sent].map((side) => textOf(fields, side, picture));
    const former = texts.former && plain(textOf(fields, texts.former, picture));
    if (plain(before) === plain(now)) {
      const pictures = fields.flatMap(({ parts = [] }) => parts).filter(isPicture);
      return pictures.flatMap((part) => compare({ name: part.entry.name, fields: [part] }));
    }
    if (plain(before) === former) return [];
    const isFollowing = plain(now) === former;
    if (!before && !isFollowing) return [];
    const knownFields = createFields(
      fields.map(({ key, entry }) => [key, entry] as const),
      known,
    );
    const values = { known: valuesIn(knownFields), sent: valuesIn(fields) };
    // What was left out takes nothing away from what the club knows.
    if (!now || isFollowing) {
      answers.fill(fields, values.known);
      return [];
    }
    return [{ name, known: before, sent: now, isPicture: picture, choice: choiceBetween(answers, fields, values) }];
  };
  return unitsOf(answers.form).flatMap(compare);
}

const valuesIn = (fields: readonly SignUpField[]) => fields.map(({ control }) => control.getRawValue());

interface Unit {
  name: string;
  fields: SignUpField[];
}

function unitsOf({ sections }: SignUpForm): Unit[] {
  const units = new Map<string, Unit>();
  for (const field of sections.flatMap(({ fields }) => fields)) {
    const group = groups.find(({ keys }) => keys.includes(field.key));
    const unit = units.get(group?.name ?? field.key) ?? { name: group?.name ?? field.entry.name, fields: [] };
    unit.fields.push(field);
    units.set(group?.name ?? field.key, unit);
  }
  return [...units.values()];
}

function textOf(fields: readonly SignUpField[], texts: ReadonlyMap<string, string>, withPictures: boolean): string {
  return fields
    .flatMap((field) => field.parts ?? field)
    .filter((field) => field.key !== 'hasDocument' && (withPictures || !isPicture(field)))
    .map(({ key }) => texts.get(key))
    .filter(Boolean)
    .join(', ');
}

/** The choice fills the fields. Whoever types into them instead has chosen, too. */
function choiceBetween(
  answers: Answers,
  fields: readonly SignUpField[],
  values: Record<Source, unknown[]>,
): Difference['choice'] {
  const choice = new FormControl<Source | null>(null, Validators.required);
  let isFilling = false;
  choice.valueChanges.subscribe((source) => {
    if (!source) return;
    isFilling = true;
    answers.fill(fields, values[source]);
    isFilling = false;
  });
  merge(...fields.map(({ control }) => control.valueChanges)).subscribe(() => {
    if (isFilling) return;
    choice.removeValidators(Validators.required);
    choice.reset();
  });
  return choice;
}
