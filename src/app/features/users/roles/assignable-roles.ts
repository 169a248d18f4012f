import type { Id, RoleCode } from '@core/records';

export interface RoleAssignData {
  users: readonly { id: Id }[];
  /** Puts the users on one team as players, without offering other roles. */
  onlyPlayer?: boolean;
  /** The season whose teams are offered first. Without it the dialog opens on the season to show. */
  seasonId?: Id;
}

export interface AssignedRole {
  code: RoleCode;
  /** Who has got it, without those whom a colleague had deleted. */
  users: readonly Id[];
  /** Present if the role was given in exactly one team. */
  team?: { id: Id; title: string; link: string };
}
