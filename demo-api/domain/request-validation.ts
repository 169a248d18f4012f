/*
 * Turns sign-up requests into accepted ones, with accounts for the applicant and the tutors.
 * validateRequests first tests all identities, then stores the uploaded files, enrols the people,
 * saves their answers and payment data, and finally updates the requests. enrol finds or creates a
 * person and gives them a role in the club. The order matters, because files can arrive before the
 * account that will own them exists.
 */
import type { ApplicantData, PayerData, Tutor } from '../../src/app/core/records/registration-forms.ts';
import type { ValidationBody } from '../../src/app/core/records/request-validation.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { Refusal } from '../core/refusal.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { blankPerson, giveRole } from '../data/people.ts';
import type { InscriptionRequest } from '../data/registrations.ts';
import { placeholderEmail } from '../settings.ts';
import { bankAccountOf } from './accounting.ts';
import { supervise } from './memberships.ts';
import { ageOf, belongsTo } from './people.ts';
import { withFilesStored } from './registration-forms.ts';
import { inscriptionOf } from './requests.ts';
import { storeAnswers } from './stored-answers.ts';
import { freeUsername } from './user-import.ts';

type Identity = Pick<Tutor, 'userId' | 'userData'>;

/**
 * Returns the user for a given id and undefined for somebody new who has at least a first and last
 * name. It writes nothing, so it can run as a check first and again in enrol.
 */
function knownPerson({ userId, userData }: Identity): Person | undefined {
  if (userId) return findOr404(db.people, userId, 'EUSERNOTEXISTS');
  if (!userData?.firstName || !userData.lastName) throw new Refusal(400, 'EINVALIDUSERDATA');
  return undefined;
}

function newPerson({ firstName = '', lastName = '', secondSurname, email, birthdate, gender }: ApplicantData): Person {
  const person = blankPerson(nextId(db.people));
  // Names come as text, but an absent or empty second surname is stored as null. Gender is set
  // only if given, which keeps the blank person's own value otherwise.
  Object.assign(person, { firstName, lastName, secondSurname: secondSurname || null, birthdate: birthdate ?? null });
  Object.assign(person, { email: email || placeholderEmail }, gender && { gender });
  person.username = freeUsername(person, new Set(db.people.map(({ username }) => username)));
  // Added at once, so that the next person created in the same call gets another id and username.
  db.people.push(person);
  return person;
}

function enrol(identity: Identity, clubId: string): Person {
  const person = knownPerson(identity) ?? newPerson(identity.userData!);
  // Somebody who already belongs to the club keeps their roles as they are.
  if (!belongsTo(person, clubId)) giveRole(person, 'FAN', clubId);
  return person;
}

function storePayerData(
  { id: userId }: Person,
  clubId: string,
  { UserPaymentData: bank, UserPaymentInfo: cards }: PayerData,
) {
  // Without an IBAN the stored account stays untouched. An existing account is updated in place
  // and keeps its paperMandate, while a new one starts with false.
  if (bank?.IBAN) {
    const data = {
      IBAN: bank.IBAN,
      owner: bank.owner ?? '',
      ownerIdentificationDocument: bank.ownerIdentificationDocument ?? '',
    };
    const account = bankAccountOf(clubId, userId);
    if (account) Object.assign(account, data);
    else db.bankAccounts.push({ clubId, userId, ...data, paperMandate: false });
  }
  if (!cards?.id && !cards?.card) return;
  const stored = db.storedCards.find((entry) => entry.clubId === clubId && entry.userId === userId);
  // A part that is not sent keeps its stored value, or null if there is none.
  const data = { cardId: cards.id ?? stored?.cardId ?? null, token: cards.card ?? stored?.token ?? null };
  if (stored) Object.assign(stored, data);
  else db.storedCards.push({ clubId, userId, ...data });
}

/** Makes users of the applicant and the tutors, and accepts the requests. A refusal leaves everything as it was. */
export function validateRequests(
  { club, me }: Call,
  requests: InscriptionRequest[],
  body: Partial<ValidationBody> = {},
) {
  const tutorData = body.tutorData ?? [];
  // Runs over everybody before the first write, so an unknown tutor is refused before an account
  // has been created for the applicant.
  for (const identity of [body, ...tutorData]) knownPerson(identity);
  const sender = { clubId: club.id, userId: body.userId ?? null, senderId: me!.id };
  const { zaldekForm = {}, auxForm = {} } = withFilesStored(
    { zaldekForm: body.zaldekForm, auxForm: body.auxForm },
    sender,
  );

  const applicant = enrol(body, club.id);
  // A new applicant had no account when their files arrived. Their next form comes filled with them.
  const answers = JSON.stringify([zaldekForm, auxForm]);
  // The names contain a UUID, so searching for them in the serialized answers is reliable. Only
  // files without a user are assigned; those of an existing account keep theirs.
  for (const file of db.formFiles) if (answers.includes(file.name)) file.userId ??= applicant.id;
  storeAnswers(applicant, club.id, zaldekForm);
  storePayerData(applicant, club.id, zaldekForm);
  const tutors = tutorData.map((tutor) => {
    const person = enrol(tutor, club.id);
    storeAnswers(person, club.id, {
      UserClub: tutor.userClub,
      UserDocumentation: { identification: tutor.userDocumentation },
    });
    // Somebody of age can be paid for, but has no tutor who reads and edits their data.
    if (ageOf(applicant) < 18) supervise(person, applicant, club.id);
    storePayerData(person, club.id, tutor);
    return { userId: person.id, owner: !!tutor.owner };
  });
  // The first request decides for all, so the list must not be empty. A payer already set there
  // comes first, then the first tutor marked as owner, then the applicant.
  const payerId = requests[0].ownerId ?? tutors.find(({ owner }) => owner)?.userId ?? applicant.id;
  for (const request of requests) {
    // A registration for a team leaves the request in state 4, which inscriptionRecord still
    // counts as pending; otherwise it becomes 5, which counts as validated.
    const status = inscriptionOf(request).forTeam ? 4 : 5;
    // Each request gets its own deep copy, so a later edit of one does not reach the others.
    Object.assign(request, structuredClone({ data: zaldekForm, auxForm, tutorData: tutors }));
    Object.assign(request, { status, userId: applicant.id, ownerId: payerId });
  }
  return { applicant, payerId };
}
