import { inject, Injectable } from '@angular/core';
import { countedTwice, isCounted, settled } from '@core/movement-copies';
import type { Counted } from '@core/movement-copies';
import type { Id, Money, TransactionRow } from '@core/records';
import { accountingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { beforeSave } from '@core/requests/before-save';
import { BulkSender } from '../movements/bulk/bulk-sender.service';
import type { Lock } from '../movements/locks';
import { shownRow } from '../movements/movement';

/** A movement that tells what has become of it. */
export type Settled = TransactionRow & Pick<Counted, 'settlements'>;

/** Returns the original and the copies whose own copies tell what a movement still owes. */
function relativesOf(row: TransactionRow): Id[] {
  const { parentTransaction_id: id, childrenTransactions = [] } = row;
  const copies = childrenTransactions.filter((copy) => !isCounted(copy)).map((copy) => copy.id);
  return id && !isCounted(row) ? [id, ...copies] : copies;
}

/** Returns what unpaid copies tell of their originals. A parent may not read those that the other parent pays. */
function originalsOf(rows: readonly TransactionRow[]): Counted[] {
  const ids = new Set(rows.filter((row) => !isCounted(row)).flatMap((row) => row.parentTransaction_id ?? []));
  return [...ids].map((id) => {
    const copies = rows.filter((row) => row.parentTransaction_id === id).reverse();
    const { parentTransaction_value: value, parentTransaction_paymentStatus: paymentStatus } = copies[0];
    return { id, value: value ?? 0, paymentStatus: paymentStatus ?? 'NOTPAID', childrenTransactions: copies };
  });
}

/**
 * Whether a movement stands between copies and an original that still asks for its money. Once it is removed, the copies
 * no longer count there.
 */
export function linksCopies(row: Partial<TransactionRow>, removed: ReadonlySet<unknown> = new Set()): boolean {
  const { parentTransaction_id: id, parentTransaction_paymentStatus: paymentStatus, childrenTransactions = [] } = row;
  const isOwed = id && paymentStatus && !isCounted({ paymentStatus }) && !removed.has(id);
  return !!isOwed && childrenTransactions.some((copy) => copy.paymentStatus !== 'VOIDED' && !removed.has(copy.id));
}

const asUnpaid = (row: TransactionRow): TransactionRow =>
  row.paymentStatus === 'PAID' ? row : { ...row, paymentStatus: 'NOTPAID' };

/** Finds out what has become of movements whose original or copies are not in the same list. */
@Injectable({ providedIn: 'root' })
export class Relatives {
  private readonly auth = inject(AuthService);
  private readonly sender = inject(BulkSender);

  /** Reads movements as they are now. */
  async read(ids: readonly Id[]): Promise<Settled[]> {
    return this.settle((await this.sender.read(ids)).map(shownRow));
  }

  /**
   * Reads a movement that is to be paid or charged again, so that it tells who else charges its money. A form may have
   * another amount for it.
   */
  async readToCharge(id: Id, value?: Money): Promise<Settled | undefined> {
    const rows = (await beforeSave(this.sender.read([id]))).map(shownRow);
    // Less than the whole still leaves the rest to be paid.
    const asked = rows.map((row) => ({
      ...row,
      value: Math.abs(value ?? 0) > Math.abs(row.value) ? value! : row.value,
    }));
    // What is pending already counts as if it had been paid, so it is settled like what is unpaid.
    const [unpaid] = settled(asked.map(asUnpaid), await this.relativesToCharge(asked));
    return unpaid && { ...unpaid, paymentStatus: rows[0].paymentStatus, value: value ?? unpaid.value };
  }

  /**
   * Finds the movements that are charged by others, so that too much would count if all of them were paid. Returns these
   * others for each.
   */
  async chargedElsewhere(rows: readonly TransactionRow[]): Promise<ReadonlyMap<Id, string[]>> {
    const found = countedTwice(rows, await this.relativesToCharge(rows));
    return new Map([...found].map(([id, family]) => [id, family.map((one) => `${one.id}: ${one.value}`)]));
  }

  /** Guards movements that are to be paid now and that others have begun to charge since the user was told of `known`. */
  async paymentLock(
    rows: readonly TransactionRow[],
    known: ReadonlyMap<Id, string[]>,
  ): Promise<(row: TransactionRow) => Lock | null> {
    const charged = await this.chargedElsewhere(rows);
    return ({ id }) => (charged.get(id)?.some((one) => !known.get(id)?.includes(one)) ? 'changed' : null);
  }

  private relativesToCharge(rows: readonly TransactionRow[]): Promise<Counted[]> {
    return this.readRelatives(rows.map(asUnpaid), (ids) => beforeSave(this.sender.read(ids)));
  }

  /** Lets the rows of a list tell what has become of them. */
  async settle(rows: readonly TransactionRow[]): Promise<Settled[]> {
    // Without their relatives, the rows still tell what they know themselves.
    return settled(rows, await this.readRelatives(rows, (ids) => this.sender.read(ids).catch(() => [])));
  }

  /** Reads what the rows lack, generation after generation. Most pages lack nothing, and a family may read no others. */
  private async readRelatives(
    rows: readonly TransactionRow[],
    read: (ids: readonly Id[]) => Promise<TransactionRow[]>,
  ): Promise<Counted[]> {
    const relatives: TransactionRow[] = [];
    const asked = new Set(rows.map(({ id }) => id));
    let latest = this.auth.hasSomeRole(accountingRoles) ? rows : [];
    while (latest.length) {
      const missing = new Set(latest.flatMap(relativesOf).filter((id) => !asked.has(id)));
      for (const id of missing) asked.add(id);
      latest = await read([...missing]);
      relatives.push(...latest);
    }
    const known = new Set([...rows, ...relatives].map(({ id }) => id));
    return [...relatives, ...originalsOf(rows).filter(({ id }) => !known.has(id))];
  }
}
