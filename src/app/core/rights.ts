import type { RoleCode } from './records';
import type { AuthService } from './services/auth.service';

/** A role, or "all" for everybody, or "ME" for the person whom the page is about. */
export type AllowedRole = RoleCode | 'all' | 'ME';

/** Who works in the offices of a club. */
export const staffRoles: readonly RoleCode[] = ['SDM', 'ADM', 'EDI', 'ACC', 'COA', 'COO'];

/** Who may open the accounting area. Its menu entries, links and actions are hidden from everybody else. */
export const accountingRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM'];

/** For templates: asking about the permissions of a session that has none would end it. */
export const mayPublish = (authService: AuthService): boolean =>
  !!authService.getMe()?.permissions && authService.hasPermission('PUB');
