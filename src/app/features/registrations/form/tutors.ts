import { FormControl } from '@angular/forms';
import { dayOf, yearsBetween } from '@core/days/dates';
import { fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Applicant, Day, Json, Me, Tutor } from '@core/records';
import type { Message } from '@core/requests/api-error';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { traitsOf } from '../eligibility/limits';
import type { SubField } from '../schema/field-catalogues';
import { FieldRows, subEntry } from './fields/sign-up-field';
import type { FieldLook } from './fields/sign-up-field';

/** A tutor who can be ticked. `tutor` is what is sent for them. */
export interface KnownTutor {
  name: string;
  selected: FormControl<boolean>;
  tutor: Tutor;
}

export const hasAccount = ({ id }: Applicant): boolean => !!id && id !== '-1';

/** Returns the latest birth date of someone who is 18 today. */
export function latestAdultBirthdate(today: Day = dayOf(new Date())): Day {
  return `${Number(today.slice(0, 4)) - 18}${today.slice(4).replace('-02-29', '-02-28')}`;
}

/** Whether somebody answers for themselves. Of an unknown age, only the user who signs themselves up does. */
export function isOfAge(applicant: Applicant, me?: Me): boolean {
  const { birthdate } = traitsOf(applicant, me);
  return birthdate ? yearsBetween(birthdate, dayOf(new Date())) >= 18 : !!me && me.id === applicant.id;
}

/** The tutors of one applicant: those who can be ticked, and the rows for new ones. */
export class FormTutors {
  readonly known: KnownTutor[];
  readonly rows: FieldRows;

  /** `listed` begins with the owner, if there is one. `created` were entered for earlier applicants of this form. */
  constructor(
    listed: readonly { name: string; tutor: Tutor }[],
    created: readonly Tutor[],
    readonly tutorNumber: number,
  ) {
    this.known = [...listed, ...created.map((tutor) => ({ name: fullNameOf(tutor.userData ?? {}), tutor }))].map(
      (entry) => {
        const isOwner = !!entry.tutor.owner;
        return { ...entry, selected: new FormControl({ value: isOwner, disabled: isOwner }, { nonNullable: true }) };
      },
    );
    this.rows = new FieldRows('tutors', tutorColumns(), Math.max(tutorNumber - this.known.length, 0));
  }

  /**
   * Says what keeps the form from being sent. A parent who is alone may name themselves twice where two are asked for: the
   * office's validation makes one person of them.
   */
  fault(): Message | null {
    const { tutorNumber } = this;
    if (this.ticked().length + this.rows.list().length >= tutorNumber) return null;
    const keys = ['module.registrations.tutor_number_error', 'module.registrations.tutor_number_error_one'];
    return { text: keys[Number(tutorNumber === 1)], values: { tutorNumber } };
  }

  newTutors(): Tutor[] {
    return this.rows.read().map(tutorOfRow);
  }

  tutorData(): Tutor[] {
    return [...this.ticked().map(({ tutor }) => structuredClone(tutor)), ...this.newTutors()];
  }

  private ticked(): KnownTutor[] {
    return this.known.filter(({ selected }) => selected.value);
  }
}

/**
 * Lists the applicant's stored tutors, with the registering person first as the one who pays. Somebody of age, like a
 * new person, only has the latter.
 */
export function listTutors(
  applicant: Applicant,
  stored: readonly (NameParts & { id: string })[],
  activeTutor: Applicant | null | undefined,
  needsTutors: boolean,
) {
  if (hasAccount(applicant) && needsTutors) {
    return stored
      .map((user) => ({ name: fullNameOf(user), tutor: { userId: user.id, owner: user.id === activeTutor?.id } }))
      .sort((a, b) => Number(b.tutor.owner) - Number(a.tutor.owner));
  }
  if (!activeTutor) return [];
  const { id, userData } = activeTutor;
  return [
    {
      name: fullNameOf(userData ?? {}),
      tutor: { ...(hasAccount(activeTutor) ? { userId: id } : { userData }), owner: true },
    },
  ];
}

function tutorColumns(): [string, FieldLook][] {
  const column = (key: string, sub: SubField, required: boolean, more?: Partial<FieldLook>): [string, FieldLook] => [
    key,
    { ...subEntry(sub, required), ...more },
  ];
  const phone = { type: 'text', regrex: '\\d{9,15}' } as const;
  return [
    column('firstName', { type: 'text', name: 'global.inscription.name' }, true, { autocomplete: 'given-name' }),
    column('lastName', { type: 'text', name: 'global.inscription.surname' }, true, { autocomplete: 'family-name' }),
    column('secondSurname', { type: 'text', name: 'global.inscription.second_surname' }, false),
    column('birthdate', { type: 'date', name: 'global.inscription.birthdate' }, true, {
      latestDay: latestAdultBirthdate(),
    }),
    column(
      'birthplace',
      { type: 'selector-filter', name: 'global.inscription.birthplace', selectorData: 'birthplace' },
      false,
    ),
    column('email', { type: 'text', name: 'global.inscription.email' }, true, { validator: FormValidators.email }),
    column('gender', { type: 'selector', name: 'global.inscription.gender', selectorData: 'gender' }, false),
    column(
      'identificationDocumentType',
      { type: 'selector', name: 'global.inscription.identification_document_type', selectorData: 'DNI' },
      true,
    ),
    column('identificationDocument', { type: 'text', name: 'global.inscription.document' }, true),
    column('phone1', { ...phone, name: 'global.inscription.contact_phone1' }, true),
    column('phone2', { ...phone, name: 'global.inscription.contact_phone2' }, false),
  ];
}

function tutorOfRow(row: Json): Tutor {
  const { identificationDocumentType, identificationDocument, phone1, phone2, ...userData } = row as Record<
    string,
    string
  >;
  return {
    userData,
    userDocumentation: { identificationDocumentType, identificationDocument },
    userClub: { phone1, ...(phone2 && { phone2 }) },
  };
}
