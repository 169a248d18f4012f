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
  /** What the next copy should ask for: what nobody has been asked for yet, or else what has come back. */
  rest: Money;
}

export type Settlements = ReadonlyMap<Id, Settlement>;

export const isUnpaid = ({ paymentStatus }: Pick<Charge, 'paymentStatus'>) =>
  ['NOTPAID', 'ERRORPAID'].includes(paymentStatus);

const isVoided = ({ paymentStatus }: Pick<Charge, 'paymentStatus'>) => paymentStatus === 'VOIDED';

/** Whether a movement has brought in its money, or is about to. */
export const isCounted = (movement: Pick<Charge, 'paymentStatus'>) => !isUnpaid(movement) && !isVoided(movement);

const sizeOf = ({ value }: Pick<Charge, 'value'>): Money => Math.abs(value);
const totalOf = (charges: readonly Charge[]): Money => sumOf(charges.map(sizeOf));

/**
 * A returned debit is charged again by a copy, which may come back and have copies of its own. A family may also pay it
 * in parts. So that nobody owes the same money twice, what is missing is shared out once: first among the copies that
 * have come back, the latest first, and the original keeps the rest.
 */
export function settlementsOf(movements: readonly Counted[]): Settlements {
  const known = new Map(movements.map((movement) => [movement.id, movement]));
  const settlements = new Map<Id, Settlement>();

  /** The copies of a cancelled copy stand in its place. One with the other sign does not ask for the same money. */
  const copiesOf = (entry: Charge): Charge[] =>
    ((known.get(entry.id) ?? entry) as Counted).childrenTransactions
      ?.map((copy) => {
        const { paymentStatus, value } = known.get(copy.id) ?? copy;
        return { ...copy, paymentStatus, value };
      })
      .flatMap((copy) => (isVoided(copy) ? copiesOf(copy) : [copy]))
      .filter(({ value }) => value * entry.value > 0) ?? [];

  function settle(original: Charge): void {
    /** A copy that was collected does so whatever has been copied of it. */
    const copiesIn = (entry: Charge) => (entry !== original && isCounted(entry) ? [] : copiesOf(entry));
    const collectedOf = (entry: Charge): Money =>
      (isCounted(entry) ? sizeOf(entry) : 0) + sumOf(copiesIn(entry).map(collectedOf));
    /** A copy may ask for more than its original, such as for the bank's fee. */
    const askedOf = (entry: Charge): Money => {
      const copies = copiesIn(entry);
      return Math.max(...[entry, ...copies].map(sizeOf)) + sumOf(copies.map((copy) => askedOf(copy) - sizeOf(copy)));
    };

    let missing = Math.max(askedOf(original) - collectedOf(original), 0);
    const shared: [entry: Charge, amount: Money, charges: Charge[]][] = [];

    /** Returns what counts of a movement and its copies. */
    function share(entry: Charge): Charge[] {
      const charges = copiesIn(entry).reverse().map(share).reverse().flat();
      let amount = entry.value;
      if (isUnpaid(entry)) {
        const own = Math.min(missing, Math.max(askedOf(entry) - totalOf(charges), 0));
        missing -= own;
        amount = own * Math.sign(entry.value);
      }
      if (entry === original || isUnpaid(entry)) shared.push([entry, amount, charges]);
      return amount && !isVoided(entry) ? [...charges, { ...entry, value: amount }] : charges;
    }

    const counted = share(original);
    for (const [entry, amount, copies] of shared) {
      const asked = askedOf(entry);
      const charges = [...copies];
      let left = asked - totalOf(copies) - (isVoided(entry) ? 0 : Math.abs(amount));
      // What an unpaid movement need not bring in any more was charged by its relatives, the latest of them first.
      const others = counted.filter((one) => isUnpaid(entry) && one.id !== entry.id && !copies.includes(one));
      for (let other; left > 0 && (other = others.pop()); left -= sizeOf(other)) charges.unshift(other);
      const returned = Math.min(asked, totalOf(charges.filter(isUnpaid)));
      const rest = (isVoided(entry) ? Math.max(left, 0) : Math.abs(amount)) || returned;
      settlements.set(entry.id, { amount, charges, rest: rest * Math.sign(entry.value) });
    }
  }

  const copied = new Set(
    movements.flatMap(({ childrenTransactions = [] }) => childrenTransactions.map(({ id }) => id)),
  );
  for (const movement of movements) if (!copied.has(movement.id) || isCounted(movement)) settle(movement as Charge);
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

/**
 * Returns the relatives that bring in the money of an unpaid movement already, if too much would count once it is paid as
 * well.
 */
export function countedElsewhere(movement: Counted): Charge[] {
  const { amount, charges } = settlementOf(movement);
  const missing = Math.abs(amount) + totalOf(charges.filter(isUnpaid));
  return sizeOf(movement) > missing ? charges.filter(isCounted) : [];
}

/**
 * Finds those of several movements with which too much would count once all of them are paid. Returns, by their ids, all
 * that counts then of their originals and copies.
 */
export function countedTwice(selected: readonly Counted[], relatives: readonly Counted[]): Map<Id, Counted[]> {
  const found = new Map<Id, Counted[]>();
  const families = familiesOf([...selected.map((one) => ({ ...one, paymentStatus: 'PAID' as const })), ...relatives]);
  for (const movement of selected) {
    const others = families.get(movement.id)!.filter(({ id }) => id !== movement.id);
    const copies = [movement, ...others].flatMap(({ childrenTransactions = [] }) => childrenTransactions);
    if (!copies.length || movement.paymentStatus === 'PAID') continue;
    if (!countedElsewhere(settled([{ ...movement, paymentStatus: 'NOTPAID' }], others)[0]).length) continue;
    const family = new Map<Id, Counted>([...copies, ...others].map((one) => [one.id, one]));
    family.delete(movement.id);
    found.set(movement.id, [...family.values()].filter(isCounted));
  }
  return found;
}

/** Returns each movement's originals and copies, with theirs and itself. */
function familiesOf(movements: readonly Counted[]): Map<Id, Counted[]> {
  const families = new Map<Id, Counted[]>();
  const idsOf = ({ id, childrenTransactions = [] }: Counted) => [id, ...childrenTransactions.map((copy) => copy.id)];
  for (const movement of movements) {
    const joined = new Set(idsOf(movement).flatMap((id) => families.get(id) ?? []));
    const family = [...joined, movement];
    for (const id of family.flatMap(idsOf)) families.set(id, family);
  }
  return families;
}

export const totalWith = (status: TransactionStatus, movements: readonly Counted[]): Money =>
  sumOf(movements.filter(({ paymentStatus }) => paymentStatus === status).map((one) => settlementOf(one).amount));
