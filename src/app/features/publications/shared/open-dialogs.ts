import type { Id, PublicationRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

/** The initial data of the publication editor. Any record, even an empty one, tags the game whose page is open. */
export interface PublishDialogData {
  /** The publication to edit. */
  publication?: PublicationRecord;
  /** The master id of the publication to translate, one of its versions, and the languages it already has. */
  masterId?: Id;
  translate?: boolean;
  original?: PublicationRecord;
  languagesUsed?: Id[];
  /** The language to translate into. */
  translateLanguage?: Id;
}

/** Opens the publication editor. After an edit it resolves with the saved publication. */
export const openPublishDialog = dialogOpener<PublishDialogData | undefined, PublicationRecord>(
  async () => (await import('../editor/publish-dialog.component')).PublishDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);
