import { FormArray, FormControl, FormGroup, FormRecord, Validators } from '@angular/forms';
import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { emailOf, isPlaceholderEmail, trimmedNames } from '@core/people';
import { compactPhone, phoneDigits } from '@core/phones';
import type { Id, UserAddress, UserChanges, UserClub, UserDocumentation, UserRecord } from '@core/records';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';

/** A stored phone of 0 stands for none. */
export const phoneOf = (stored: string | number | null | undefined): string =>
  Number(stored) === 0 ? '' : String(stored ?? '');

export const textControl = (value: string | null | undefined, ...rules: ValidatorFn[]) =>
  new FormControl(value ?? null, rules);

/** A stored text that breaks the rules, as older ones do, does not keep other changes from being saved. */
const storedControl = (stored: string | null, ...rules: ValidatorFn[]) =>
  textControl(stored, (control) => (control.value === stored ? null : Validators.compose(rules)!(control)));

export const usernameControl = (stored: string) => storedControl(stored, notBlank, ...usernameRules);
const usernameRules = [Validators.minLength(3), Validators.maxLength(20), Validators.pattern(/^\w+$/)];

export const usernameErrors = {
  minlength: 'global.validator.username_short',
  maxlength: 'global.validator.username_long',
  pattern: 'global.validator.username_pattern',
  conflict: 'global.validator.username_conflict',
};

/** The field is empty and optional for somebody who has no e-mail address. */
export const emailControl = (user: Pick<UserRecord, 'email'>) =>
  textControl(emailOf(user), FormValidators.email, ...(isPlaceholderEmail(user.email) ? [] : [Validators.required]));

/** An empty field leaves the stored address as it is, and the placeholder is never sent. */
export const emailBody = (email: string | null) => (email && !isPlaceholderEmail(email) ? { email } : {});

export const withoutNulls = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null && value !== undefined));

/** Splits a body into the fields with these names and the others. */
function split<Body extends object>(body: Body, names: readonly string[]): [Partial<Body>, Partial<Body>] {
  const [named, others] = [true, false].map((isNamed) =>
    Object.fromEntries(Object.entries(body).filter(([name]) => names.includes(name) === isNamed)),
  );
  return [named as Partial<Body>, others as Partial<Body>];
}

/**
 * Whether an address or document is new or was touched. The platform keeps those that a write leaves out, which somebody
 * else may have changed since the form was opened.
 */
const isEdited = ({ dirty, value }: AddressGroup | DocumentGroup): boolean => dirty || !value.id || value.id === '-1';

// Addresses and phones

export function addressGroup(stored: Partial<UserAddress> = {}) {
  const place = (id?: Id) => new FormControl({ value: id || null, disabled: true }, Validators.required);
  return new FormGroup({
    id: textControl(stored.id),
    address: new FormControl(stored.address ?? '', { nonNullable: true }),
    countryId: textControl(stored.countryId || null, Validators.required),
    regionId: place(stored.regionId),
    townId: place(stored.townId),
    postalCodeId: new FormControl(stored.postalCodeId ?? '', { nonNullable: true }),
    /** False while a changed country or region waits for its list, which would leave the address half changed. */
    hasLists: new FormControl(true, Validators.requiredTrue),
  });
}
export type AddressGroup = ReturnType<typeof addressGroup>;

function addressBody({ controls }: AddressGroup) {
  // An emptied text is sent, so that the stored one does not return.
  const typed = ({ value, defaultValue }: FormControl<string>) => (value || defaultValue ? value : undefined);
  // A place whose list has not arrived stays as stored, while one that was emptied is cleared.
  const place = ({ value, disabled }: FormControl<Id | null>) => (disabled && value ? undefined : value || null);
  return {
    id: controls.id.value ?? undefined,
    address: typed(controls.address),
    countryId: controls.countryId.value,
    regionId: place(controls.regionId),
    townId: place(controls.townId),
    postalCodeId: typed(controls.postalCodeId),
  };
}

