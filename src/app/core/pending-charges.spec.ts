/*
 * Sorts one set of movements with `pendingChargesOf` for different people and methods, then
 * compares the ids and payer names that come out. Each id tells how its row differs from the
 * defaults of `due`.
 */
import { pendingChargesOf } from './pending-charges';
import type { TransactionRow } from './records';

/**
 * Without overrides, leo holds the movement and also pays it, since no payer is named.
 */
const due = (id: string, row: Partial<TransactionRow>) =>
  ({ id, paymentMethod: 'DOM', paymentStatus: 'PENDING', user_id: 'leo', ...row }) as TransactionRow;
const mother = { payUser_id: 'mother', payUser_username: 'tut1', payUser_firstName: 'Ada', payUser_lastName: 'Vidal' };
/**
 * Without a last name he is listed as 'Max'; the user name would serve only if both names were
 * missing.
 */
const father = { payUser_id: 'father', payUser_username: 'tut2', payUser_firstName: 'Max' };

const rows = [
  due('alone', {}),
  due('himself', { payUser_id: 'leo' }),
  due('by mother', mother),
  due('by mother, too', mother),
  due('by father', father),
  due('by card', { ...mother, paymentMethod: 'STR' }),
  due('by transfer', { ...father, paymentMethod: 'TRA' }),
  due('paid', { ...father, paymentStatus: 'PAID' }),
  due('for a brother', { user_id: 'tom', ...mother }),
  due('his card', { paymentMethod: 'STR' }),
  due('remitted', { sepaId: '1' }),
  due('by mother, remitted', { ...mother, sepaId: '1' }),
  due('remitted and paid', { sepaId: '1', paymentStatus: 'PAID' }),
];

// Without a method, 'his card' joins the DOM rows because STR has `payerData`, but 'by transfer'
// stays out because TRA has none. Ada Vidal pays several rows and is listed once, as payers are
// keyed by id.
it.each([
  ['leo', 'DOM', ['alone', 'himself'], ['remitted'], ['Ada Vidal', 'Max']],
  ['leo', 'STR', ['his card'], [], ['Ada Vidal']],
  ['leo', 'RDS', [], [], []],
  ['leo', undefined, ['alone', 'himself', 'his card'], ['remitted'], ['Ada Vidal', 'Max']],
  ['mother', 'DOM', ['by mother', 'by mother, too', 'for a brother'], ['by mother, remitted'], undefined],
] as const)(
  'new payment data of %s for %s serve only what that person still pays',
  (person, method, own, remitted, payers) => {
    const found = pendingChargesOf(person, rows, method);
    expect(found.own.map(({ id }) => id)).toEqual(own);
    expect(found.remitted.map(({ id }) => id)).toEqual(remitted);
    if (payers) expect(found.payers.map(({ name }) => name)).toEqual(payers);
  },
);
