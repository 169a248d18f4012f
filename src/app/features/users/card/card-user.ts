import type { NameParts } from '@core/people';
import type { Day, Id, Me, RoleCode } from '@core/records';
import type { StatusSource } from '../user-status';

interface ClubPart {
  verified?: boolean;
}

/** What the card reads. Lists know different parts of a user, and the card loads what is missing. */
export interface CardUser extends StatusSource, NameParts {
  username: string;
  /** The name on the card. */
  title?: string;
  birthdate?: Day | null;
  userRole?: { role_code: RoleCode; clubId?: Id }[];
  userClub?: ClubPart | ClubPart[];
  userClubOne_id?: Id;
  userClubOne_verified?: boolean;
  player?: { teamId: Id }[];
  coach?: { teamId: Id }[];
}

/** Returns each role that the user holds in the club once. Being a fan is no role here. */
export function rolesInClub({ userRole = [] }: CardUser, clubId: Id): RoleCode[] {
  const held = userRole.filter((role) => role.clubId === clubId && role.role_code !== 'FAN');
  return [...new Set(held.map((role) => role.role_code))];
}

/** Returns undefined if the record does not say whether the club has verified the user. */
export function verifiedIn(user: CardUser): boolean | undefined {
  const [part] = [user.userClub ?? []].flat();
  if (part) return !!part.verified;
  return user.userClubOne_id === undefined ? undefined : !!user.userClubOne_verified;
}

/** Returns whether the viewer has one of these roles in one of these teams. */
export function leadsOneOf(viewer: Me, codes: RoleCode[], teams: readonly { teamId: Id }[] = []): boolean {
  const led = viewer.roles.filter(({ code }) => codes.includes(code)).flatMap(({ teamRole }) => teamRole ?? []);
  return led.some((own) => teams.some(({ teamId }) => teamId === own.teamId));
}
