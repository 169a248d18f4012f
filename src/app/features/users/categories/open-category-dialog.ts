import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { EditedCategory, SavedCategory } from './user-category-new.component';

export const openCategoryDialog = dialogOpener<EditedCategory | undefined, SavedCategory>(
  async () => (await import('./user-category-new.component')).UserCategoryNewComponent,
  { size: 'modal-sm' },
);
