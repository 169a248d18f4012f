import type { Id, RoleCode } from './records';
import type { AuthService } from './services/auth.service';

/** A role, or "all" for everybody, or "ME" for the person whom the page is about. */
export type AllowedRole = RoleCode | 'all' | 'ME';

/** The roles that may enter a club's admin area. */
export const staffRoles: readonly RoleCode[] = ['SDM', 'ADM', 'EDI', 'ACC', 'COA', 'COO'];

/** Who may open the teams of the admin area. */
export const teamOfficeRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM', 'ACC', 'COO', 'COA'];

/** Administrators and accountants work on every team of the club, coaches and coordinators on their own. */
export const worksOnTeam = (authService: AuthService, teamId: Id): boolean =>
  authService.isClubAdministrator() || authService.isAccounting() || authService.isCoachOf(teamId);

/** Who may open the lists of the club's people. Editors write for the club, and need nobody's data. */
export const peopleOfficeRoles = teamOfficeRoles;

/** Who may open the accounting area. Its menu entries, links and actions are hidden from everybody else. */
export const accountingRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM'];

/** Who may validate and reject registration requests, and assign their teams. */
export const requestDeskRoles: readonly RoleCode[] = ['ADM', 'ACC'];

/**
 * Safe to call from templates: it checks for permissions first, because `hasPermission` ends a session that has none.
 */
export const mayPublish = (authService: AuthService): boolean =>
  !!authService.getMe()?.permissions && authService.hasPermission('PUB');