export function contactGroup(user: UserRecord) {
  const club: Partial<UserClub> = user.userClub?.[0] ?? {};
  const phone = (stored?: string) => storedControl(phoneOf(stored) || null, Validators.pattern(phoneDigits));
  return new FormGroup({
    phones: new FormGroup({ phone1: phone(club.phone1), phone2: phone(club.phone2), phone3: phone(club.phone3) }),
    addresses: new FormArray((user.userAddress ?? []).map((address) => addressGroup(address))),
  });
}
export type ContactGroup = ReturnType<typeof contactGroup>;

/** Returns the ids of the stored entries that are no longer among the edited ones. */
const removedIds = (stored: readonly { id: Id }[], entries: readonly { id?: Id | null }[]): Id[] =>
  stored.map(({ id }) => id).filter((id) => !entries.some((entry) => entry.id === id));

/** The phones belong to the club's part of the person, and stand here beside the addresses. */
export function contactBody(user: UserRecord, { controls }: ContactGroup) {
  const userAddress = controls.addresses.controls.filter(isEdited).map(addressBody);
  const userAddressRemove = removedIds(user.userAddress ?? [], controls.addresses.value);
  const { phone1, phone2, phone3 } = controls.phones.getRawValue();
  const phone = (text: string | null) => (text && !phoneDigits.test(text) ? text : compactPhone(text));
  return {
    ...{ phone1: phone(phone1), phone2: phone(phone2), phone3: phone(phone3) },
    ...(userAddress.length && { userAddress }),
    ...(userAddressRemove.length && { userAddressRemove }),
  };
}

/** Puts the phones and the other `clubFields` where the platform expects them. */
export function personChanges(changes: object, clubFields: readonly string[] = []): UserChanges {
  const [userClub, person] = split(changes, ['phone1', 'phone2', 'phone3', ...clubFields]);
  return { ...person, userClub };
}

// Accounting clients

export const clientGroup = (client: Partial<UserRecord>) =>
  new FormGroup({
    name: textControl(client.firstName, notBlank),
    email: textControl(emailOf(client), FormValidators.email),
    cif: textControl(client.userCif?.[0]?.cif),
  });

