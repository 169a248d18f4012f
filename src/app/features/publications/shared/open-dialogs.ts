import type { Injector } from '@angular/core';
import type { Id, PublicationRecord } from '@core/records';
import { loadDialog } from '@shared/dialogs/open-dialogs';

/** What the editor of publications begins with. Any record, also an empty one, tags the game last looked at. */
export interface PublishDialogData {
  /** The publication to edit. */
  publication?: PublicationRecord;
  /** The publication to translate, by its master, and the languages in which it exists. */
  masterId?: Id;
  translate?: boolean;
  languagesUsed?: Id[];
  /** The language to translate into. */
  translateLanguage?: Id;
}

/** Opens the editor of publications. Answers with the publication as saved, when one was edited. */
export async function openPublishDialog(
  injector: Injector,
  data?: PublishDialogData,
): Promise<PublicationRecord | undefined> {
  const module = await loadDialog(injector, import('../editor/publish-dialog.component'));
  return module?.PublishDialogComponent.open(injector, data);
}
