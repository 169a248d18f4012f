import { sumOf } from './money';
import type { Id, Money, RelatedTransaction, TransactionRow, TransactionStatus } from './records';

export type Counted = Pick<TransactionRow, 'id' | 'paymentStatus' | 'value'> &
  Partial<Pick<TransactionRow, 'childrenTransactions'>> & {
    /** Of the movement and its relatives, where these are known. */
    settlements?: Settlements;
  };
type Charge = Pick<RelatedTransaction, 'id' | 'date' | 'paymentStatus' | 'value'>;

/** What has become of a movement's money. */
export interface Settlement {
  /** What the movement counts itself, beside its copies. */
  amount: Money;
  /** The copies by which it is charged now, or has been, each with what it counts. */
  charges: Charge[];
}

export type Settlements = ReadonlyMap<Id, Settlement>;

export const isUnpaid = ({ paymentStatus }: Pick<Charge, 'paymentStatus'>) =>
  ['NOTPAID', 'ERRORPAID'].includes(paymentStatus);

const copiesOf = ({ childrenTransactions = [] }: Counted) =>
  childrenTransactions.filter(({ paymentStatus }) => paymentStatus !== 'VOIDED');

/** Returns what an amount takes of what is left. */
const partOf = (left: Money, amount: Money): Money =>
  left * amount <= 0 ? 0 : Math.sign(amount) * Math.min(Math.abs(left), Math.abs(amount));

/**
 * A returned debit is charged again by a copy, which may come back and have copies of its own. A family may also pay it
 * in parts. So that nobody owes the same money twice, each movement shares what it asks for among its copies: first
 * those that ask for it, or have brought it in, then the returned ones, the latest first. It keeps the rest itself.
 */
export function settlementsOf(movements: readonly Counted[]): Settlements {
  const known = new Map(movements.map((movement) => [movement.id, movement]));
  const settlements = new Map<Id, Settlement>();

  /** Returns what counts of the movement and its copies. `others` are charged in its place if it has to bring in less. */
  function settle(entry: Charge | Counted, target: Money, others: Charge[] = []): Charge[] {
    const movement = known.get(entry.id) ?? entry;
    const copies = copiesOf(movement);
    if (!isUnpaid(movement)) {
      const charges = copies.flatMap((copy) => settle(copy, copy.value));
      settlements.set(movement.id, { amount: movement.value, charges });
      return [entry as Charge];
    }
    const counted = new Map(copies.filter((copy) => !isUnpaid(copy)).map((copy) => [copy, settle(copy, copy.value)]));
    let left = target - sumOf([...counted.keys()].map(({ value }) => value));
    for (const copy of copies.filter(isUnpaid).reverse()) {
      // A copy may ask for more than its original, such as for the bank's fee.
      const share = left === movement.value ? copy.value : partOf(left, copy.value);
      counted.set(copy, settle(copy, share, [...counted.values()].flat().slice(-1)));
      left -= copy.value;
    }
    const charges = copies.flatMap((copy) => counted.get(copy)!);
    const amount = partOf(left, movement.value);
    settlements.set(movement.id, { amount, charges: charges.length || target === movement.value ? charges : others });
    return amount ? [...charges, { ...(entry as Charge), value: amount }] : charges;
  }

  const copied = new Set(movements.flatMap(copiesOf).map(({ id }) => id));
  for (const movement of movements) if (!copied.has(movement.id)) settle(movement, movement.value);
  return settlements;
}

/** Lets each movement tell what has become of it, for which some of its `relatives` may be needed. */
export function settled<Row extends Counted>(movements: readonly Row[], relatives: readonly Counted[] = []): Row[] {
  const settlements = settlementsOf([...movements, ...relatives]);
  return movements.map((movement) => ({ ...movement, settlements }));
}

export const settlementOf = (movement: Counted): Settlement =>
  movement.settlements?.get(movement.id) ?? settlementsOf([movement]).get(movement.id)!;

export const isChargedAgain = (movement: Counted): boolean =>
  isUnpaid(movement) && settlementOf(movement).charges.length > 0;

export const totalWith = (status: TransactionStatus, movements: readonly Counted[]): Money =>
  sumOf(movements.filter(({ paymentStatus }) => paymentStatus === status).map((one) => settlementOf(one).amount));
