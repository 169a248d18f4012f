/*
 * Answers requests about a club's accounting movements: lists, balance figures, creation, changes,
 * deletion and status actions. Bodies are cut down by sentFields to the fields that may be
 * written, and changed then builds the new state and refuses it if a locked field would differ.
 * The routes store a result after these checks have passed, so a refusal leaves the movements
 * untouched. The status actions bypass changed and bring their own conditions on payment method
 * and status.
 */
import { applicantOr, del, get, post, put, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { sendMail } from '../core/mail.ts';
import { findOr404, listOf } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import { lookupModel, tableModel } from '../core/tables.ts';
import type { Movement, MovementDraft } from '../data/movements.ts';
import { bookkeepers, findSaving, ofClub } from '../domain/accounting.ts';
import {
  addMovements,
  checked,
  findMovement,
  movementRecord,
  movementRows,
  movementsOf,
  setStatus,
} from '../domain/movements.ts';
import { findPerson } from '../domain/people.ts';

const base = '/clubs/:club/accounting';
const newPurchaseId = idSequence(80_001);

const movementIn = ({ club, params }: Call) => findMovement(club.id, params['id']);
/**
 * Values are signed: revenue is positive and cost negative. An empty list gives 0.
 */
const sum = (movements: Movement[]) => movements.reduce((total, { value }) => total + value, 0);

// Lists

tableModel('Transactions', { right: bookkeepers, rows: ({ club }) => movementRows(club, movementsOf(club.id)) });

lookupModel('Transactions', {
  right: bookkeepers,
  rows: ({ club }) => movementsOf(club.id).map((movement) => ({ ...movement })),
  choices: ['id', 'value', 'paymentStatus', 'paymentMethod'],
});
lookupModel('Savings', {
  right: bookkeepers,
  rows: ({ club }) => ofClub(db.savings, club.id).map(({ id, name }) => ({ id, name })),
  choices: ['name'],
});
lookupModel('AccountingCategory', {
  right: bookkeepers,
  rows: ({ club }) => ofClub(db.accountingCategories, club.id),
  choices: ['name'],
});

get('/clubs/:club/user/:user/accounting/transactions', applicantOr('user', 'ADM', 'ACC', 'EDI'), ({ club, params }) => {
  const { id } = findPerson(params['user'])!;
  // A movement belongs in this list if the person holds it or pays for it.
  return movementRows(
    club,
    movementsOf(club.id).filter(({ userId, payUserId }) => userId === id || payUserId === id),
  );
});

/**
 * A request is tied to the club through its inscription form, so one that belongs to another
 * club's form is not found.
 */
function findRequest(clubId: string, id: unknown) {
  const forms = ofClub(db.inscriptions, clubId).map((form) => form.id);
  const requests = db.inscriptionRequests.filter(({ inscriptionId }) => forms.includes(inscriptionId));
  return findOr404(requests, String(id), 'EREQUESTNOTEXISTS');
}

get(`${base}/transaction/request/:id`, roles('ADM', 'ACC', 'EDI', 'COO'), ({ club, params }) => {
  const { purchaseId } = findRequest(club.id, params['id']);
  // Without the first condition, a request that has no purchase yet would match the movements
  // whose purchaseId is equally empty.
  return movementRows(
    club,
    movementsOf(club.id).filter((movement) => purchaseId && movement.purchaseId === purchaseId),
  );
});

// The figures count paid movements, on the day of the movement.

function paidMovements({ club, query: { seasonId, savingId = '-1' } }: Call): Movement[] {
  return movementsOf(club.id)
    .filter(({ paymentStatus }) => paymentStatus === 'PAID')
    .filter((movement) => !seasonId || movement.seasonId === seasonId)
    .filter((movement) => savingId === '-1' || movement.savingId === savingId);
}

const revenueOf = (movements: Movement[]) => sum(movements.filter(({ value }) => value > 0));

// The cost comes out positive here: movements of 100 and -30 give a revenue of 100 and a cost of
// 100 - 70 = 30. Movements whose category is not found get null as its name.
get(`${base}/balance`, bookkeepers, (call) =>
  [...Map.groupBy(paidMovements(call), ({ categoryId }) => categoryId)].map(([categoryId, movements]) => ({
    category_name: db.accountingCategories.find(({ id }) => id === categoryId)?.name ?? null,
    revenue: revenueOf(movements),
    cost: revenueOf(movements) - sum(movements),
  })),
);

/** What the season has brought in by the end of each month that has movements. */
get(`${base}/balance/month`, bookkeepers, (call) => {
  const movements = paidMovements(call);
  const months = [...new Set(movements.map(({ date }) => date.slice(0, 7)))].sort();
  // Each value is a running total, since `<=` takes in the earlier months, and months count from
  // 0. With 100 in 2024-01 and -30 in 2024-03, the result is 100 for month 0 and 70 for month 2.
  return months.map((month) => ({
    month: Number(month.slice(5)) - 1,
    value: sum(movements.filter(({ date }) => date.slice(0, 7) <= month)),
  }));
});

get(`${base}/transaction/balance`, bookkeepers, (call) => {
  // The query counts months from 0, so year 2024 and month 2 give '2024-03', the prefix of the
  // stored dates.
  const month = `${call.query['year']}-${String(Number(call.query['month']) + 1).padStart(2, '0')}`;
  const movements = paidMovements(call).filter(({ date }) => date.startsWith(month));
  // Unlike in the balance by category, the cost keeps its minus sign: 100 and -30 give 70 - 100 =
  // -30.
  return { revenue: revenueOf(movements), cost: sum(movements) - revenueOf(movements) };
});

// Creating and changing

const moneyFields = ['value', 'paymentMethod', 'savingId', 'date', 'userId', 'payUserId'] as const;
/**
 * A field missing here is ignored when a body sends it. That holds for id, clubId, taxId,
 * purchaseId, parentId and sepaId, which a change must not touch.
 */
const writable: (keyof Movement)[] = [
  ...moneyFields,
  ...(['concept', 'description', 'paymentStatus', 'paymentDate'] as const),
  ...(['seasonId', 'sectionId', 'teamId', 'categoryId', 'billId'] as const),
];

/**
 * Undefined fields are left out so that spreading the result over a stored movement keeps the old
 * values. A null is passed on and does overwrite.
 */
const sentFields = (body: Call['body']): Partial<Movement> =>
  Object.fromEntries(writable.filter((name) => body?.[name] !== undefined).map((name) => [name, body[name]]));

const isPaidByCard = ({ paymentMethod, paymentStatus }: Movement) =>
  ['STR', 'RDS'].includes(paymentMethod) && paymentStatus === 'PAID';

const isAtNeobank = ({ paymentMethod, paymentStatus }: Movement) =>
  paymentMethod === 'GBT' && ['PENDINGCONFIRM', 'CONFIRM', 'PAID'].includes(paymentStatus);

/**
 * The first case that applies wins, from the strictest down. Fields such as description and
 * categoryId appear in none of them and can still be edited.
 */
function lockedFields(movement: Movement): (keyof Movement)[] {
  if (isPaidByCard(movement) || isAtNeobank(movement)) return [...moneyFields, 'paymentStatus', 'paymentDate'];
  if (movement.paymentMethod === 'INT') return [...moneyFields, 'concept'];
  return movement.sepaId ? [...moneyFields] : [];
}

/**
 * Applies to direct debits alone: the value may not be negative, and the account must allow them
 * and have an IBAN.
 */
function checkDirectDebit(clubId: string, { paymentMethod, value, savingId }: Partial<Movement>): void {
  if (paymentMethod !== 'DOM') return;
  const { allowDom, IBAN } = findSaving(clubId, savingId);
  if (value! < 0 || !allowDom || !IBAN) throw new Refusal(409, 'EDOMNOTALLOWED');
}

/** Returns the movement as it would be after the change, without storing it. */
function changed(stored: Movement, body: Call['body']): Movement {
  const next = checked({ ...stored, ...sentFields(body) });
  // A movement without a payer is paid by its holder, so naming the holder changes nothing.
  const valueOf = (movement: Movement, name: keyof Movement) =>
    name === 'payUserId' ? (movement.payUserId ?? movement.userId) : movement[name];
  // Values are compared, not just looked for in the body, so a form may send locked fields back
  // unchanged.
  const differs = (name: keyof Movement) => valueOf(next, name) !== valueOf(stored, name);
  if (lockedFields(stored).some(differs)) throw new Refusal(409, 'ETRANSACTIONLOCKED');
  // The rule is tested just when one of these fields changes, so a direct debit whose account has
  // since stopped allowing them can still get a new description.
  if (['paymentMethod', 'savingId', 'value'].some((name) => differs(name as keyof Movement)))
    checkDirectDebit(stored.clubId, next);
  return next;
}

function mailPayer({ payUserId, concept }: Movement): void {
  const to = findPerson(payUserId)?.email;
  if (to) sendMail({ to, subject: `Confirma el pago: ${concept}`, text: 'Tu banco espera que confirmes este pago.' });
}

get(`${base}/transaction/:id`, bookkeepers, (call) => movementRecord(movementIn(call)));

post(`${base}/transaction`, bookkeepers, ({ club, body }) => {
  const draft = sentFields(body) as MovementDraft;
  checkDirectDebit(club.id, draft);
  const request = body.forInscription ? findRequest(club.id, body.requestId) : undefined;
  // The purchase sent wins, then the one the request already has, and a new one is made as the
  // last resort. Movements that are not for an inscription get null.
  const purchaseId = request ? (body.purchaseId ?? request.purchaseId ?? newPurchaseId()) : null;
  const created = addMovements(club, { ...draft, purchaseId }, body.recurrence);
  // The request is linked after the movements have been added, so a failure there leaves it
  // without a purchase that has no movements.
  if (request) request.purchaseId = purchaseId;
  if (body.sendMail && draft.paymentMethod === 'GBT') created.forEach(mailPayer);
  return created.map(movementRecord);
});

// The copy takes its tax, purchase and parent link from the original; the other fields come from
// the body, not from the stored movement.
post(`${base}/transaction/duplicate/:id`, bookkeepers, (call) => {
  const { id, taxId, purchaseId } = movementIn(call);
  const draft = sentFields(call.body) as MovementDraft;
  checkDirectDebit(call.club.id, draft);
  return movementRecord(addMovements(call.club, { ...draft, taxId, purchaseId, parentId: id })[0]);
});

function movementsIn({ club, params }: Call): Movement[] {
  const byId = new Map(movementsOf(club.id).map((movement) => [movement.id, movement]));
  return listOf(params['ids']).map((id) => byId.get(id) ?? findMovement(club.id, id));
}

/** Changes all the movements or none. */
put(`${base}/transaction/:ids`, bookkeepers, (call) => {
  const movements = movementsIn(call);
  const bodies = Array.isArray(call.body) ? call.body : [call.body];
  if (bodies.length !== movements.length) throw new Refusal(400, 'EINVALIDTRANSACTION');
  // The results are all worked out before the next line stores the first one. A refusal for any
  // movement therefore stops the change with nothing written.
  const results = movements.map((movement, index) => changed(movement, bodies[index]));
  movements.forEach((movement, index) => Object.assign(movement, results[index]));
  return Array.isArray(call.body) ? results.map(movementRecord) : movementRecord(results[0]);
});

del(`${base}/transaction/:ids`, bookkeepers, (call) => {
  const movements = new Set(movementsIn(call));
  // These movements can't be deleted, and a single one among the ids refuses the whole request. An
  // 'INT' movement is held back once it is paid.
  const isKept = (movement: Movement) =>
    movement.sepaId ||
    isPaidByCard(movement) ||
    isAtNeobank(movement) ||
    (movement.paymentMethod === 'INT' && movement.paymentStatus === 'PAID');
  if ([...movements].some(isKept)) throw new Refusal(409, 'ETRANSACTIONLOCKED');
  db.movements = db.movements.filter((movement) => !movements.has(movement));
  return {};
});

/** Declares an action that puts a movement into a status, if `isAllowed`. */
function statusRoute(action: string, status: Movement['paymentStatus'], isAllowed: (movement: Movement) => boolean) {
  put(`${base}/transaction/${action}/:id`, bookkeepers, (call) => {
    const movement = movementIn(call);
    if (!isAllowed(movement)) throw new Refusal(409, 'ETRANSACTIONLOCKED');
    setStatus(movement, status);
    // The mail goes out after the status is set, for each action that leads to this status.
    if (status === 'PENDINGCONFIRM') mailPayer(movement);
    return movementRecord(movement);
  });
}

const neobankIn =
  (...statuses: string[]) =>
  ({ paymentMethod, paymentStatus }: Movement) =>
    paymentMethod === 'GBT' && statuses.includes(paymentStatus);

statusRoute('pay', 'PAID', ({ paymentMethod }) => !['STR', 'RDS', 'GBT'].includes(paymentMethod));
// Unlike 'pay', this leaves out 'GBT', so such a movement can be set back to unpaid.
statusRoute('unpay', 'NOTPAID', ({ paymentMethod }) => !['STR', 'RDS'].includes(paymentMethod));
statusRoute('confirm', 'PENDINGCONFIRM', neobankIn('PENDING'));
// Accepts movements that already await confirmation and sets the same status again, which serves
// to mail the payer once more.
statusRoute('globa/mail', 'PENDINGCONFIRM', neobankIn('PENDINGCONFIRM'));
statusRoute('cancel', 'VOIDED', neobankIn('PENDINGCONFIRM', 'CONFIRM'));
