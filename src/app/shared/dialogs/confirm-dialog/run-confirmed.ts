import type { Injector } from '@angular/core';
import { defer } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { attempt } from '@shared/feedback/attempt';
import { openConfirmDialog } from '../open-dialogs';
import type { ConfirmDialogData, WaitingQuestion } from './confirm-questions';

/** What the page tells afterwards: keys of the catalogue. */
export interface ConfirmedOutcome {
  done?: string;
  failed?: string;
}

/**
 * For lists that act on many rows: asks, runs the action while the dialog waits, closes the dialog however the action
 * ends, and tells the outcome on the page. Answers whether the action was run and succeeded.
 */
export async function runConfirmed(
  injector: Injector,
  question: ConfirmDialogData & { type: WaitingQuestion },
  action: () => ObservableInput<unknown>,
  { done, failed }: ConfirmedOutcome = {},
): Promise<boolean> {
  const appService = injector.get(AppService);
  let isDone: Promise<boolean> | undefined;

  const run = async () => {
    const hasSucceeded = await attempt(injector, defer(action), failed);
    if (hasSucceeded && done) {
      Object.assign(injector.get(GlobalVars).alerts, { type: 'success', mensaje: done });
    }
    appService.broadcast('close-modal');
    return hasSucceeded;
  };

  const confirmation = appService.subscribe(question.type, () => (isDone = run()));
  try {
    await openConfirmDialog(injector, { ...question, wait: true });
  } finally {
    confirmation.unsubscribe();
  }
  return (await isDone) ?? false;
}
