/*
 * Sends messages by mail and push to people of a club and lists what was sent. Two routes pick an
 * audience, by teams and roles or by user ids, and hand it to deliver, which narrows it to the
 * reachable people per channel and, if the body carries texts, mails them and calls record. The
 * push route for the whole club calls record itself. record adds one entry to db.sentNotifications
 * and one per user to db.notifications; the listing route reads the former back through
 * sentRecord.
 */
import { get, post, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { sendMail } from '../core/mail.ts';
import { nextId } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { hasPhoneApp } from '../data/messages.ts';
import type { SentNotification } from '../data/messages.ts';
import { briefUser, peopleOf, permissionsIn } from '../domain/people.ts';
import { wantsNotice } from '../domain/personal-files.ts';
import { requiredText } from '../domain/site.ts';
import { managedPeople } from '../domain/user-rows.ts';
import { deployment } from '../../src/environments/deployment.ts';

/**
 * Two checks must pass: one of the roles, then the NTF permission. Because ?? falls through only
 * on null or undefined, a person's own false blocks them even where their role is allowed.
 */
const senders: Right = (call) => {
  roles('ADM', 'ACC', 'EDI', 'COO', 'COA')(call);
  const { user, role } = permissionsIn(call.me!, call.club);
  if (!(user.NTF ?? role.NTF)) throw new Refusal(403, 'EFORBIDDEN');
};
const holds = ({ me, club }: Call, ...codes: string[]) => rolesIn(me!, club.id).some((code) => codes.includes(code));
const isManager = (call: Call) => holds(call, 'SDM', 'ADM', 'EDI');
const idsOf = (people: Person[]) => people.map(({ id }) => id);

/**
 * An empty teams list means no narrowing, and a role with an empty teamRole matches whatever teams
 * are asked. With teams ['7'], a role tied to team 7 matches and one tied to team 8 alone does
 * not.
 */
const hasRole = (person: Person, clubId: string, codes: string[], teams: string[]) =>
  person.roles.some(
    (role) =>
      role.clubId === clubId &&
      codes.includes(role.code) &&
      (!teams.length || !role.teamRole.length || role.teamRole.some(({ teamId }) => teams.includes(teamId))),
  );

/** Teams narrow the team roles and the tutors; the other roles belong to the whole club. Without a role nobody is reached. */
function audienceOf(call: Call): Person[] {
  const { teams = [], roles: codes = [] } = call.body as { teams?: string[]; roles?: string[] };
  if (!holds(call, 'SDM', 'ADM')) {
    const ownTeams = call.me!.roles.flatMap(({ code, teamRole }) => (['COA', 'COO'].includes(code) ? teamRole : []));
    const mayReach = (team: string) => holds(call, 'EDI') || ownTeams.some(({ teamId }) => teamId === team);
    const isAllowed = teams.every(mayReach) && codes.every((code) => ['COA', 'TUT', 'PLA'].includes(code));
    if (!isAllowed) throw new Refusal(403, 'EFORBIDDEN');
    // The every checks above pass on an empty team list. Without this return, hasRole would then
    // match people of the whole club for a sender limited to teams.
    if (!teams.length) return [];
  }
  const [people, clubId] = [peopleOf(call.club.id), call.club.id];
  const players = new Set(
    idsOf(
      people.filter((person) =>
        person.roles.some(
          ({ code, teamRole }) => code === 'PLA' && teamRole.some(({ teamId }) => teams.includes(teamId)),
        ),
      ),
    ),
  );
  // With teams given, a tutor is found through the players they supervise, not through a TUT role.
  const isTutor = (person: Person) =>
    teams.length ? person.supervised.some((id) => players.has(id)) : hasRole(person, clubId, ['TUT'], []);
  // TUT is taken out because hasRole would accept a TUT role with an empty teamRole for whatever
  // teams were asked, bypassing isTutor.
  const others = codes.filter((code) => code !== 'TUT');
  return people.filter(
    (person) => hasRole(person, clubId, others, teams) || (codes.includes('TUT') && isTutor(person)),
  );
}

function record(
  call: Call,
  sent: Pick<SentNotification, 'type' | 'channels' | 'data' | 'mailUsers' | 'pushUsers' | 'anonymous'>,
) {
  // The Set gives a person reached by both mail and push a single entry, and so a single
  // notification.
  const users = [...new Set([...sent.mailUsers, ...sent.pushUsers])];
  const [id, clubId, date] = [nextId(db.sentNotifications), call.club.id, new Date().toISOString()];
  db.sentNotifications.unshift({ ...sent, id, clubId, users, read: [], remitterId: call.me!.id, createdAt: date });
  const { link } = JSON.parse(sent.data);
  // The next id is read once, before the loop, and the index is added: with first 41, three users
  // get '41', '42' and '43'.
  const first = Number(nextId(db.notifications));
  users.forEach((userId, index) => {
    const state = { read: false, interacted: false, done: false };
    const entry = { notificationType: 'NTF', schemaType: 'MSG', parameters: {}, taskResource: id } as const;
    db.notifications.push({ ...entry, ...state, id: String(first + index), clubId, userId, date, url: link || null });
  });
}

/** A body without `email` and `push` only counts. People without consent are reached only with `force`. */
function deliver(call: Call, audience: Person[]) {
  const { channel = [], force, email, push, link, linkText, roles: codes, teams } = call.body;
  // force replaces missing consent but not the person's own notice settings, which must still
  // allow the channel.
  const willing = (type: 'PUSH' | 'EMAIL') =>
    audience.filter(
      ({ id, dataProtection }) =>
        (force || dataProtection) && wantsNotice(call.club.id, id, 'CLUB_NOTIFICATIONS', type),
    );
  const byMail = channel.includes('email')
    ? willing('EMAIL').filter((one) => one.email && one.email !== deployment.placeholderEmail)
    : [];
  const recipients = {
    userMail: idsOf(byMail),
    userPush: channel.includes('push') ? idsOf(willing('PUSH')).filter(hasPhoneApp) : [],
  };
  // A counting request ends here, before mail is sent or a record is written.
  if (!email && !push) return recipients;

  // The texts are checked before the first mail goes out, so a refused text leaves nothing half
  // sent. If both parts are present, the mail's body is used for both channels.
  const [subject, message] = [requiredText(email?.subject ?? push.title), requiredText((email ?? push).body)];
  // The record keeps a channel's recipients only if its text was sent, while the returned lists
  // follow the channel field alone.
  const [mailUsers, pushUsers] = [email ? recipients.userMail : [], push ? recipients.userPush : []];
  if (email)
    for (const { email: to } of byMail) sendMail({ to, subject, text: [message, link].filter(Boolean).join('\n\n') });
  const channels = [...(email ? ['MAIL' as const] : []), ...(push ? ['PUSH' as const] : [])];
  const data = JSON.stringify({ subject, message, link, linkText, roles: codes ?? [], teams: teams ?? [] });
  record(call, { type: 'MSG', channels, data, mailUsers, pushUsers, anonymous: 0 });
  return recipients;
}

post('/clubs/:club/messages', senders, (call) => deliver(call, audienceOf(call)));

post('/clubs/:club/messages/advanced', senders, (call) => deliver(call, managedPeople(call, call.body.userIds)));

post('/clubs/:club/pushNotification', roles('ADM', 'EDI'), (call) => {
  const { title, description, link } = call.body;
  // The path is appended to the club's address, so it must start with exactly one slash: '/news/5'
  // passes, '//news' and 'news' are refused, and so is a missing link.
  if (!/^\/(?!\/)/.test(link)) throw new Refusal(400, 'EINVALIDBODY');
  const texts = {
    subject: requiredText(title),
    message: requiredText(description),
    link: call.club.record.clubUrl + link,
  };
  const pushUsers = idsOf(peopleOf(call.club.id)).filter(hasPhoneApp);
  record(call, {
    type: 'ALL',
    channels: ['PUSH'],
    data: JSON.stringify(texts),
    mailUsers: [],
    pushUsers,
    anonymous: 42,
  });
  return {};
});

/**
 * The anonymous count is folded into the push total and not returned by itself: 10 pushUsers and
 * 42 anonymous give numUsersPush 52.
 */
function sentRecord({ clubId, remitterId, anonymous, ...sent }: SentNotification, { me }: Call) {
  const remitter = db.people.find(({ id }) => id === remitterId);
  return {
    ...sent,
    remitter: remitter && briefUser(remitter, me, clubId),
    numUsersMail: sent.mailUsers.length,
    numUsersPush: sent.pushUsers.length + anonymous,
  };
}

get('/clubs/:club/messagesSended', signedIn, (call) => {
  const { id, sender } = call.query;
  // filter returns a new array, so the sort below leaves the stored order alone. The ISO dates
  // sort correctly as text, here newest first.
  return db.sentNotifications
    .filter(
      (sent) => sent.clubId === call.club.id && (!id || sent.id === id) && (!sender || sent.remitterId === sender),
    )
    .sort((a, b) => b.createdAt.localeCompare(a.createdAt))
    .flatMap((sent) => {
      if (isManager(call) || sent.remitterId === call.me!.id) return [sentRecord(sent, call)];
      // A receiver may read the message, but not who else got it.
      return id && sent.users.includes(call.me!.id) ? [{ id, data: sent.data }] : [];
    });
});
