import type { Id, UserTableRow } from '@core/records';
import type { AssignedRole } from '../roles/assignable-roles';
import { Lock, statusOf } from '../user-status';

/** The bulk mail leaves out whoever is activated, blocked, unreachable, waiting for a tutor or mailed already. */
export const awaitsKey = (row: UserTableRow): boolean => statusOf(row) === 'SENDKEY';

/** The club blocks only unlocked accounts, and unblocks only those that it has blocked itself. */
export const isLockable = (row: UserTableRow, locked: boolean): boolean =>
  row.lockedStatus === (locked ? Lock.unlocked : Lock.byClub);

export function lockState(locked: boolean): Partial<UserTableRow> {
  const lockedStatus = locked ? Lock.byClub : Lock.unlocked;
  return { lockedStatus, state_lockedStatus: lockedStatus };
}

/** Returns what a new role changes in a row. */
export function withRole(
  row: UserTableRow,
  { code, team, season }: Omit<AssignedRole, 'users'>,
  clubId: Id,
): Partial<UserTableRow> {
  const { userRole = [], teams = [], seasons = [] } = row;
  const hasRole = userRole.some(({ role_code }) => role_code === code);
  const joinsTeam = code === 'PLA' && team && !teams.some(({ title }) => title === team.title);
  return {
    ...(!hasRole && { userRole: [...userRole, { role_code: code, clubId }] }),
    ...(joinsTeam && { teams: [...teams, team] }),
    ...(season && !seasons.includes(season) && { seasons: [season, ...seasons] }),
  };
}
