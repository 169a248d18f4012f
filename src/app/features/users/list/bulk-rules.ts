import type { Id, UserTableRow } from '@core/records';
import { isVerified } from '../cells/custom-render-user-list-verified.component';
import { Lock, statusOf, userStatuses } from '../user-status';

/** The bulk mail leaves out whoever is activated, blocked, unreachable, waiting for a tutor or mailed already. */
export function keyRefusal(row: UserTableRow): string | null {
  const status = statusOf(row);
  if (status === 'SENDKEY') return null;
  return status ? userStatuses[status].text : 'module.user.left_without_key';
}

/** The club blocks only unlocked accounts, and unblocks only those that it has blocked itself. Nobody blocks themselves. */
export const blockingRules = (myId: Id) => ({
  block: ({ id, lockedStatus }: UserTableRow) =>
    lockedStatus === Lock.unlocked && id !== myId ? null : 'module.user.left_unlocked',
  unblock: ({ lockedStatus }: UserTableRow) => (lockedStatus === Lock.byClub ? null : 'module.user.left_locked'),
});

/** Only administrators remove verified users, and nobody removes themselves. */
export const removalRule = (isAdministrator: boolean, myId: Id) => (row: UserTableRow) =>
  (isAdministrator || !isVerified(row)) && row.id !== myId ? null : 'module.user.left_undeleted';
