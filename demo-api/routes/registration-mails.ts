/*
 * Lets the office of a club write mails and attach them to registrations. The link is kept on the
 * mail alone, as a list of registration ids, so attaching, detaching and deleting touch nothing
 * else. Each route demands a builder and reaches mails through `mailsOf`, which limits them to the
 * club of the path.
 */
import { del, get, patch, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { RegistrationMail } from '../data/requests.ts';
import { builders, inscriptionsOf } from '../domain/registrations.ts';

const right = roles(...builders);
const mailsOf = ({ club }: Call) => db.inscriptionMails.filter(({ clubId }) => clubId === club.id);
const findMail = (call: Call) => findOr404(mailsOf(call), call.params['mail'], 'EMAILNOTEXISTS');
/**
 * Replies leave out the club and the raw ids; the list route adds the registrations back as id and
 * title.
 */
const mailFields = ({ clubId: _club, inscriptionIds: _attached, ...mail }: RegistrationMail) => mail;

/**
 * Accepts messages of 2 to 5000 characters, both ends included. Missing link fields become empty
 * texts, so a change that leaves out `actionUrl` clears the stored one.
 */
function textsOf({ body: { subject, message, actionUrl = '', actionTitle = '' } }: Call) {
  if (!subject || typeof message !== 'string' || message.length < 2 || message.length > 5000)
    throw new Refusal(400, 'EINVALIDBODY');
  return { subject, message, actionUrl, actionTitle };
}

// The registrations of a mail come in the order of `db.inscriptions`, not in the order they were
// attached, and an id that no longer exists drops out.
get('/clubs/:club/inscriptions/mails', right, (call) =>
  mailsOf(call).map((mail) => ({
    ...mailFields(mail),
    inscription: db.inscriptions
      .filter(({ id }) => mail.inscriptionIds.includes(id))
      .map(({ id, title }) => ({ id, title })),
  })),
);

post('/clubs/:club/inscriptions/mail', right, (call) => {
  const mail = { id: nextId(db.inscriptionMails), clubId: call.club.id, inscriptionIds: [], ...textsOf(call) };
  db.inscriptionMails.push(mail);
  return mailFields(mail);
});

// Both arguments are worked out before `Object.assign` runs, so invalid texts leave the stored
// mail as it was.
patch('/clubs/:club/inscriptions/mail/:mail', right, (call) =>
  mailFields(Object.assign(findMail(call), textsOf(call))),
);

del('/clubs/:club/inscriptions/mail/:mail', right, (call) => {
  const mail = findMail(call);
  db.inscriptionMails = db.inscriptionMails.filter((other) => other !== mail);
  return { success: true };
});

/** The list takes the place of the attached one. A registration has at most one mail. */
patch('/clubs/:club/inscriptions/mail/:mail/attach', right, (call) => {
  const mail = findMail(call);
  const ids = inscriptionsOf(call, call.body.inscriptions ?? []).map(({ id }) => id);
  // The mail itself is left out of the search, so one that holds 1 and 2 can be given 2 and 3
  // without clashing with itself.
  const isTaken = (other: RegistrationMail) => other !== mail && other.inscriptionIds.some((id) => ids.includes(id));
  if (mailsOf(call).some(isTaken)) throw new Refusal(409, 'EINSCRIPTIONHASMAIL');
  mail.inscriptionIds = ids;
  return { success: true };
});

patch('/clubs/:club/inscriptions/mail/:mail/detach', right, (call) => {
  const mail = findMail(call);
  const ids = inscriptionsOf(call, call.body.inscriptions ?? []).map(({ id }) => id);
  // Ids that were not attached are ignored, so detaching twice gives the same result.
  mail.inscriptionIds = mail.inscriptionIds.filter((id) => !ids.includes(id));
  return { success: true };
});
