// The top bar's search imports this file, so everything heavy is loaded on demand.
import { EnvironmentInjector } from '@angular/core';
import type { Injector } from '@angular/core';
import { fullNameOf } from '@core/people';
import type { Id, TeamMemberRecord, UserCategory } from '@core/records';
import { AppService } from '@core/services/app.service';
import { GlobalVars } from '@globals/globals.variable';
import { openRecordTab } from '@layout/table-tabs/record-tab';
import type { TableTab } from '@layout/table-tabs/table-tab';
import { dialogOpener, loadDialog } from '@shared/dialogs/dialog-opener';
import { infoDialog, openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import type { CardUser } from '../card/card-user';
import type { AddUserCategoryData } from '../categories/user-category-add-user-dialog.component';
import { reportOf } from '../import/import-outcome';
import type { ImportOutcome, UserImportData } from '../import/import-outcome';
import type { PickedUser, UserPickData } from '../pick/pick-row';
import type { NotifiedUsersData } from '../recipients/users-table-info-notifications.component';
import type { RoleAssignData } from '../roles/assignable-roles';

export type { CardUser, NotifiedUsersData, PickedUser };

const wide = { size: 'modal-lg', fillsPhone: true } as const;

/** Lets the user pick one of the club's users, except those in `users`. */
export const openUserSelectDialog = dialogOpener<UserPickData | undefined, PickedUser>(
  async () => (await import('../pick/user-select-dialog.component')).UserSelectDialogComponent,
  { ...wide, size: 'modal-xl' },
);

/** Shows the same list. With `selectUser`, it also offers a form that creates a user. Closes once `use` has succeeded. */
export const openUserCreateDialog = dialogOpener<UserPickData | undefined, PickedUser>(
  async () => (await import('../pick/user-create-dialog.component')).UserCreateDialogComponent,
  { ...wide, size: 'modal-xl' },
);

/** Gives one role to several users. */
export const openRoleAssignDialog = dialogOpener<RoleAssignData, true>(
  async () => (await import('../roles/user-list-rol-asign-dialog.component')).UserListRolAsignDialogComponent,
  { size: 'modal-sm' },
);

/** Edits the sports data of a player or a coach in one team. */
export const openPlayerInfoDialog = dialogOpener<{ info: TeamMemberRecord }, { saved: true }>(
  async () => (await import('../sports-data/user-player-info-dialog.component')).UserPlayerInfoDialogComponent,
  wide,
);

/** Adds several users to one category. */
export const openCategoryAssignDialog = dialogOpener<{ users: readonly { id: Id }[] }, true>(
  async () =>
    (await import('../categories/user-list-category-asign-dialog.component')).UserListCategoryAsignDialogComponent,
  { size: 'modal-sm' },
);

/** Adds one user to a category that they do not have yet, and resolves with that category. */
export const openAddUserCategoryDialog = dialogOpener<AddUserCategoryData, UserCategory>(
  async () =>
    (await import('../categories/user-category-add-user-dialog.component')).UserCategoryAddUserDialogComponent,
  { size: 'modal-sm' },
);

/** Lists the users with these ids. */
export const openUsersTableInfo = dialogOpener<{ users: readonly Id[] }>(
  async () => (await import('../recipients/users-table-info.component')).UsersTableInfoComponent,
  wide,
);

/** Lists the recipients of a notification and how it reached each of them. */
export const openNotifiedUsers = dialogOpener<NotifiedUsersData>(
  async () =>
    (await import('../recipients/users-table-info-notifications.component')).UsersTableInfoNotificationsComponent,
  wide,
);

const openImportDialog = dialogOpener<UserImportData, ImportOutcome>(async () => {
  // No alert has room for the report, which lists who was left out and writes them into a sheet.
  await Promise.all([infoDialog(), import('write-excel-file/browser')]);
  return (await import('../import/user-list-import-dialog.component')).UserListImportDialogComponent;
});

/** Imports users from a spreadsheet and shows the report. Returns how many were created, once the report is closed. */
export async function importUsersFromSheet(
  injector: Injector,
  data: UserImportData = { rol: '', teamId: '-1' },
): Promise<number> {
  const outcome = await openImportDialog(injector, data);
  if (!outcome) return 0;
  const report = reportOf(outcome);
  await openInfoDialog(injector, report, { size: 'usersFailed' in report ? 'modal-md' : 'modal-sm' });
  return report.numUsers ?? 0;
}

/** The page where the office edits a person's data. */
export const userFormsPage = (username: string): string => `/admin/users/edit/${username}/personalData`;

/** Opens a user's card in the tab strip that is on screen. */
export async function addUserTab(injector: Injector, user: CardUser, title = fullNameOf(user)): Promise<void> {
  const environment = injector.get(EnvironmentInjector);
  const tab = await userTab(environment, user, title);
  if (tab) environment.get(AppService).broadcast('addNewTab', tab);
}

/** Goes to the user database and opens a user's card there. */
export async function openUserTab(injector: Injector, user: CardUser): Promise<void> {
  const environment = injector.get(EnvironmentInjector);
  const tab = await userTab(environment, user, fullNameOf(user));
  if (tab) await openRecordTab(environment, '/admin/users/database/full', tab);
}

/** Leads to the forms instead, and returns null, if they are all that the viewer may see of this user. */
async function userTab(injector: Injector, user: CardUser, title: string): Promise<TableTab<CardUser> | null> {
  const loading = Promise.all([import('../card/user-list-info.component'), import('../card/card-access.service')]);
  const loaded = await loadDialog(injector, loading);
  if (!loaded) return null;
  const [{ UserListInfoComponent: renderComponent }, { CardAccess }] = loaded;
  if (await injector.get(CardAccess).seesOnlyForms(user)) {
    void injector.get(GlobalVars).navigate(userFormsPage(user.username));
    return null;
  }
  const url = `./user/${user.username}/general`;
  return { title, type: 'user', data: user, url, lastUrl: url, renderComponent, fixed: false };
}
