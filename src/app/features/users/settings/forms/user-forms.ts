/*
 * Builds the controls of the user forms and translates between stored records and form values in
 * both directions. For contacts, clients, documents and personal data, one function turns the
 * record into plain values, another makes controls of the same shape, and a third turns the edited
 * values into a request. Where addresses, documents or a tax id are sent, the present record is
 * needed as well, to tell new, emptied and removed entries apart. The personal form reuses the
 * contact part, so a change there reaches both forms.
 */
import { effect } from '@angular/core';
import type { Signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { emailOf, isPlaceholderEmail, trimmedNames } from '@core/people';
import { compactPhone, isPhone } from '@core/phones';
import type { UserAddress, UserChanges, UserClub, UserDocumentation, UserRecord } from '@core/records';
import { removedIds } from '@shared/forms/changes';
import { onceChanged } from '@shared/forms/controls';
import { EntryList } from '@shared/forms/entry-list';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';

/** A stored phone of 0 stands for none. */
export const phoneOf = (stored: string | number | null | undefined): string =>
  Number(stored) === 0 ? '' : String(stored ?? '');

export const textControl = (value: string | null | undefined, ...rules: ValidatorFn[]) =>
  new FormControl(value ?? null, rules);

/**
 * Angular's length and pattern rules let an empty value pass, so notBlank has to refuse it.
 * usernameRules may stand below because it is read only when a control is made.
 */
export const usernameControl = () => textControl(null, onceChanged(notBlank, ...usernameRules));
const usernameRules = [Validators.minLength(3), Validators.maxLength(20), Validators.pattern(/^\w+$/)];

/**
 * The first three keys are the error names that Angular's validators report, while conflict comes
 * from none of the rules above.
 */
export const usernameErrors = {
  minlength: 'global.validator.username_short',
  maxlength: 'global.validator.username_long',
  pattern: 'global.validator.username_pattern',
  conflict: 'global.validator.username_conflict',
};

/** The field is empty and optional for somebody who has no e-mail address. Call it in a constructor. */
export function requireEmail(control: FormControl, user: Signal<Pick<UserRecord, 'email'> | null>): void {
  effect(() => {
    const hasEmail = !isPlaceholderEmail(user()?.email);
    // Only the required rule is switched, so the control's other rules stay. Changed rules do not
    // run by themselves, hence the update that follows.
    control[hasEmail ? 'addValidators' : 'removeValidators'](Validators.required);
    control.updateValueAndValidity();
  });
}

/** An empty field leaves the stored address as it is, and the placeholder is never sent. */
export const emailBody = (email: string | null) => (email && !isPlaceholderEmail(email) ? { email } : {});

/**
 * Empty strings, zero and false are kept, so a text that was emptied is still sent.
 */
export const withoutNulls = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null && value !== undefined));

// Addresses and phones

const addressValues = (stored: Partial<UserAddress> = {}) => ({
  id: stored.id ?? null,
  address: stored.address ?? '',
  place: {
    countryId: stored.countryId || null,
    regionId: stored.regionId || null,
    townId: stored.townId || null,
  },
  postalCodeId: stored.postalCodeId ?? '',
});
/**
 * Inferred, so a new field must go into addressValues and addressGroup alike, and into addressBody
 * to be sent.
 */
type AddressValues = ReturnType<typeof addressValues>;

/**
 * Without an argument it makes an empty row. Region and town start disabled, and
 * AddressRowComponent enables them when there is something to choose from. Disabled controls are
 * not validated, so a country without regions can be saved although the region is required. The id
 * serves to find the stored address again on saving.
 */
export function addressGroup({ id, address, place, postalCodeId } = addressValues()) {
  return new FormGroup({
    id: new FormControl(id),
    address: new FormControl(address, { nonNullable: true }),
    place: new FormGroup({
      countryId: textControl(place.countryId, Validators.required),
      regionId: new FormControl({ value: place.regionId, disabled: true }, Validators.required),
      townId: new FormControl({ value: place.townId, disabled: true }, Validators.required),
    }),
    postalCodeId: new FormControl(postalCodeId, { nonNullable: true }),
  });
}
export type AddressGroup = ReturnType<typeof addressGroup>;
export type AddressList = EntryList<AddressValues, AddressGroup>;

const phoneControl = () => textControl(null, onceChanged(FormValidators.phone));

/**
 * A function, because a control can belong to only one form: a call makes fresh ones.
 */
export const contactControls = () => ({
  phone1: phoneControl(),
  phone2: phoneControl(),
  phone3: phoneControl(),
  userAddress: new EntryList(addressGroup),
});
export type ContactControls = ReturnType<typeof contactControls>;

/** Names the lists in a question about what two people have changed. */
export const listLabels = { userAddress: 'global.common.directions', userDocumentation: 'global.common.documents' };

export function contactValues({ userClub, userAddress }: Partial<UserRecord>) {
  // Reads the first club entry only, and without one the three phones are null. A stored 0 becomes
  // an empty text in phoneOf and then null.
  const club: Partial<UserClub> = userClub?.[0] ?? {};
  return {
    phone1: phoneOf(club.phone1) || null,
    phone2: phoneOf(club.phone2) || null,
    phone3: phoneOf(club.phone3) || null,
    userAddress: (userAddress ?? []).map(addressValues),
  };
}
type ContactValues = ReturnType<typeof contactValues>;

