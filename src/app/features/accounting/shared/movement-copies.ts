import { sumOf } from '@core/money';
import type { Id, Money, RelatedTransaction, TransactionRow, TransactionStatus } from '@core/records';

export type Counted = Pick<TransactionRow, 'id' | 'paymentStatus' | 'value'> &
  Partial<Pick<TransactionRow, 'childrenTransactions'>> & {
    /** Of the movement and its relatives, where these are known. */
    settlements?: Settlements;
  };
type Charge = Pick<RelatedTransaction, 'id' | 'date' | 'paymentStatus' | 'value'>;

/** Returns the copies that a movement names. One that was never charged again may lack their list. */
export const copiesIn = ({ childrenTransactions }: Partial<Counted>) => childrenTransactions ?? [];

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

/** Nobody has paid either where a card has failed. */
export const unpaidStatuses: readonly TransactionStatus[] = ['NOTPAID', 'ERRORPAID'];

/** The states in which a movement's money has not come in yet. */
export const openStatuses: readonly TransactionStatus[] = ['PENDING', 'PENDINGCONFIRM', 'CONFIRM', ...unpaidStatuses];

export const isUnpaid = ({ paymentStatus }: Pick<Charge, 'paymentStatus'>) => unpaidStatuses.includes(paymentStatus);

const isVoided = ({ paymentStatus }: Pick<Charge, 'paymentStatus'>) => paymentStatus === 'VOIDED';

/** Whether a movement has brought in its money, or is about to. */
export const isCounted = (movement: Pick<Charge, 'paymentStatus'>) => !isUnpaid(movement) && !isVoided(movement);

const sizeOf = ({ value }: Pick<Charge, 'value'>): Money => Math.abs(value);
const totalOf = (charges: readonly Pick<Charge, 'value'>[]): Money => sumOf(charges.map(sizeOf));

/** Whether a movement is charged more than once: even without one of the charges, the others would bring in all of it. */
export const isChargedTwice = (movement: Pick<Charge, 'value'>, charges: readonly Pick<Charge, 'value'>[]): boolean =>
  totalOf(charges) - sizeOf(movement) >= Math.min(...charges.map(sizeOf));

type Known = ReadonlyMap<Id, Counted>;

/** A movement, and the copies that ask for its money again. */
interface Family {
  movement: Charge;
  copies: Family[];
  /** What they should bring in together. A copy may ask for more than its original, such as for the bank's fee. */
  asked: Money;
  /** The movement with what it counts itself, which is nothing until it owes something. */
  charge: Charge;
}

/**
 * A returned debit is charged again by a copy, which may come back and have copies of its own. A family may also pay it
 * in parts. So that nobody owes the same money twice, what is missing is shared out once.
 */
export function settlementsOf(movements: readonly Counted[]): Settlements {
  const known = new Map(movements.map((movement) => [movement.id, movement]));
  const copied = new Set(movements.flatMap((movement) => copiesIn(movement).map(({ id }) => id)));
  const originals = movements.filter((movement) => !copied.has(movement.id) || isCounted(movement));
  return new Map(originals.flatMap((original) => settle(familyOf(original as Charge, known))));
}

function familyOf(movement: Charge, known: Known, charges = copiesOf(movement, known)): Family {
  // A copy that was collected stays so whatever has been copied of it.
  const copies = charges.map((copy) => familyOf(copy, known, isCounted(copy) ? [] : undefined));
  const fees = sumOf(copies.map((copy) => copy.asked - sizeOf(copy.movement)));
  // Parts may come with the bank's fee, too. Together they then ask for more than the movement.
  const parts = isChargedTwice(movement, charges)
    ? 0
    : Math.min(totalOf(charges), sizeOf(movement) + repeatedIn(charges));
  const asked = Math.max(parts, ...[movement, ...charges].map(sizeOf)) + fees;
  return { movement, copies, asked, charge: isUnpaid(movement) ? { ...movement, value: 0 } : movement };
}

/**
 * A part that came back may be charged again by another copy of the same original, for as much or with a fee. Returns the
 * smallest such fee. Without such a copy, all parts are needed.
 */
