import type { Id, RoleCode } from '@core/records';

export interface RoleAssignData {
  users: readonly { id: Id }[];
  /** Puts the users on one team as players, without offering other roles. */
  onlyPlayer?: boolean;
  /** The season whose teams are offered first. Without it the dialog opens on the season to show. */
  seasonId?: Id;
  /** What follows for those who have joined the team. The dialog waits for it and shows its progress. */
  afterJoining?: (users: readonly Id[], teamId: Id) => Promise<void>;
}

export interface AssignedRole {
  code: RoleCode;
  /** Who has got it, without those whom a colleague had deleted. */
  users: readonly Id[];
  /** Present if the role was given in exactly one team. */
  team?: { id: Id; title: string; link: string };
  /** The title of the teams' season, for a role in a team. */
  season?: string;
}
