/*
 * Handles two kinds of post: contact messages, which anyone may send and administrators read, and
 * the in-app notifications and tasks of the signed-in person. Both are kept in db with their
 * owner's ids, which the record functions strip from the answers. Whether a task is done is worked
 * out by isDone when it is asked for, so the count of open tasks follows the state of the requests
 * behind them.
 */
import type { ClubMessage as ClubMessageRecord, InAppNotificationRecord } from '../../src/app/core/records/site.ts';
import { anyone, del, get, patch, post, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { ClubMessage } from '../data/messages.ts';
import type { InAppNotification } from '../data/notifications.ts';

// Contact messages
const messageRecord = ({ clubId: _clubId, ...message }: ClubMessage): ClubMessageRecord => message;
const ofClub = ({ club }: Call) =>
  db.clubMessages.filter(({ clubId }) => clubId === club.id).sort((a, b) => b.createdAt.localeCompare(a.createdAt));
const findMessage = (call: Call) => findOr404(ofClub(call), call.params['message'], 'EMESSAGENOTEXISTS');

// With `active=PENDING` the list keeps messages whose status is still false; another value, or
// none, lists them all.
get('/clubs/:club/club_messages', roles('ADM'), (call) =>
  ofClub(call)
    .filter(({ status }) => call.query['active'] !== 'PENDING' || !status)
    .map(messageRecord),
);
get('/clubs/:club/club_messages/:message', roles('ADM'), (call) => messageRecord(findMessage(call)));
patch('/clubs/:club/club_messages/:message', roles('ADM'), (call) => {
  const message = findMessage(call);
  message.status = !!call.body.status;
  return messageRecord(message);
});
post('/clubs/:club/club_messages', anyone, ({ club, body }) => {
  const { firstName, email, phone, title, description, dataProtection } = body;
  // These four must be non-blank strings. The phone is optional and is left out of the record when
  // missing, not stored as null.
  if (![firstName, email, title, description].every((text) => typeof text === 'string' && text.trim())) {
    throw new Refusal(400, 'EINVALIDMESSAGE');
  }
  const message: ClubMessage = {
    id: nextId(db.clubMessages, 901),
    clubId: club.id,
    ...{ firstName, email, title, description, dataProtection: dataProtection ?? {} },
    ...(phone && { phone: Number(phone) }),
    createdAt: new Date().toISOString(),
    status: false,
  };
  db.clubMessages.push(message);
  return messageRecord(message);
});

// The signed-in person's own notifications and tasks.
const mine = ({ me, club }: Call, type: InAppNotification['notificationType']) =>
  db.notifications
    .filter((entry) => entry.userId === me!.id && entry.clubId === club.id && entry.notificationType === type)
    .sort((a, b) => b.date.localeCompare(a.date));

/** A task about a request is done once the request has been processed, by whomever. */
function isDone({ done, schemaType, taskResource }: InAppNotification): boolean {
  // The task stays open while its request has status 2. A request that no longer exists gives
  // undefined, which also counts as done.
  if (schemaType === 'REG') return db.inscriptionRequests.find(({ id }) => id === taskResource)?.status !== 2;
  // A role request counts as open for as long as it is in the list, whatever its fields say.
  if (schemaType === 'RPLA' || schemaType === 'RTUT') return !db.roleRequests.some(({ id }) => id === taskResource);
  return done;
}

const notificationRecord = (entry: InAppNotification): InAppNotificationRecord => {
  const { read, interacted, done: _done, userId: _userId, clubId: _clubId, ...notification } = entry;
  return { notification, read, interacted, done: isDone(entry) };
};

get('/clubs/:club/in_app_notifications', signedIn, (call) => {
  const page = (list: InAppNotification[], name: 'Notifications' | 'Tasks') => {
    // A missing or unreadable number becomes 0, so a page without a limit is empty. With a limit
    // of 10 and a skip of 20, the entries at indexes 20 to 29 are returned.
    const [limit, skip] = [call.query[`limit${name}`], call.query[`skip${name}`]].map((text) => Number(text) || 0);
    return call.query[`load${name}`] === 'true' ? list.slice(skip, skip + limit).map(notificationRecord) : [];
  };
  // The counts below are taken from the full lists, so they hold even when no page is loaded.
  const [notifications, tasks] = [mine(call, 'NTF'), mine(call, 'TSK')];
  return {
    unread: notifications.filter(({ read }) => !read).length,
    undone: tasks.filter((task) => !isDone(task)).length,
    notifications: page(notifications, 'Notifications'),
    tasks: page(tasks, 'Tasks'),
    notificationsTotal: notifications.length,
    tasksTotal: tasks.length,
  };
});
post('/clubs/:club/in_app_notifications/read', signedIn, (call) => {
  for (const entry of mine(call, 'NTF')) {
    entry.read = !!call.body.state;
    const sent = db.sentNotifications.find(({ id }) => entry.schemaType === 'MSG' && id === entry.taskResource);
    // The set keeps each reader once, however often the notifications are marked. Marking them
    // unread again does not take the person off the sender's list.
    if (sent && entry.read) sent.read = [...new Set([...sent.read, entry.userId])];
  }
});

/**
 * The id is turned into a string because a body may carry a number. Somebody else's notification
 * is answered as not found.
 */
const own = (call: Call, id: unknown) =>
  findOr404(db.notifications, (one) => one.id === String(id) && one.userId === call.me!.id, 'ENOTIFICATIONNOTEXISTS');
post('/clubs/:club/in_app_notifications/interact', signedIn, (call) => {
  const entry = own(call, call.body.notificationId);
  entry.interacted = true;
  return notificationRecord(entry);
});
del('/clubs/:club/in_app_notifications/:notification', signedIn, (call) => {
  const entry = own(call, call.params['notification']);
  db.notifications.splice(db.notifications.indexOf(entry), 1);
  return notificationRecord(entry);
});
