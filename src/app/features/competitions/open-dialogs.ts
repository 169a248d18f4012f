/*
 * Each dialog of the competitions feature gets an opener built with `dialogOpener`, whose type
 * arguments state the data a caller passes in and the result it gets back. The component sits
 * behind a dynamic `import()`, so its code is fetched on demand instead of with the pages that use
 * the openers. Callers hand over their injector and the data, then await the result. Deletion has
 * a wrapper function around its opener, because that dialog needs a translated confirmation word
 * besides the caller's data.
 */
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type {
  ClubRecord,
  CompetitionGroupRecord,
  CompetitionPhaseRecord,
  CompetitionRecord,
  Id,
  OrganizationRecord,
  TeamRecord,
} from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { DeleteDialogData, Removal } from './delete/delete-dialog.component';

export const openAddOrganizationDialog = dialogOpener<undefined, OrganizationRecord>(
  async () => (await import('./organizer/add-organization-dialog.component')).AddOrganizationDialogComponent,
  { fillsPhone: true },
);

/**
 * Takes only the id, since the dialog loads the stored organizer itself. It closes with the saved
 * record, so a caller can take any result as a sign that something was saved.
 */
export const openEditOrganizationDialog = dialogOpener<{ id: Id }, OrganizationRecord>(
  async () => (await import('./organizer/edit-organization-dialog.component')).EditOrganizationDialogComponent,
  { fillsPhone: true },
);

export interface RuleDialogData {
  organizationId: Id;
  /** Without an id the dialog creates a rule. */
  id?: Id;
}
export const openRuleDialog = dialogOpener<RuleDialogData, true>(
  async () => (await import('./organizer/add-rule-dialog.component')).AddRuleDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);

/** Without an organizer the user picks one of the club's. */
export type AddCompetitionData = { organizationId?: Id } | undefined;
/**
 * Closes with the new record, whose `seasonId` lets the organizer's page switch to the season the
 * competition was added to.
 */
export const openAddCompetitionDialog = dialogOpener<AddCompetitionData, CompetitionRecord>(
  async () => (await import('./competition/add-competition-dialog.component')).AddCompetitionDialogComponent,
  { fillsPhone: true },
);

export const openEditCompetitionDialog = dialogOpener<{ id: Id }>(
  async () => (await import('./competition/edit-competition-dialog.component')).EditCompetitionDialogComponent,
  { fillsPhone: true },
);

export interface AddGroupData {
  competitionId: Id;
  phases: readonly CompetitionPhaseRecord[];
}
export const openAddGroupDialog = dialogOpener<AddGroupData>(
  async () => (await import('./phases/add-competition-group-dialog.component')).AddCompetitionGroupDialogComponent,
  { size: 'modal-sm', fillsPhone: true },
);

export interface EditPhaseData {
  competitionId: Id;
  id: Id;
}
export const openEditPhaseDialog = dialogOpener<EditPhaseData>(
  async () => (await import('./phases/edit-competition-phase-dialog.component')).EditCompetitionPhaseDialogComponent,
  { size: 'modal-sm' },
);

/**
 * Carries the whole phase and group, where the other edit dialogs here get by with ids.
 */
export interface GroupData {
  phase: CompetitionPhaseRecord;
  group: CompetitionGroupRecord;
}
export const openEditGroupDialog = dialogOpener<GroupData>(
  async () => (await import('./phases/edit-competition-group-dialog.component')).EditCompetitionGroupDialogComponent,
  { size: 'modal-sm' },
);

export const openGroupTeamsDialog = dialogOpener<GroupData>(
  async () => (await import('./teams/manage-competition-group-dialog.component')).ManageCompetitionGroupDialogComponent,
  { fillsPhone: true },
);

export const openAssociateClubDialog = dialogOpener<undefined, ClubRecord>(
  async () =>
    (await import('./teams/associate-club-competition-dialog.component')).AssociateClubCompetitionDialogComponent,
  { size: 'modal-sm', fillsPhone: true },
);

export interface AssociateTeamData {
  club: ClubRecord;
  seasonId: Id;
  organizator: OrganizationRecord;
  /** Enters the team into the competition. The dialog closes once that has succeeded. */
  enter: (team: TeamRecord) => Observable<unknown>;
}
/** `cancel` asks for the club step again. */
export type AssociateTeamResult = TeamRecord | { cancel: true };
/**
 * The caller has to look for the `cancel` key to tell the two results apart, since a chosen team
 * arrives as a plain record.
 */
export const openAssociateTeamDialog = dialogOpener<AssociateTeamData, AssociateTeamResult>(
  async () =>
    (await import('./teams/associate-team-competition-dialog.component')).AssociateTeamCompetitionDialogComponent,
  { size: 'modal-sm', fillsPhone: true },
);

export interface EditTeamData {
  competitionId: Id;
  teamId: Id;
}
export const openEditTeamDialog = dialogOpener<EditTeamData>(
  async () => (await import('./teams/competition-edit-team.component')).CompetitionEditTeamComponent,
  { size: 'modal-sm' },
);

/**
 * Kept private to this file, so that callers go through `openDeleteDialog`, which fills in
 * `validationValue`.
 */
const openDelete = dialogOpener<DeleteDialogData, true>(
  async () => (await import('./delete/delete-dialog.component')).DeleteDialogComponent,
  { size: 'modal-sm' },
);

/** Asks for the confirmation word, deletes the record named `subject`, and returns whether it is gone. */
export async function openDeleteDialog(injector: Injector, subject: string, removal: Removal): Promise<boolean> {
  // `instant` reads the current language synchronously, so the word to type matches the language
  // of the page. For an unknown key it gives back the key itself.
  const validationValue = String(injector.get(TranslateService).instant('global.common.remove'));
  // `subject` and `validationValue` come after the spread, so they win over fields of the same
  // name in `removal`. The comparison with `true` turns a dialog dismissed without a result into
  // `false`.
  return (await openDelete(injector, { ...removal, subject, validationValue })) === true;
}
