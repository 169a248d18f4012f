import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { labelled } from '../text/label.pipe';
import { openConfirmDialog } from './open-dialogs';

/** Something that a wizard or a question has shown, and what is true by now. The label is a catalogue key or a text. */
export interface ChangedMeanwhile {
  readonly label: string;
  readonly before: string;
  readonly now: string;
}

/** Shows what is no longer as the user has seen it, and returns whether to go on. Without a change, it asks nothing. */
export async function confirmChanges(injector: Injector, changes: readonly ChangedMeanwhile[]): Promise<boolean> {
  const translate = injector.get(TranslateService);
  const lines = changes
    .filter(({ before, now }) => before !== now)
    .map(({ label, before, now }) =>
      labelled(label && translate.instant(label), `${before} → ${now}`, translate.getCurrentLang()),
    );
  return !lines.length || openConfirmDialog(injector, { type: 'changed-meanwhile', warning: lines.join('\n') });
}
