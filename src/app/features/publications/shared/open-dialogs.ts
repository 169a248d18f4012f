import type { Id, PublicationRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

/** One language version of a publication. */
export type PublicationVersion = Pick<PublicationRecord, 'publicationMasterId' | 'languageId'>;

/** What a new publication starts with. Any record, even an empty one, tags the game whose page is open. */
export interface PublishDialogData {
  /** The version to translate, which the dialog loads itself. */
  original?: PublicationVersion;
  /** The language to translate into. Without it, the dialog proposes the first one that is missing. */
  translateLanguage?: Id;
}

const size = { size: 'modal-lg', fillsPhone: true } as const;

export const openPublishDialog = dialogOpener<PublishDialogData | undefined>(
  async () => (await import('../editor/publish-dialog.component')).PublishDialogComponent,
  size,
);

export const openEditPublicationDialog = dialogOpener<PublicationVersion>(
  async () => (await import('../editor/edit-publication-dialog.component')).EditPublicationDialogComponent,
  size,
);
