import { inject, Injectable } from '@angular/core';
import { isUnpaid, settled } from '@core/movement-copies';
import type { Id, TransactionRow } from '@core/records';
import { BulkSender } from './bulk/bulk-sender.service';
import { shownRow } from './movement';

/** Returns the originals and copies whose own copies tell what has become of a movement. */
function relativesOf(row: TransactionRow): Id[] {
  const { parentTransaction_id: id, parentTransaction_paymentStatus: paymentStatus, childrenTransactions = [] } = row;
  const copies = childrenTransactions.filter(isUnpaid).map((copy) => copy.id);
  return id && paymentStatus && isUnpaid({ paymentStatus }) ? [id, ...copies] : copies;
}

/** Finds out what has become of movements whose original or copies are not in the same list. */
@Injectable({ providedIn: 'root' })
export class Relatives {
  private readonly sender = inject(BulkSender);

  /** Reads movements as they are now. */
  async read(ids: readonly Id[]): Promise<TransactionRow[]> {
    return this.settle((await this.sender.read(ids)).map(shownRow));
  }

  /** Reads what the rows lack, generation after generation. Most pages lack nothing. */
  async settle(rows: readonly TransactionRow[]): Promise<TransactionRow[]> {
    const relatives: TransactionRow[] = [];
    const asked = new Set(rows.map(({ id }) => id));
    let latest = rows;
    while (latest.length) {
      const missing = new Set(latest.flatMap(relativesOf).filter((id) => !asked.has(id)));
      for (const id of missing) asked.add(id);
      // Without them, the rows still tell what they know themselves.
      latest = await this.sender.read([...missing]).catch(() => []);
      relatives.push(...latest);
    }
    return settled(rows, relatives);
  }
}
