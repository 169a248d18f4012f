/*
 * Manages a club's direct debit remittances, from creation to confirmation or deletion, and writes
 * them as XML files. A remittance keeps no list of its movements: each movement points to it
 * through `sepaId`, which creating sets, deleting clears and the reading routes search by.
 * Creating takes the pending movements that can be debited and reports the others with a reason.
 * Confirming marks the pending ones as paid, and from then on deletion is refused. Bookkeepers may
 * read the records, but the file and the changes need a treasurer.
 */
import { del, FileAnswer, get, post, Refusal } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { DemoClub } from '../core/store.ts';
import { dayStamp } from '../data/movements.ts';
import type { Movement, Remittance } from '../data/movements.ts';
import { bankAccountOf, bookkeepers, findSaving, ofClub, savingRecord, treasurers } from '../domain/accounting.ts';
import { movementRows, movementsOf, setStatus } from '../domain/movements.ts';
import { findPerson } from '../domain/people.ts';
import { remittanceFile } from '../domain/remittance-file.ts';

const base = '/clubs/:club/accounting/sepa';

const findRemittance = (clubId: string, id: string) => findOr404(ofClub(db.remittances, clubId), id, 'ESEPANOTEXISTS');
const remittanceIn = ({ club, params }: Call) => findRemittance(club.id, params['id']);
const movementsIn = ({ id }: Remittance) => db.movements.filter(({ sepaId }) => sepaId === id);

const remittanceRecord = (club: DemoClub, remittance: Remittance) => ({
  ...remittance,
  saving: savingRecord(findSaving(club.id, remittance.savingId), true),
  transactions: movementRows(club, movementsIn(remittance)),
});

/**
 * Returns the code of the first obstacle, or undefined if the movement can be debited, so callers
 * can use the result as a condition. The order matters: the account is looked up by payer, and the
 * mandate is judged on that account.
 */
function reasonToLeaveOut({ clubId, payUserId }: Movement): string | undefined {
  if (!payUserId) return 'SEPANOPAYER';
  const account = bankAccountOf(clubId, payUserId);
  if (!account) return 'SEPANOIBAN';
  const hasUploaded = ofClub(db.mandates, clubId).some(({ userId }) => userId === payUserId);
  return account.paperMandate || hasUploaded ? undefined : 'SEPANOMANDATE';
}

/**
 * The reason concerns the payer, while the entry names the holder: a child's fee appears under the
 * child even if it is the parent's account that is missing.
 */
function leftOutEntry(movement: Movement) {
  const holder = findPerson(movement.userId);
  const { firstName, lastName, secondSurname, type } = holder ?? {};
  const user = holder ? { firstName, lastName, secondSurname, userType: { type } } : null;
  return { movement: { date: movement.date, concept: movement.concept, user }, error: reasonToLeaveOut(movement) };
}

get(`${base}/list`, bookkeepers, ({ club }) =>
  ofClub(db.remittances, club.id)
    .sort((a, b) => b.createdAt.localeCompare(a.createdAt))
    .map((remittance) => remittanceRecord(club, remittance)),
);

get(`${base}/file/:file`, treasurers, ({ club, params }) => {
  // The last segment is the id plus an ending, so `12.xml` finds remittance 12.
  const remittance = findRemittance(club.id, params['file'].replace(/\.xml$/, ''));
  return new FileAnswer('text/xml', remittanceFile(club, remittance, movementsIn(remittance)));
});

get(`${base}/:id`, bookkeepers, (call) => remittanceRecord(call.club, remittanceIn(call)));

/** Takes the account's pending direct debits of the period that no other remittance holds. */
post(`${base}/create`, treasurers, ({ club, body }) => {
  const dates: string[] = [body.startDate, body.endDate, body.payDate];
  // A missing date parses to NaN too, so it is refused here, before `dayStamp` gets it.
  if (!body.name || dates.some((date) => Number.isNaN(Date.parse(date)))) throw new Refusal(400, 'EINVALIDSEPA');
  const [startDate, endDate, payDate] = dates.map(dayStamp);
  const saving = findSaving(club.id, body.savingId);
  if (!saving.allowDom || !saving.bankIdentifier) return { error: true, code: 'NOBANKIDENTIFIER' };

  // Both ends of the period count: a movement dated on `endDate` is still taken.
  const due = movementsOf(club.id)
    .filter(({ paymentMethod, paymentStatus }) => paymentMethod === 'DOM' && paymentStatus === 'PENDING')
    .filter(({ savingId, sepaId, date }) => savingId === saving.id && !sepaId && date >= startDate && date <= endDate);
  const included = due.filter((movement) => !reasonToLeaveOut(movement));
  // Leaves before anything is stored, so no empty remittance remains.
  if (!included.length) return { error: true, code: 'NOTRANSACTIONS' };

  const remittance: Remittance = {
    ...{ id: nextId(db.remittances), clubId: club.id, name: body.name, savingId: saving.id },
    ...{ startDate, endDate, payDate, createdAt: new Date().toISOString() },
  };
  db.remittances.push(remittance);
  // Must precede `remittanceRecord`, which finds the transactions by this id. Those left out keep
  // no `sepaId`, so a later remittance can take them.
  for (const movement of included) movement.sepaId = remittance.id;
  return { sepa: remittanceRecord(club, remittance), notIncluded: due.filter(reasonToLeaveOut).map(leftOutEntry) };
});

post(`${base}/confirm/:id`, treasurers, (call) => {
  const remittance = remittanceIn(call);
  // Movements that are no longer pending keep their own payment date, so confirming again does not
  // alter them.
  for (const movement of movementsIn(remittance).filter(({ paymentStatus }) => paymentStatus === 'PENDING')) {
    movement.paymentDate = remittance.payDate;
    setStatus(movement, 'PAID');
  }
  return {};
});

del(`${base}/:id`, treasurers, (call) => {
  const remittance = remittanceIn(call);
  const movements = movementsIn(remittance);
  if (movements.some(({ paymentStatus }) => paymentStatus !== 'PENDING')) throw new Refusal(409, 'ESEPACONFIRMED');
  // Makes the movements available to the next remittance, which looks for an empty `sepaId`.
  for (const movement of movements) movement.sepaId = null;
  db.remittances = db.remittances.filter((other) => other !== remittance);
  return {};
});
