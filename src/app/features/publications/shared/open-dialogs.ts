import type { Id, PublicationRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

/** One language version of a publication. */
export type PublicationVersion = Pick<PublicationRecord, 'publicationMasterId' | 'languageId'>;

/** What the publication editor opens with. Any record, even an empty one, tags the game whose page is open. */
export interface PublishDialogData {
  /** The version to edit or, with `translate`, to translate. The editor loads it itself. */
  publication?: PublicationVersion;
  translate?: boolean;
  /** The language to translate into. Without it, the editor proposes the first one that is missing. */
  translateLanguage?: Id;
}

export const openPublishDialog = dialogOpener<PublishDialogData | undefined>(
  async () => (await import('../editor/publish-dialog.component')).PublishDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);
