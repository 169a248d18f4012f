import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import { batchesOf } from '@communications/batches';
import { copiesIn, isCounted, settled } from '@features/accounting/shared/movement-copies';
import type { Counted } from '@features/accounting/shared/movement-copies';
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

/** Returns what unpaid copies tell of their originals, for those who may not read these. */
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
  private readonly apiAccounting = inject(ApiAccountingService);
  private readonly apiUsers = inject(ApiUsersService);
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

  /** Reads what the rows lack, generation after generation. Most pages lack nothing. */
  async of(
    rows: readonly TransactionRow[],
    read: (ids: readonly Id[]) => Promise<TransactionRow[]>,
  ): Promise<Counted[]> {
    const asked = new Set(rows.map(({ id }) => id));
    const keepsBooks = this.auth.hasSomeRole(bookkeepingRoles);
    const relatives = keepsBooks ? [] : (await this.ofChildren(rows)).filter(({ id }) => !asked.has(id));
    let latest = keepsBooks ? rows : [];
    while (latest.length) {
      const missing = new Set(latest.flatMap(relativesOf).filter((id) => !asked.has(id)));
      for (const id of missing) asked.add(id);
      latest = await read([...missing]);
      relatives.push(...latest);
    }
    const known = new Set([...rows, ...relatives].map(({ id }) => id));
    return [...relatives, ...originalsOf(rows).filter(({ id }) => !known.has(id))];
  }

  /**
   * A parent's own list lacks what the other parent pays, but the list of their child tells of both. Without it, a mother
   * would be asked for what the father has paid.
   */
  private async ofChildren(rows: readonly TransactionRow[]): Promise<TransactionRow[]> {
    const known = new Set(rows.map(({ id }) => id));
    const holders = new Set(
      rows.filter((row) => relativesOf(row).some((id) => !known.has(id))).map(({ user_id: holder }) => holder),
    );
    if (!holders.size) return [];
    const supervised = await firstValueFrom(this.apiUsers.getSupervisedUsers(this.auth.getId())).catch(() => []);
    const children = supervised.filter(({ id }) => holders.has(id));
    const lists = children.map(({ id }) =>
      firstValueFrom(this.apiAccounting.getTransactionsByUser(id)).catch(() => []),
    );
    return (await Promise.all(lists)).flat();
  }
}
