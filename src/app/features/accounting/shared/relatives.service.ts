import { inject, Injectable } from '@angular/core';
import { isCounted, settled, settlementOf } from '@core/movement-copies';
import type { Counted } from '@core/movement-copies';
import type { Id, TransactionRow } from '@core/records';
import { accountingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { BulkSender } from '../movements/bulk/bulk-sender.service';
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
   * Reads movements that are to be paid or charged, so that they tell who else charges their money. A pending one already
   * counts as if it had been paid, so it is settled like a returned one.
   */
  async readToCharge(ids: readonly Id[]): Promise<Settled[]> {
    return this.settleToCharge((await this.sender.read(ids)).map(shownRow));
  }

  /** How many of the movements are charged by others, so that too much would count if they were paid as well. */
  async countChargedElsewhere(rows: readonly TransactionRow[]): Promise<number> {
    const open = rows.filter(({ paymentStatus }) => paymentStatus !== 'PAID');
    return (await this.settleToCharge(open)).filter((row) => settlementOf(row).charges.length > 0).length;
  }

  private async settleToCharge(rows: readonly TransactionRow[]): Promise<Settled[]> {
    const unpaid = await this.settle(rows.map((row) => (isCounted(row) ? { ...row, paymentStatus: 'NOTPAID' } : row)));
    return rows.map((row, place) => ({ ...row, settlements: unpaid[place].settlements }));
  }

  /** Reads what the rows lack, generation after generation. Most pages lack nothing, and a family may read no others. */
  async settle(rows: readonly TransactionRow[]): Promise<Settled[]> {
    const relatives: TransactionRow[] = [];
    const asked = new Set(rows.map(({ id }) => id));
    let latest = this.auth.hasSomeRole(accountingRoles) ? rows : [];
    while (latest.length) {
      const missing = new Set(latest.flatMap(relativesOf).filter((id) => !asked.has(id)));
      for (const id of missing) asked.add(id);
      // Without them, the rows still tell what they know themselves.
      latest = await this.sender.read([...missing]).catch(() => []);
      relatives.push(...latest);
    }
    const known = new Set([...rows, ...relatives].map(({ id }) => id));
    return settled(rows, [...relatives, ...originalsOf(rows).filter(({ id }) => !known.has(id))]);
  }
}
