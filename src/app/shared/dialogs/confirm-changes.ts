import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { StillEditing } from '@core/requests/api-error';
import { labelled } from '../text/label.pipe';
import { openConfirmDialog } from './open-dialogs';

/** Something that a wizard or a question has shown, and what is true by now. The label is a catalogue key or a text. */
export interface ChangedMeanwhile {
  readonly label: string;
  readonly before: string;
  readonly now: string;
}

/** Returns "Amount: 50 € → 30 €", or "" if nothing has changed. */
export function changeText(injector: Injector, { label, before, now }: ChangedMeanwhile): string {
  if (before === now) return '';
  const translate = injector.get(TranslateService);
  const texts = [before, now].map((text) => text || translate.instant('module.shared.dialog.both_changed.empty'));
  return labelled(label && translate.instant(label), texts.join(' → '), translate.getCurrentLang());
}

/**
 * Shows what is no longer as the user has seen it, and throws `StillEditing` unless they agree to go on all the same. A
 * wizard keeps what it has read only to show it. At its last step it reads again, calls this, and sends only what was chosen
 * or typed in it, on top of what is stored by then.
 */
export async function confirmChanges(injector: Injector, changes: readonly ChangedMeanwhile[]): Promise<void> {
  const lines = changes.map((change) => changeText(injector, change)).filter(Boolean);
  const question = { type: 'changed-meanwhile', warning: lines.join('\n') } as const;
  if (lines.length && !(await openConfirmDialog(injector, question))) throw new StillEditing();
}
