import type { RoleCode } from '@core/records';

export interface RoleList {
  /** Without a role, the list holds every user. */
  role?: RoleCode;
  /** Names the rows in the table's total. */
  title: string;
  topTitle?: string;
  /** The list opens filtered to the current season. */
  bySeason?: boolean;
}

/** The server-filtered lists, by the last segment of their URL. */
export const roleLists: Record<string, RoleList> = {
  full: { title: 'users', topTitle: 'global.common.users' },
  players: { role: 'PLA', title: 'players', topTitle: 'global.common.players', bySeason: true },
  coaches: { role: 'COA', title: 'coaches', topTitle: 'global.common.coaches', bySeason: true },
  admins: { role: 'ADM', title: 'administrators' },
  editors: { role: 'EDI', title: 'editors' },
  tutors: { role: 'TUT', title: 'tutors' },
  members: { role: 'MEM', title: 'members' },
  coordinators: { role: 'COO', title: 'coordinators', topTitle: 'global.common.coordinators', bySeason: true },
};

export const advancedList = 'advanced-list';
