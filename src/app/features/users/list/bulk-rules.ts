import type { UserTableRow } from '@core/records';
import { Lock, statusOf } from '../user-status';

/** The bulk mail leaves out whoever is activated, blocked, unreachable, waiting for a tutor or mailed already. */
export const awaitsKey = (row: UserTableRow): boolean => statusOf(row) === 'SENDKEY';

/** The club blocks only unlocked accounts, and unblocks only those that it has blocked itself. */
export const isLockable = (row: UserTableRow, locked: boolean): boolean =>
  row.lockedStatus === (locked ? Lock.unlocked : Lock.byClub);
