/*
 * Opens sessions, reports permissions and changes passwords. Apart from the permissions route, the
 * routes are open to anyone and make their own checks. Someone who forgot the password gets a mail
 * with a token; if several accounts match, that token lists them and is exchanged for one that
 * covers a single person. A token then sets the password once, while a signed-in user gives the
 * old password instead.
 */
import { anyone, get, post, put, Refusal, selfOr, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findMailToken, newMailToken, reaches } from '../core/mail.ts';
import { notFound } from '../core/records.ts';
import { openSession } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { sendAccountList, sendPasswordLink } from '../domain/account-mails.ts';
import { decipher, passwordFits, setPassword } from '../domain/passwords.ts';
import { findPerson, meRecord, permissionsIn, readsPrivate, sessionRoles } from '../domain/people.ts';

/**
 * A value of `registrationStatus`, whereas the numbers below belong to `lockedStatus`.
 */
const notActivated = 2;
const blocked = [3, 4];

post('/auth/localEncrypt/token', anyone, ({ club, body }) => {
  const { username, password } = body.credentials ?? {};
  const person = db.people.find((entry) => entry.username === username);
  // Stays undefined for an unknown name, which then gets the same refusal as a wrong password.
  const fits = person && passwordFits(person, decipher(password));
  if (!fits || person.registrationStatus === notActivated || blocked.includes(person.lockedStatus)) {
    throw new Refusal(401, 'UNAUTHORIZED');
  }
  // Also decides whether a record can still be linked to a role request, which is refused after a
  // first login.
  person.lastLogin = new Date().toISOString();
  // Without a club in the call, the first role decides; a person without roles has no home club.
  const home = club ?? db.clubs.find(({ id }) => id === person.roles[0]?.clubId);
  const user = meRecord(person, home);
  return { token: openSession(person), user, userPermissions: user.permissions };
});

/** Returns a person's roles and permissions in a club. A super administrator's role is always included. */
get('/clubs/:club/user/:user/permissions', selfOr('user', 'ADM'), ({ club, params }) => {
  const person = findPerson(params['user'])!;
  return {
    permissions: permissionsIn(person, club),
    roles: sessionRoles(person).filter(({ clubId, code }) => clubId === club.id || code === 'SDM'),
  };
});

/** Accepts push tokens without storing them, since the demo sends no push messages. */
post('/users/device_tokens', anyone, ({ body }) => {
  if (!body.deviceToken) throw new Refusal(400, 'EINVALIDTOKEN');
  return {};
});

// Forgotten passwords

/** Returns the club to name in a mail: the call's club, or else one of the person's. */
const clubOf = (club: DemoClub | undefined, person: Person): DemoClub =>
  club ?? db.clubs.find(({ id }) => id === person.clubs[0]?.clubId) ?? db.clubs[0];

post('/reset_password_token', anyone, ({ club, body }) => {
  const search = String(body.search ?? '').trim();
  const named = db.people.filter(({ username }) => username === search);
  // An exact username wins, and the address is tried only if there is none. So "twin1" finds one
  // account, while an address shared by twins finds both, whatever its case.
  const found = named.length ? named : db.people.filter(({ email }) => email.toLowerCase() === search.toLowerCase());
  if (!found.length) throw notFound('EUSERNOTEXISTS');
  // With several accounts the mail has to let the reader choose first; with one it can lead
  // straight to the new password.
  if (found.length > 1) sendAccountList(clubOf(club, found[0]), found);
  else sendPasswordLink(clubOf(club, found[0]), found[0]);
  return {};
});

/** Lists the people that a mailed token is valid for. */
function peopleOfToken({ query }: Call): Person[] {
  const token = findMailToken(query['token']);
  if (!token) throw new Refusal(401, 'ENOTVALIDATERESETPASSWORD');
  // Expiry has its own code, so the client can tell an old link from an unknown one.
  if (token.expires < Date.now()) throw new Refusal(401, 'EEXPIREDTOKEN');
  return db.people.filter(({ id }) => token.people.includes(id));
}

// The caller has a token but no session, so the answer is limited to what tells the accounts
// apart.
get('/users/fromToken', anyone, (call) =>
  peopleOfToken(call).map(({ id, firstName, lastName, secondSurname, username, birthdate }) => ({
    id,
    firstName,
    lastName,
    secondSurname,
    username,
    birthdate,
  })),
);

get('/users/fromToken/user/:user', anyone, (call) => {
  // Searches among the token's own people, so the id in the path cannot reach anyone else.
  const person = peopleOfToken(call).find(({ id }) => id === call.params['user']);
  if (!person) throw new Refusal(401, 'ENOTVALIDATERESETPASSWORD');
  return { token: newMailToken([person]) };
});

put('/users/:user/password', anyone, (call) => {
  const { me, params, body } = call;
  const person = findPerson(params['user']);
  if (body.token) {
    const token = findMailToken(body.token);
    // The token must exist, cover this very person and not have set a password before.
    if (!token || !person || !reaches(body.token, person) || token.passwordSet) {
      throw new Refusal(401, 'ENOTVALIDATERESETPASSWORD');
    }
    setPassword(person, decipher(body.newPassword));
    // Marks the stored token, which is what refuses a second use. As it comes last, a failure
    // while setting the password leaves the link usable.
    token.passwordSet = true;
    return {};
  }
  // The route itself admits anyone for the sake of tokens, so the session is required here.
  signedIn(call);
  if (!person || !readsPrivate(me, person, undefined)) throw new Refusal(403, 'EFORBIDDEN');
  // Compared with the password of the person being changed, not the caller's, so access to
  // someone's private data is not enough.
  if (!passwordFits(person, decipher(body.oldPassword))) throw new Refusal(401, 'EWRONGPASSWORD');
  setPassword(person, decipher(body.newPassword));
  return {};
});
