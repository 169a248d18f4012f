import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type {
  TeamMembersAddDialogData,
  TeamMembersAddDialogResult,
} from './team-members-add-dialog/team-members-add-dialog.component';

/** Lets the user choose a team. The result's `team` is "-1" if they continue without one. */
export const openTeamMembersAddDialog = dialogOpener<TeamMembersAddDialogData, TeamMembersAddDialogResult>(
  async () =>
    (await import('./team-members-add-dialog/team-members-add-dialog.component')).TeamMembersAddDialogComponent,
  { size: 'modal-sm' },
);