export function clientBody(client: Partial<UserRecord>, form: ReturnType<typeof clientGroup>): UserChanges {
  const { name, email, cif } = form.getRawValue();
  const taxId = cif ? { userCif: [cif] } : { userCifRemove: client.userCif?.[0]?.cif ?? null };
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

export const identityDocuments = (user: Partial<UserRecord>) =>
  (user.userDocumentation ?? []).filter(({ identificationDocumentType }) => identificationDocumentType !== 'MED');

export const documentGroup = (stored: Partial<UserDocumentation> = {}) =>
  new FormGroup({
    id: textControl(stored.id ?? '-1'),
    identificationDocumentType: textControl(stored.identificationDocumentType, Validators.required),
    identificationDocument: textControl(stored.identificationDocument, notBlank),
    imageDocument: textControl(stored.imageDocument),
    imageDocumentAux: textControl(stored.imageDocumentAux),
  });
export type DocumentGroup = ReturnType<typeof documentGroup>;

/** An image that was removed is sent as null, because the platform may keep what a write leaves out. */
function documentBody(document: ReturnType<DocumentGroup['getRawValue']>, stored?: UserDocumentation) {
  const removed = (['imageDocument', 'imageDocumentAux'] as const).filter((side) => stored?.[side] && !document[side]);
  const identificationDocument = document.identificationDocument?.trim();
  return {
    ...withoutNulls({ ...document, identificationDocument }),
    ...Object.fromEntries(removed.map((side) => [side, null])),
  };
}

// Personal data

export const socialNetworks = ['twitter', 'facebook', 'instagram', 'tittok', 'youtube', 'twitch', 'linkedin'] as const;

export interface Viewer {
  isAdmin: boolean;
  isCoach: boolean;
}

/** The club's own fields are disabled for a viewer who may not edit them, and so are not sent. */
export function personalForm(user: UserRecord, { isAdmin, isCoach }: Viewer) {
  const club: Partial<UserClub> = user.userClub?.[0] ?? {};
  const restricted = <T>(value: T | undefined, mayEdit: boolean) =>
    new FormControl({ value: value ?? null, disabled: !mayEdit });
  return new FormGroup({
    identity: new FormGroup({
      firstName: textControl(user.firstName ?? '', notBlank),
      lastName: textControl(user.lastName ?? '', notBlank),
      secondSurname: textControl(user.secondSurname ?? ''),
      gender: new FormControl(user.gender || null, Validators.required),
      email: emailControl(user),
      birthdate: textControl(user.birthdate?.slice(0, 10), Validators.required),
      birthplace: textControl(user.birthplace ?? ''),
      textBirthplace: textControl(user.textBirthplace),
      civilState: new FormControl(user.civilState ?? null),
    }),
    social: new FormRecord(Object.fromEntries(socialNetworks.map((name) => [name, textControl(user[name])]))),
    civil: new FormGroup({
      work: textControl(club.work),
      company: textControl(club.company),
      brotherNumber: new FormControl(club.brotherNumber ?? null, Validators.pattern(/^\d+$/)),
      familiarStatus: restricted(club.familiarStatus, isAdmin),
    }),
    documents: new FormArray(identityDocuments(user).map((stored) => documentGroup(stored))),
    contact: contactGroup(user),
    club: new FormGroup({
      school: textControl(club.school),
      course: textControl(club.course),
      grade: textControl(club.grade),
      exitTime: textControl(club.exitTime, Validators.pattern(/^([01]?\d|2[0-3]):[0-5]\d$/)),
      otherObservations: textControl(club.otherObservations),
      extra: restricted(club.extra, isAdmin || isCoach),
      verified: restricted(club.verified, isAdmin),
      member: restricted(club.member, isAdmin),
      memberNumber: restricted(club.memberNumber ?? '', isAdmin && !!club.member),
    }),
  });
}
export type PersonalForm = ReturnType<typeof personalForm>;

/** The fields of the person and those of the club's part stand side by side, and `personalRequests` tells them apart. */
export function personalBody(user: UserRecord, { controls }: PersonalForm) {
  const { email, firstName, lastName, secondSurname, gender, birthdate, birthplace, textBirthplace, civilState } =
    controls.identity.getRawValue();
  const storedDocuments = identityDocuments(user);
  const userDocumentation = controls.documents.controls.filter(isEdited).map((row) =>
    documentBody(
      row.getRawValue(),
      storedDocuments.find(({ id }) => id === row.value.id),
    ),
  );
  const userDocumentationRemove = removedIds(storedDocuments, controls.documents.value);
  return {
    ...trimmedNames({ firstName, lastName, secondSurname }),
    ...{ gender, birthdate, birthplace, textBirthplace, civilState },
    ...emailBody(email),
    ...controls.social.getRawValue(),
    ...controls.civil.value,
    ...controls.club.value,
    ...(userDocumentation.length && { userDocumentation }),
    ...(userDocumentationRemove.length && { userDocumentationRemove }),
    ...contactBody(user, controls.contact),
  };
}

/** Returns the bodies of the two requests that save changes: that of the club's own data, and that of the person. */
export function personalRequests(changes: Partial<ReturnType<typeof personalBody>>, { controls }: PersonalForm) {
  const [club, rest] = split(changes, Object.keys(controls.club.controls));
  return { club: withoutNulls(club), person: personChanges(rest, Object.keys(controls.civil.controls)) };
}

/** Ticking "member" again brings back the stored number, not one that was typed before. */
export function changeMemberStatus(memberNumber: AbstractControl, isMember: boolean, stored?: string | null): void {
  memberNumber.reset({ value: stored ?? '', disabled: !isMember });
}