/** The phones belong to the club's part of the person, and stand in the forms beside the addresses. */
export function contactBody(
  { phone1, phone2, phone3, userAddress }: ContactValues,
  present: Partial<UserRecord>,
): UserChanges {
  const stored = present.userAddress ?? [];
  const addresses = userAddress.map((entry) =>
    addressBody(
      entry,
      stored.find(({ id }) => id === entry.id),
    ),
  );
  const removed = removedIds(stored, addresses);
  // Spreading a length of 0 adds nothing. With no address left, userAddress is therefore missing
  // from the body, and a removal is told by userAddressRemove alone.
  return {
    userClub: { phone1: phone(phone1), phone2: phone(phone2), phone3: phone(phone3) },
    ...(addresses.length && { userAddress: addresses }),
    ...(removed.length && { userAddressRemove: removed }),
  };
}

/** A stored text that is no number is left out, and so stays as it is. */
const phone = (text: string | null): string | null | undefined => (isPhone(text) ? compactPhone(text) : undefined);

/** The platform keeps what is left out of an address, so what was emptied is sent. */
function addressBody({ address, place, postalCodeId }: AddressValues, stored?: UserAddress) {
  // What is filled in is sent, what was emptied is sent as an empty text or null, and what was
  // never filled is undefined. If region 4 is stored and none is chosen now, regionId is null; if
  // none was stored either, it is undefined. The country needs no such choice, since the form
  // requires one.
  return {
    id: stored?.id,
    address: address || stored?.address ? address : undefined,
    countryId: place.countryId,
    regionId: place.regionId || (stored?.regionId ? null : undefined),
    townId: place.townId || (stored?.townId ? null : undefined),
    postalCodeId: postalCodeId || stored?.postalCodeId ? postalCodeId : undefined,
  };
}

// Accounting clients

export const clientControls = () => ({
  name: textControl(null, notBlank),
  email: textControl(null, FormValidators.email),
  cif: textControl(null),
});

export const clientValues = (client: Partial<UserRecord>) => ({
  name: client.firstName ?? null,
  email: emailOf(client),
  cif: client.userCif?.[0]?.cif ?? null,
});

export function clientBody(
  { name, email, cif }: Record<'name' | 'email' | 'cif', string | null>,
  { userCif }: Partial<UserRecord>,
): UserChanges {
  // One of the two keys is sent. If B1 is stored and the field is emptied, userCifRemove is B1; if
  // nothing was stored, it is null.
  const taxId = cif ? { userCif: [cif] } : { userCifRemove: userCif?.[0]?.cif ?? null };
  return { ...(name && { firstName: name }), ...emailBody(email), ...taxId };
}

// Identity documents

/** The last one may be held by any number of rows. */
export const documentationTypes = [
  { value: 'NIF', label: 'global.documents.NIF' },
  { value: 'NIE', label: 'global.documents.NIE' },
  { value: 'Pasaporte', label: 'global.documents.PSP' },
  { value: 'Libro de familia', label: 'global.documents.LDF' },
  { value: 'Otro documento', label: 'global.documents.OTR' },
];

/**
 * Keeps documents of type MED out of the form. personalBody filters the stored ones in the same
 * way, or they would look like rows that the user has removed.
 */
export const identityDocuments = (user: Partial<UserRecord>) =>
  (user.userDocumentation ?? []).filter(({ identificationDocumentType }) => identificationDocumentType !== 'MED');

const documentValues = (stored: Partial<UserDocumentation> = {}) => ({
  id: stored.id ?? null,
  identificationDocumentType: stored.identificationDocumentType ?? null,
  identificationDocument: stored.identificationDocument ?? null,
  imageDocument: stored.imageDocument ?? null,
  imageDocumentAux: stored.imageDocumentAux ?? null,
});
type DocumentValues = ReturnType<typeof documentValues>;

export const documentGroup = (values = documentValues()) =>
  new FormGroup({
    id: new FormControl(values.id),
    identificationDocumentType: new FormControl(values.identificationDocumentType, Validators.required),
    identificationDocument: textControl(values.identificationDocument, notBlank),
    imageDocument: new FormControl(values.imageDocument),
    imageDocumentAux: new FormControl(values.imageDocumentAux),
  });
export type DocumentGroup = ReturnType<typeof documentGroup>;
export type DocumentList = EntryList<DocumentValues, DocumentGroup>;

// Personal data

export const socialNetworks = ['twitter', 'facebook', 'instagram', 'tittok', 'youtube', 'twitch', 'linkedin'] as const;

export interface Viewer {
  isAdmin: boolean;
  isCoach: boolean;
}