const repeatedIn = (charges: readonly Charge[]): Money =>
  Math.min(
    ...charges
      .flatMap((one, index) =>
        isUnpaid(one) ? charges.slice(index + 1).map((later) => sizeOf(later) - sizeOf(one)) : [],
      )
      .filter((fee) => fee >= 0),
  );

/** The copies of a cancelled copy stand in its place. One with the other sign does not ask for the same money. */
function copiesOf(movement: Charge, known: Known): Charge[] {
  const listed: Partial<Counted> = known.get(movement.id) ?? movement;
  return copiesIn(listed)
    .map((copy) => {
      const { paymentStatus, value } = known.get(copy.id) ?? copy;
      return { ...copy, paymentStatus, value };
    })
    .flatMap((copy) => (isVoided(copy) ? copiesOf(copy, known) : [copy]))
    .filter(({ value }) => value * movement.value > 0);
}

const membersOf = (family: Family): Family[] => [...family.copies.flatMap(membersOf), family];

const chargesIn = (family: Family): Charge[] =>
  membersOf(family).flatMap(({ charge }) => (charge.value && !isVoided(charge) ? charge : []));

const missingIn = (family: Family): Money => family.asked - totalOf(chargesIn(family));

function settle(original: Family): [Id, Settlement][] {
  shareOut(missingIn(original), original);
  return membersOf(original)
    .filter((member) => member === original || isUnpaid(member.movement))
    .map((member) => [member.movement.id, settlementIn(original, member)]);
}

/** What is missing is owed by the latest copies that came back, then by their original. Returns what nobody owes yet. */
function shareOut(missing: Money, family: Family): Money {
  const left = family.copies.reduceRight(shareOut, missing);
  if (!isUnpaid(family.charge)) return left;
  const owed = Math.max(Math.min(left, missingIn(family)), 0);
  family.charge.value = owed * Math.sign(family.movement.value);
  return left - owed;
}

function settlementIn(original: Family, member: Family): Settlement {
  const { movement, asked, charge } = member;
  const missing = missingIn(member);
  const own = member.copies.flatMap(chargesIn);
  // What an unpaid movement need not bring in any more was charged by its relatives, the latest of them first.
  const others = isUnpaid(charge) ? chargesIn(original).filter((one) => one !== charge && !own.includes(one)) : [];
  const charges = [...others.filter((_, index) => totalOf(others.slice(index + 1)) < missing), ...own];
  const owed = isVoided(charge) ? Math.max(missing, 0) : sizeOf(charge);
  const rest = owed || Math.min(asked, totalOf(charges.filter(isUnpaid)));
  return { amount: charge.value, charges, rest: rest * Math.sign(movement.value) };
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
    const copies = [movement, ...others].flatMap(copiesIn);
    if (!copies.length) continue;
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
  const idsOf = (one: Counted) => [one, ...copiesIn(one)].map(({ id }) => id);
  for (const movement of movements) {
    const joined = new Set(idsOf(movement).flatMap((id) => families.get(id) ?? []));
    const family = [...joined, movement];
    for (const id of family.flatMap(idsOf)) families.set(id, family);
  }
  return families;
}

const summedStatuses = ['PAID', 'PENDING', 'NOTPAID', 'VOIDED'] as const;
type SummedStatus = (typeof summedStatuses)[number];

/** Whether a movement in this state belongs to a sum. A failed charge is not paid either. */
export const isSummedIn = (sum: string, movement: Pick<Counted, 'paymentStatus'>): boolean =>
  sum === 'NOTPAID' ? isUnpaid(movement) : movement.paymentStatus === sum;

/** Adds up the signed amounts in a state, each as far as no copy of its movement counts in its place. */
export const totalWith = (status: SummedStatus, movements: readonly Counted[]): Money =>
  sumOf(movements.filter((one) => isSummedIn(status, one)).map((one) => settlementOf(one).amount));

/** The totals above a list of movements. Those that wait for the neobank service count in none. */
export const statusTotals = (movements: readonly Counted[]): { status: SummedStatus; amount: Money }[] =>
  summedStatuses.map((status) => ({ status, amount: totalWith(status, movements) }));
