import { sumOf } from './money';
import type { Money, RelatedTransaction, TransactionRow, TransactionStatus } from './records';

type Copied = Partial<Pick<TransactionRow, 'childrenTransactions'>>;
type Counted = Copied & Pick<TransactionRow, 'paymentStatus' | 'value'>;

/** Returns the copy by which a movement is charged again: a paid one, or else the latest that is not cancelled. */
export function copyOf({ childrenTransactions }: Copied): RelatedTransaction | undefined {
  const copies = (childrenTransactions ?? []).filter(({ paymentStatus }) => paymentStatus !== 'VOIDED');
  return copies.find(({ paymentStatus }) => paymentStatus === 'PAID') ?? copies.at(-1);
}

/** Returns the copy that has taken the place of an unpaid movement, which is then no longer owed itself. */
export const replacementOf = (movement: Omit<Counted, 'value'>): RelatedTransaction | undefined =>
  ['NOTPAID', 'ERRORPAID'].includes(movement.paymentStatus) ? copyOf(movement) : undefined;

/** Returns the copies that ask for the money, or have brought it in. More than one charges the payer twice. */
export const chargesBy = ({ childrenTransactions }: Copied): RelatedTransaction[] =>
  (childrenTransactions ?? []).filter(
    ({ paymentStatus }) => !['VOIDED', 'NOTPAID', 'ERRORPAID'].includes(paymentStatus),
  );

export const totalWith = (status: TransactionStatus, movements: readonly Counted[]): Money =>
  sumOf(
    movements
      .filter((movement) => movement.paymentStatus === status && !replacementOf(movement))
      .map(({ value }) => value),
  );
