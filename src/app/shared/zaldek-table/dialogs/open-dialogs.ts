/*
 * Declares how the table's two dialogs are opened. Their components are imported dynamically and
 * the other table imports are types only, so this module pulls in no dialog code by itself.
 */
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { ColumnChoice } from '../columns';
import type { TableConfigData } from './table-config.component';

export const openTableConfigDialog = dialogOpener<TableConfigData, ColumnChoice[]>(
  async () => (await import('./table-config.component')).ZaldekTableConfigComponent,
  { size: 'modal-sm' },
);

/** The data is a `TableExportData` of any row type. */
export const openTableExportDialog = dialogOpener<object>(
  async () => (await import('./table-export-dialog.component')).ZaldekTableExportDialogComponent,
  { size: 'modal-sm' },
);
