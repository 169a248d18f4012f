import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { batchesOf } from '@communications/batches';
import { copiesIn, isCounted, settled } from '@core/movement-copies';
import type { Counted } from '@core/movement-copies';
import type { Id, TransactionRow } from '@core/records';
import { bookkeepingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';

/** A movement that tells what has become of it. */
export type Settled = TransactionRow & Pick<Counted, 'settlements'>;

/** Returns the original and the copies whose own copies tell what a movement still owes. */
function relativesOf(row: TransactionRow): Id[] {
  const { parentTransaction_id: id } = row;
  const copies = copiesIn(row)
    .filter((copy) => !isCounted(copy))
    .map((copy) => copy.id);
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

/** Finds out what has become of movements whose original or copies are not in the same list. */
@Injectable({ providedIn: 'root' })
export class Relatives {
  private readonly api = inject(ApiClubsService);
  private readonly auth = inject(AuthService);

  /** Lets the rows of a list tell what has become of them. */
  async settle(rows: readonly TransactionRow[]): Promise<Settled[]> {
    // Without their relatives, the rows still tell what they know themselves.
    return settled(rows, await this.of(rows, (ids) => this.read(ids).catch(() => [])));
  }

  /** Reads movements as they are now. Those that no longer exist are missing. */
  async read(ids: readonly Id[]): Promise<TransactionRow[]> {
    const rows: TransactionRow[] = [];
    for (const id of ids.length ? batchesOf(ids) : []) {
      const answer = await firstValueFrom(this.api.getExportData<TransactionRow>('Transactions', { id }));
      // Whatever the server answers, only movements that the user has chosen may be changed.
      const found = new Map(answer.rows?.map((row) => [row.id, row]));
      rows.push(...id.flatMap((wanted) => found.get(wanted) ?? []));
    }
    return rows;
  }

  /** Reads what the rows lack, generation after generation. Most pages lack nothing, and a family may read no others. */
  async of(
    rows: readonly TransactionRow[],
    read: (ids: readonly Id[]) => Promise<TransactionRow[]>,
  ): Promise<Counted[]> {
    const relatives: TransactionRow[] = [];
    const asked = new Set(rows.map(({ id }) => id));
    let latest = this.auth.hasSomeRole(bookkeepingRoles) ? rows : [];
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