/** The club's own fields are disabled, and not shown, for a viewer who may not edit them. */
export function personalForm({ isAdmin, isCoach }: Viewer) {
  // A disabled control still takes the stored value, and getRawValue still returns it.
  const restricted = <T>(mayEdit: boolean) => new FormControl<T | null>({ value: null, disabled: !mayEdit });
  return new FormGroup({
    firstName: textControl(null, notBlank),
    lastName: textControl(null, notBlank),
    secondSurname: textControl(null),
    gender: new FormControl<UserRecord['gender'] | null>(null, Validators.required),
    email: textControl(null, FormValidators.email),
    birthdate: textControl(null, Validators.required),
    birthplace: textControl(null),
    textBirthplace: textControl(null),
    civilState: new FormControl<UserRecord['civilState']>(null),
    twitter: textControl(null),
    facebook: textControl(null),
    instagram: textControl(null),
    tittok: textControl(null),
    youtube: textControl(null),
    twitch: textControl(null),
    linkedin: textControl(null),
    ...contactControls(),
    userDocumentation: new EntryList(documentGroup),
    work: textControl(null),
    company: textControl(null),
    brotherNumber: new FormControl<number | null>(null, Validators.pattern(/^\d+$/)),
    familiarStatus: restricted<string>(isAdmin),
    school: textControl(null),
    course: textControl(null),
    grade: textControl(null),
    exitTime: textControl(null),
    otherObservations: textControl(null),
    extra: restricted<string>(isAdmin || isCoach),
    verified: restricted<boolean>(isAdmin),
    member: restricted<boolean>(isAdmin),
    memberNumber: textControl(null),
  });
}

type Picked<T, Name extends keyof T> = { [Key in Name]: T[Key] | null };

/**
 * A missing field becomes null, so the result has a key for every name given.
 */
const pick = <T extends object, Name extends keyof T>(record: T, ...names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, record[name] ?? null])) as Picked<T, Name>;

/**
 * Used for loading and saving, so a name added here is both read and sent. personalForm then needs
 * a control of that name.
 */
const personFields = [
  ...(['firstName', 'lastName', 'secondSurname', 'gender', 'birthdate', 'birthplace'] as const),
  ...(['textBirthplace', 'civilState', ...socialNetworks] as const),
] as const;
const familyFields = ['work', 'company', 'brotherNumber'] as const;
const schoolFields = ['school', 'course', 'grade', 'otherObservations', 'member', 'memberNumber'] as const;

/**
 * The lines after the first pick replace some of its values, so they must follow it. A birthdate
 * of 2010-05-03T00:00:00 is cut to 2010-05-03, and an empty gender becomes null, which the
 * required rule refuses.
 */
export function personalValues(user: UserRecord) {
  const club = user.userClub?.[0] ?? {};
  return {
    ...pick(user, ...personFields),
    secondSurname: user.secondSurname ?? '',
    gender: user.gender || null,
    birthdate: user.birthdate?.slice(0, 10) ?? null,
    email: emailOf(user),
    ...contactValues(user),
    userDocumentation: identityDocuments(user).map(documentValues),
    ...pick(club, ...familyFields, 'familiarStatus', ...schoolFields, 'exitTime', 'extra', 'verified'),
  };
}
type PersonalValues = ReturnType<ReturnType<typeof personalForm>['getRawValue']>;

/** Only administrators see and send the office's note on the family. */
export function personalBody(values: PersonalValues, present: UserRecord, isAdmin: boolean): UserChanges {
  // The phones are taken out to be merged with the family fields below. Spread whole, the result
  // of contactBody would replace that userClub object.
  const { userClub: phones, ...addresses } = contactBody(values, present);
  const stored = identityDocuments(present);
  // A row whose id is not among the stored documents gets the id -1. That covers new rows, whose
  // id is null.
  const userDocumentation = values.userDocumentation.map(({ id, identificationDocument, ...document }) => ({
    id: stored.find((entry) => entry.id === id)?.id ?? '-1',
    identificationDocument: identificationDocument?.trim(),
    ...document,
  }));
  const removed = removedIds(stored, userDocumentation);
  return {
    ...trimmedNames(pick(values, ...personFields)),
    ...emailBody(values.email),
    userClub: { ...pick(values, ...familyFields, ...(isAdmin ? (['familiarStatus'] as const) : [])), ...phones },
    ...(userDocumentation.length && { userDocumentation }),
    ...(removed.length && { userDocumentationRemove: removed }),
    ...addresses,
  };
}

// What the club keeps about a person

const clubDataFields = [...schoolFields, 'medicalObservations'] as const;

export const clubDataValues = (club: UserClub) => pick(club, ...clubDataFields);

/** Whoever is no member has no number. */
export function clubBody<Values extends Partial<Picked<UserClub, 'member' | 'memberNumber'>>>(values: Values) {
  // The number is taken out first and put back for a member only. A member without one gets an
  // empty text, which withoutNulls lets through where it would drop null.
  const { memberNumber, ...others } = values;
  return withoutNulls({ ...others, ...(values.member && { memberNumber: memberNumber ?? '' }) });
}

/**
 * pick sets absent fields to null and clubBody drops them again, so a field without a value is not
 * sent.
 */
export const schoolBody = (values: PersonalValues) =>
  clubBody(pick(values, ...schoolFields, 'exitTime', 'extra', 'verified'));
