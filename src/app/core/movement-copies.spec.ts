import { replacementOf, totalWith } from './movement-copies';
import type { RelatedTransaction, TransactionStatus } from './records';

const returned = (...copies: TransactionStatus[]) => ({
  paymentStatus: 'NOTPAID' as const,
  value: 3500,
  childrenTransactions: copies.map(
    (paymentStatus, index) => ({ id: String(index), paymentStatus }) as RelatedTransaction,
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

it('counts a paid movement that has a copy', () => {
  expect(totalWith('PAID', [{ ...returned('PENDING'), paymentStatus: 'PAID' }])).toBe(3500);
});
