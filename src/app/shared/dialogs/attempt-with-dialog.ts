import type { Injector } from '@angular/core';
import { isObservable, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import type { Action } from '@core/requests/action';
import { errorKey, isSessionEnded, LostWrite } from '@core/requests/api-error';
import { attempt, showFailure } from '../feedback/attempt';
import { openInfoDialog } from './open-dialogs';

/**
 * Works like `attempt`, but reports a failure in the information dialog. It returns without waiting for the dialog, so
 * the caller can undo its change at once. The page alert tells of an ended session, because it offers sign-in, and of a
 * lost response, because the change may have been stored.
 */
export function attemptWithDialog(injector: Injector, action: ObservableInput<unknown> | Action): Promise<boolean> {
  return attempt(injector, action, undefined, (error) => {
    if (isSessionEnded(error) || error instanceof LostWrite) showFailure(injector, errorKey(error));
    else void openInfoDialog(injector, { type: 'error-saved-information' });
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
