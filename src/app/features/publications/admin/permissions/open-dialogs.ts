import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { UserPermissionRow } from './user-permission-row';

/** Without a user, the dialog lets the administrator choose some. */
export const openUserPermissionsDialog = dialogOpener<UserPermissionRow | undefined, { saved: true }>(
  async () => (await import('./user-permissions-dialog.component')).UserPermissionsDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);
