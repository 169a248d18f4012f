import type { TeamMemberKind } from '@communications/api-teams.service';
import type { Day, Id, Json } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

export interface TeamMembersAddDialogData {
  /** Sends the choice for a registration request. The dialog stays open, with all that was typed, until it succeeds. */
  assign?: (choice: TeamMembersAddDialogResult) => unknown;
  /** The role in which a member is being added. */
  rol?: TeamMemberKind;
  /** A user's own request for the player role, or an administrator's handling of one. */
  type?: 'request-rol' | 'adminRolRequest';
  param?: {
    /** The role request's own data, or the registration request. */
    data?: object & { id?: Id | Id[]; teamId?: Id; linkId?: Id };
    /** A team is being assigned to a registration request. */
    inscription?: boolean;
    /** The name of the person whose registration request it is. */
    applicant?: string;
    /** `data` is only a table row, so the dialog loads the request by its id. */
    isTable?: boolean;
    /** The season to start with, for a registration request. */
    season?: Id;
    /** The user whose present teams cannot be chosen. */
    userId?: Id | null;
    requestId?: Id;
    applicantId?: Id;
    firstName?: string;
    lastName?: string;
    birthdate?: Day | null;
    role?: string;
  };
}

export interface TeamMembersAddDialogResult {
  /** "-1" if the user continues without a team. */
  team: Id;
  /** The remaining fields are set for a registration request only. */
  isInscription?: true;
  playerForm?: Json;
  number?: number;
}

/** Lets the user choose a season and a team. For "adminRolRequest" the dialog answers the request itself. */
export const openTeamMembersAddDialog = dialogOpener<TeamMembersAddDialogData, TeamMembersAddDialogResult>(
  async () =>
    (await import('../team-members-add-dialog/team-members-add-dialog.component')).TeamMembersAddDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);
