import type { Injector } from '@angular/core';
import { loadDialog } from '@shared/dialogs/open-dialogs';
import type {
  TeamMembersAddDialogData,
  TeamMembersAddDialogResult,
} from './team-members-add-dialog/team-members-add-dialog.component';

/** Lets someone choose a team; nothing when they go back. */
export async function openTeamMembersAddDialog(
  injector: Injector,
  data: TeamMembersAddDialogData,
): Promise<TeamMembersAddDialogResult | undefined> {
  const module = await loadDialog(injector, import('./team-members-add-dialog/team-members-add-dialog.component'));
  return module?.TeamMembersAddDialogComponent.open(injector, data);
}
