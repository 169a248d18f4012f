import { sumOf } from './money';
import type { Money, RelatedTransaction, TransactionRow, TransactionStatus } from './records';

type Copied = Partial<Pick<TransactionRow, 'childrenTransactions'>>;
type Counted = Copied & Pick<TransactionRow, 'paymentStatus' | 'value'>;

/** Returns the copy by which a movement is charged again: a paid one, or else the latest that is not cancelled. */
export function copyOf({ childrenTransactions }: Copied): RelatedTransaction | undefined {
  const copies = (childrenTransactions ?? []).filter(({ paymentStatus }) => paymentStatus !== 'VOIDED');
  return copies.find(({ paymentStatus }) => paymentStatus === 'PAID') ?? copies.at(-1);
}

/** Returns the copy by which an unpaid movement is charged now. What it asks for is no longer owed by the movement itself. */
export const replacementOf = (movement: Omit<Counted, 'value'>): RelatedTransaction | undefined =>
  ['NOTPAID', 'ERRORPAID'].includes(movement.paymentStatus) ? copyOf(movement) : undefined;

/**
 * Returns the copies that ask for the money, or have brought it in. If they are too little, because one part was returned,
 * that part is among them.
 */
export function chargesBy({ value, childrenTransactions = [] }: Pick<Counted, 'value' | 'childrenTransactions'>) {
  const copies = childrenTransactions.filter(({ paymentStatus }) => paymentStatus !== 'VOIDED');
  const charges = copies.filter(({ paymentStatus }) => !['NOTPAID', 'ERRORPAID'].includes(paymentStatus));
  const isCovered = Math.abs(sumOf(charges.map((charge) => charge.value))) >= Math.abs(value);
  return isCovered || !charges.length ? charges : copies;
}

/**
 * Returns what a movement counts itself, beside its copies. A family may pay a returned debit in parts, and what no copy
 * asks for is still owed.
 */
export function ownAmount(movement: Counted): Money {
  const { value, childrenTransactions = [] } = movement;
  if (!replacementOf(movement)) return value;
  const copies = childrenTransactions.filter(({ paymentStatus }) => paymentStatus !== 'VOIDED');
  const rest = value - sumOf(copies.map((copy) => copy.value));
  return rest * value > 0 ? rest : 0;
}

export const totalWith = (status: TransactionStatus, movements: readonly Counted[]): Money =>
  sumOf(movements.filter(({ paymentStatus }) => paymentStatus === status).map(ownAmount));
