import type { Id } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

/** Resolves with `true` if something was saved. */
export const openCategoryDialog = dialogOpener<{ id: Id } | undefined, boolean>(
  async () => (await import('./user-category-new.component')).UserCategoryNewComponent,
  { size: 'modal-sm' },
);
