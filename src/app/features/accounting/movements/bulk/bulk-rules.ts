import { methodOf } from '@core/payment-methods';
import { payerIdOf } from '@core/pending-charges';
import type {
  Id,
  SavingRecord,
  TransactionChanges,
  TransactionRecord,
  TransactionRow,
  TransactionStatus,
} from '@core/records';
import { conceptLock, moneyLock, statusLock, takesMethod } from '../locks';
import type { Lock } from '../locks';

/** The fields that can be set for many movements at once. */
export type BulkField =
  | 'concept'
  | 'value'
  | 'savingId'
  | 'teamId'
  | 'categoryId'
  | 'userId'
  | 'payUserId'
  | 'description'
  | 'paymentStatus'
  | 'paymentMethod'
  | 'date'
  | 'paymentDate';

/** Guards one field of many movements, whatever it is to become. */
export function fieldLock(row: TransactionRow, field: BulkField): Lock | null {
  switch (field) {
    case 'teamId':
    case 'categoryId':
    case 'description':
      return null;
    case 'concept':
      return conceptLock(row);
    case 'paymentStatus':
      // What a card has not paid may have been settled in another way.
      return methodOf(row.paymentMethod).isCard && !['PAID', 'VOIDED'].includes(row.paymentStatus)
        ? null
        : statusLock(row);
    case 'payUserId':
      return moneyLock(row) ?? (row.value > 0 ? null : 'expense');
    case 'paymentDate':
      return moneyLock(row) ?? (row.paymentStatus === 'PAID' ? null : 'unpaid');
    default:
      return moneyLock(row);
  }
}

/** Guards it against a certain value, too. `savings` is only needed for accounts and methods. */
export const bulkEditLock = (
  row: TransactionRow,
  field: BulkField,
  changes: TransactionChanges,
  savings: readonly SavingRecord[] = [],
): Lock | null => fieldLock(row, field) ?? methodLock(row, field, { ...row, ...changes }, savings);

/** Returns what keeps the changed movement from being paid as it says. */
function methodLock(row: TransactionRow, field: BulkField, next: TransactionRow, savings: readonly SavingRecord[]) {
  const { isCollected, suitsExpenses } = methodOf(next.paymentMethod);
  const isNewMethod = field === 'paymentMethod';
  if (!suitsExpenses && next.value < 0 && (isNewMethod || row.value > 0)) return 'expense';
  const isNewlyCollected = isNewMethod && isCollected;
  const saving = savings.find(({ id }) => id === next.savingId);
  if ((isNewlyCollected || field === 'savingId') && (!saving || !takesMethod(saving, next.paymentMethod)))
    return 'account';
  return isNewlyCollected && !payerIdOf(row) ? 'payer' : null;
}

// The server may need the fields that these two repeat, so they must come from a freshly read movement.

export function statusBody({ savingId, seasonId, value }: TransactionRecord, paymentStatus: TransactionStatus) {
  return { paymentStatus, savingId, seasonId, value } satisfies TransactionChanges;
}

export function editBody(stored: TransactionRecord, changes: TransactionChanges) {
  const { date, savingId, paymentStatus, value } = stored;
  // An expense has no payer.
  const dropsPayer = value > 0 && (changes.value ?? value) < 0;
  return {
    date,
    savingId,
    paymentStatus,
    ...changes,
    ...(dropsPayer && { payUserId: null }),
  } satisfies TransactionChanges;
}

/**
 * Returns the team that a movement has after a change of its season and section. `chosen` is empty until somebody chooses
 * a team or none: then a movement keeps its own, unless that belongs to another season or section.
 */
export function teamAfter(row: TransactionRow, season: Id, section: string, chosen: Id | null): Id | null {
  if (chosen !== '') return chosen;
  return row.seasonId === season && row.sportSection_name === section ? (row.teamId ?? null) : null;
}
