import type { NameParts } from '@core/people';
import type { Day, Id, Me, RoleCode } from '@core/records';
import { acceptedRoles } from '@core/rights';
import type { StatusSource } from '../user-status';

/** What a list knows of a user when it opens their card. The rest, and what is newer, comes from the held record. */
export interface CardUser extends StatusSource, NameParts {
  username: string;
  birthdate?: Day | null;
  userRole?: { role_code: RoleCode; clubId?: Id }[];
  /** The card has been shown before, so the roles may have changed. */
  hasOldRoles?: boolean;
  player?: { teamId: Id }[];
  coach?: { teamId: Id }[];
}

/** Returns each role that the club has given the user once. */
export function rolesInClub({ userRole }: CardUser, clubId: Id): RoleCode[] {
  const held = (userRole ?? []).filter((role) => role.clubId === clubId && acceptedRoles.includes(role.role_code));
  return [...new Set(held.map((role) => role.role_code))];
}

/** Returns whether the viewer has one of these roles in one of these teams. */
export function leadsOneOf(viewer: Me, codes: RoleCode[], teams: readonly { teamId: Id }[] = []): boolean {
  const led = viewer.roles.filter(({ code }) => codes.includes(code)).flatMap(({ teamRole }) => teamRole ?? []);
  return led.some((own) => teams.some(({ teamId }) => teamId === own.teamId));
}
