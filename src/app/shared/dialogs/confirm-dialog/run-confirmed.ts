import type { Injector } from '@angular/core';
import { defer, tap } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { PartlyDone } from '@core/api-error';
import type { ErrorKeys } from '@core/api-error';
import { AppService } from '@core/services/app.service';
import { SILENT_WRITES } from '@core/time-limit.interceptor';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { openConfirmDialog } from '../open-dialogs';
import type { ConfirmDialogData, WaitingQuestion } from './confirm-questions';

/** The user must see what the action affects, so one of the three is required. */
type Affected = { count: number } | { numUsers: number } | { subject: string };

/** The catalogue keys for the page alert. */
export interface ConfirmedOutcome {
  done?: string;
  failed?: ErrorKeys | string;
  /** Loads the rows again, because only some of them could be changed. */
  reload?: () => void;
}

/**
 * Confirms an action on many rows, runs it while the dialog waits, and shows the outcome in the page alert. Returns
 * whether the action ran and succeeded.
 */
export async function runConfirmed(
  injector: Injector,
  question: ConfirmDialogData & { type: WaitingQuestion } & Affected,
  action: () => ObservableInput<unknown>,
  { done, failed, reload }: ConfirmedOutcome = {},
): Promise<boolean> {
  const appService = injector.get(AppService);
  let isDone: Promise<boolean> | undefined;

  const run = async () => {
    let isOpen = true;
    const close = () => {
      if (isOpen) appService.broadcast('close-modal');
      isOpen = false;
    };
    // While a response is long in coming, the page alert says so, and the user can go on.
    const silence = injector.get(SILENT_WRITES).subscribe(close);
    const noteRest = tap({ error: (error) => error instanceof PartlyDone && reload?.() });
    const hasSucceeded = await attempt(injector, defer(action).pipe(noteRest), failed);
    silence.unsubscribe();
    if (hasSucceeded && done) showSuccess(injector, done);
    close();
    return hasSucceeded;
  };

  const confirmation = appService.subscribe(question.type, () => (isDone ??= run()));
  try {
    await openConfirmDialog(injector, { ...question, wait: true });
  } finally {
    confirmation.unsubscribe();
  }
  return (await isDone) ?? false;
}
