import type { Id, UserRole } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

export interface RolAsignData {
  /** The slot of the person who gets the role. */
  userPos: number;
  infoRoles?: readonly UserRole[];
  /** The season whose teams are offered. Without it, they are those of all seasons in which people have teams now. */
  season?: Id;
  /** Only changes the member number. */
  edit?: boolean;
}

export interface GivenRole {
  saved: true;
  /** The season of the team, if the role belongs to one. */
  seasonId?: Id;
}

export const openRoleDialog = dialogOpener<RolAsignData, GivenRole>(
  async () => (await import('./rol-asign-dialog.component')).RolAsignDialogComponent,
  { size: 'modal-lg' },
);
