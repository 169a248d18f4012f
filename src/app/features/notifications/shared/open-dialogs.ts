import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { Id } from '@core/records';

export interface NotificationTableDialogData {
  /** A data table whose rows are users. Everybody who passes its filters is notified, on whichever page. */
  table: {
    readonly tableDataSource: { returnQuery(): Promise<unknown>; readonly exportData: readonly { id: Id }[] };
    readonly selectedCount: number;
    settings(): { title?: string };
  };
}

export const openNotificationTableDialog = dialogOpener<NotificationTableDialogData, { sended: true }>(
  async () => (await import('../compose/notification-table-dialog.component')).NotificationTableDialogComponent,
  { fillsPhone: true },
);
