/*
 * Checks how the copies of a returned debit, for all or part of its value, change what the
 * original still counts, so that the same money is not owed twice.
 */
import { chargesBy, replacementOf, totalWith } from './movement-copies';
import type { RelatedTransaction, TransactionStatus } from './records';

/**
 * Builds an unpaid movement of 3500 whose copies have the full value and their position as id, so
 * '1' in the table means the second copy.
 */
const returned = (...copies: TransactionStatus[]) => ({
  paymentStatus: 'NOTPAID' as const,
  value: 3500,
  childrenTransactions: copies.map(
    (paymentStatus, index) => ({ id: String(index), paymentStatus, value: 3500 }) as RelatedTransaction,
  ),
});

it.each<[TransactionStatus[], string | undefined, number]>([
  [[], undefined, 3500],
  [['VOIDED'], undefined, 3500],
  [['PENDING'], '0', 0],
  [['PAID', 'PENDING'], '0', 0],
  [['NOTPAID', 'PENDING', 'VOIDED'], '1', 0],
])('a returned debit with copies that are %j is replaced by %s and counts %i', (copies, id, owed) => {
  expect(replacementOf(returned(...copies))?.id).toBe(id);
  expect(totalWith('NOTPAID', [returned(...copies)])).toBe(owed);
});

// Once paid, the original counts its own 3500 even beside a pending copy.
it('counts a paid movement that has a copy', () => {
  expect(totalWith('PAID', [{ ...returned('PENDING'), paymentStatus: 'PAID' }])).toBe(3500);
});

// Paid and pending parts reduce the expected debt, voided ones do not: 1500 and 2000 cover 3500
// without the 1000. A part of 3800 leaves 0, not -300, and an expense keeps its sign.
it.each<[number, [TransactionStatus, number][], number]>([
  [3500, [['PAID', 1500]], 2000],
  [
    3500,
    [
      ['VOIDED', 1000],
      ['PAID', 1500],
      ['PENDING', 2000],
    ],
    0,
  ],
  [3500, [['PENDING', 3800]], 0],
  [-3500, [['PAID', -1500]], -2000],
])('a movement of %i that is paid in the parts %j still owes %i itself', (value, parts, owed) => {
  const childrenTransactions = parts.map(
    ([paymentStatus, part]) => ({ paymentStatus, value: part }) as RelatedTransaction,
  );
  expect(totalWith('NOTPAID', [{ paymentStatus: 'NOTPAID', value, childrenTransactions }])).toBe(owed);
});

// A returned part is expected beside a paid one, but a copy paid in full stands alone, and two
// returned copies of the full value give no charge.
it.each<[[TransactionStatus, number][], number[]]>([
  [
    [
      ['NOTPAID', 1500],
      ['PAID', 2000],
    ],
    [1500, 2000],
  ],
  [
    [
      ['NOTPAID', 3500],
      ['PAID', 3500],
    ],
    [3500],
  ],
  [
    [
      ['NOTPAID', 3500],
      ['NOTPAID', 3500],
    ],
    [],
  ],
])('a returned debit of 3500 with the copies %j is charged by %j', (copies, charges) => {
  const childrenTransactions = copies.map(([paymentStatus, value]) => ({ paymentStatus, value }) as RelatedTransaction);
  expect(chargesBy({ value: 3500, childrenTransactions }).map(({ value }) => value)).toEqual(charges);
});
