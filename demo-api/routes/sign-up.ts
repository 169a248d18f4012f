/*
 * Creates accounts and takes them through to activation. A sign-up stores a person under a
 * provisional username and answers with a token that was not mailed; it serves to set a username
 * and password and to request the mail whose own token activates the account. `reached` is the
 * common check of the routes that take an id together with a token. Progress is kept on the
 * person, in `registrationStatus` and `lockedStatus`.
 */
import { anyone, get, post, put, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findMailToken, newMailToken, reaches } from '../core/mail.ts';
import { nextId, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { blankPerson, clubPart, giveRole } from '../data/people.ts';
import { sendAccountList, sendAddressCheck, sendPasswordLink, sendSignUpLink } from '../domain/account-mails.ts';
import { decipher, setPassword } from '../domain/passwords.ts';
import { belongsTo, findPerson, isChild, peopleOf } from '../domain/people.ts';
import { placeholderEmail } from '../settings.ts';

const staff = roles('ADM', 'ACC', 'EDI', 'COO', 'COA');
const activated = 3;

post('/clubs/:club/registration', anyone, ({ club, body }) => {
  if (!club.record.clubConfig.registrationPermission) throw new Refusal(403, 'EFORBIDDEN');
  const { firstName, lastName, secondSurname, email, birthdate, dataProtection, sendMail, force } = body;
  // The pattern fixes the shape and the parse rejects values such as 2000-13-01. A missing
  // birthdate is tested as the text "undefined" and fails the pattern.
  const isDay = /^\d{4}-\d\d-\d\d$/.test(birthdate) && !Number.isNaN(Date.parse(birthdate));
  if (!isDay || Date.parse(birthdate) > Date.now()) {
    throw new Refusal(400, 'EINVALIDBIRTHDATE', { error: 'EINVALIDBIRTHDATE' });
  }
  // This also guarantees that `email` is a string before `toLowerCase` is called on it below.
  if (![firstName, lastName, email].every((text) => typeof text === 'string' && text) || dataProtection !== true) {
    throw new Refusal(400, 'EINVALIDUSER');
  }
  const sameAddress = db.people.filter((person) => person.email.toLowerCase() === email.toLowerCase());
  // A known address is answered with a flag and no id or token. With `force`, a further account
  // may share the address, as members of one family might need.
  if (sameAddress.length && !force) {
    if (sendMail) sendAccountList(club, sameAddress);
    return { flag: 'USER_ALREADY_EXISTS' };
  }
  const id = nextId(db.people);
  const person: Person = {
    ...blankPerson(id),
    username: `nuevo_${id}`,
    firstName,
    lastName,
    secondSurname: secondSurname || null,
    email,
    birthdate,
    dataProtection,
  };
  giveRole(person, 'FAN', club.id);
  clubPart(person, club.id).verified = false;
  db.people.push(person);
  // Marked as not mailed, this token passes `reached` but is refused by the validation route.
  return { id, token: newMailToken([person], { mailed: false }) };
});

/** Returns the person named by `id` if the token is valid for them. An expired token triggers a new mail. */
function reached({ club, body }: Call, renew: (club: DemoClub, person: Person) => void): Person {
  const person = findPerson(body.id);
  // An unknown person and a token that does not name them get the same answer. Since this comes
  // before `renew`, a new mail goes out only for a token that was issued for this person.
  if (!person || !findMailToken(body.token)?.people.includes(person.id)) {
    throw new Refusal(401, 'ENOTVALIDATERESETPASSWORD');
  }
  if (reaches(body.token, person)) return person;
  renew(club, person);
  throw new Refusal(401, 'EEXPIREDTOKEN');
}

put('/clubs/:club/newregistration', anyone, (call) => {
  const person = reached(call, sendPasswordLink);
  const { username, password } = call.body;
  if (person.registrationStatus === activated) throw new Refusal(409, 'EUSERREGISTERED');
  if (!/^\w{3,20}$/.test(username)) throw new Refusal(400, 'EINVALIDUSERNAME');
  // Names are compared with their case, and a person may keep the name they already have.
  if (db.people.some((other) => other !== person && other.username === username)) {
    throw new Refusal(409, 'EUSERNAMEEXISTS');
  }
  // All checks on the username come before this first change, so a refused name leaves the account
  // as it was.
  setPassword(person, decipher(password));
  person.username = username;
  return { minor: isChild(person) };
});

post('/clubs/:club/registration/mail', anyone, (call) => {
  const { ids, token, role, focusId } = call.body;
  // The whole list is resolved before the loop below starts, so one unknown or forbidden id stops
  // the request before a mail is sent.
  const people = ((ids ?? []) as unknown[]).map((id) => {
    const person = findPerson(id);
    if (!person) throw notFound('EUSERNOTEXISTS');
    // A token that reaches the person or being that person is enough. Otherwise the caller must
    // pass the staff check and the person must belong to this club.
    if (!reaches(token, person) && person !== call.me) {
      staff(call);
      if (!belongsTo(person, call.club.id)) throw new Refusal(403, 'EFORBIDDEN');
    }
    return person;
  });
  for (const person of people.filter(({ email }) => email !== placeholderEmail)) {
    if (person.registrationStatus !== activated) person.lockedStatus = 1;
    // Someone who has a password needs just the activating link; without one they must first
    // choose it.
    if (person.password) {
      // `role` is passed on only along with `focusId`; a role on its own is dropped.
      sendSignUpLink(call.club, person, { ...(focusId && { focusId }), ...(role && focusId && { role }) });
    } else sendPasswordLink(call.club, person);
  }
  return {};
});

post('/clubs/:club/registration/validation', anyone, (call) => {
  const person = reached(call, sendPasswordLink);
  // `reached` has already found this token, so the lookup cannot come back empty.
  const token = findMailToken(call.body.token)!;
  if (!token.mailed || (call.body.onlyCheck && token.passwordSet)) {
    throw new Refusal(401, 'ENOTVALIDATERESETPASSWORD');
  }
  // With `onlyCheck`, or for an account that is already active, nothing is changed and the answer
  // is the same empty object.
  if (!call.body.onlyCheck && person.registrationStatus !== activated) {
    // Only an account without consent is still being completed, so only that one waits.
    if (isChild(person) && person.dataProtection && !token.toGuardian) throw new Refusal(401, 'EUSERUNDERAGE');
    Object.assign(person, { registrationStatus: activated, lockedStatus: 2 });
  }
  return {};
});

post('/clubs/:club/registration/mailvalidation', anyone, (call) => {
  reached(call, sendAddressCheck);
  return {};
});

/** Mails everyone who has no access yet. */
get('/clubs/:club/firstLoginMail', roles('ADM'), ({ club }) => {
  // People with the placeholder address are left out of the mailing and of the returned count.
  const waiting = peopleOf(club.id).filter(
    ({ registrationStatus, email }) => registrationStatus !== activated && email !== placeholderEmail,
  );
  for (const person of waiting) sendPasswordLink(club, person);
  return { sent: waiting.length };
});
