import type { Injector } from '@angular/core';
import { isObservable, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import type { Action } from '@core/requests/action';
import { errorKey } from '@core/requests/api-error';
import { attempt, showFailure } from '../feedback/attempt';
import { openInfoDialog } from './info-dialog/open-info-dialog';

const failed = 'module.shared.dialog.info.error-saved-information';

/**
 * Works like `attempt`, but reports a failure in the information dialog. It returns without waiting for the dialog, so
 * the caller can undo its change at once. The dialog advises another try, so the page alert tells of whatever needs
 * something else, such as an ended session or a record that somebody has deleted.
 */
export function attemptWithDialog(injector: Injector, action: ObservableInput<unknown> | Action): Promise<boolean> {
  return attempt(injector, action, undefined, (error) => {
    const reason = errorKey(error, failed);
    if (reason === failed) void openInfoDialog(injector, { type: 'error-saved-information' });
    else showFailure(injector, reason);
  });
}

/**
 * Waits for a save and then shows the notice that it succeeded. Let `submission` run both, because its form is still on
 * screen until the notice opens, and a second click there would send it again. `details` follow the notice's message.
 */
export async function saveWithNotice(injector: Injector, saving: unknown, details?: string): Promise<void> {
  await (isObservable(saving) ? lastValueFrom(saving, { defaultValue: null }) : saving);
  await openInfoDialog(injector, { type: 'sucess-saved-information', details });
}
