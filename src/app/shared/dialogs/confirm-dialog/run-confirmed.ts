import type { Injector } from '@angular/core';
import type { ObservableInput } from 'rxjs';
import { Action } from '@core/requests/action';
import type { ErrorKeys } from '@core/requests/api-error';
import { AppService } from '@core/services/app.service';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { doneText, withLeftOut } from '@shared/feedback/done-rows';
import type { Done } from '@shared/feedback/done-rows';
import type { LeftOut } from '@shared/zaldek-table/selection-actions';
import { confirmUntilKnown } from '../confirm-until-known';
import { openConfirmDialog } from '../open-dialogs';
import type { ConfirmDialogData, WaitingQuestion } from './confirm-questions';

/** The user must see what the action affects, so one of the three is required. */
type Affected = { count: number } | { numUsers: number } | { subject: string };
type Question = ConfirmDialogData & { type: WaitingQuestion } & Affected;

/** What the page alert says afterwards. Without `done`, it tells only of a failure. */
export interface ConfirmedOutcome {
  done?: Done;
  /** How many rows were changed, where that may differ from the question's count. Null if the opener says so itself. */
  changed?: () => number | null;
  /** The selected rows that the question does not count. It names them, and so does the outcome. */
  leftOut?: LeftOut;
  failed?: ErrorKeys | string;
}

/**
 * Confirms an action on many rows, runs it while the dialog waits, and shows in the page alert how many were changed, or
 * the failure. Returns whether the action ran and succeeded. A question that says what goes along is given as a function
 * that reads it, and asked again if it says something else once the user has agreed.
 */
export async function runConfirmed(
  injector: Injector,
  asks: Question | (() => Promise<Question | null>),
  action: () => ObservableInput<unknown>,
  { done, changed, leftOut, failed }: ConfirmedOutcome = {},
): Promise<boolean> {
  const isRead = typeof asks === 'function';
  const withOthers = (one: Question): Question => ({ leftOut, ...one });
  const question = isRead ? await confirmUntilKnown(injector, asks, withOthers) : withOthers(asks);
  if (!question) return false;
  const appService = injector.get(AppService);
  const asked = question.count ?? question.numUsers;
  let isDone: Promise<boolean> | undefined;

  const report = () => {
    const count = changed ? changed() : asked;
    if (!done || typeof count !== 'number') return;
    const message = doneText(injector, done, count);
    const show = count ? showSuccess : showFailure;
    show(injector, leftOut ? withLeftOut(injector, message, leftOut) : message);
  };

  // The platform refuses several rows at once if somebody has deleted one of them.
  const ownKeys = typeof failed === 'string' ? { default: failed } : failed;
  const errorKeys = Number(asked) > 1 ? { 404: 'global.state.list_changed', ...ownKeys } : ownKeys;

  const run = async () => {
    let isOpen = true;
    const close = () => {
      if (isOpen) appService.broadcast('close-modal');
      isOpen = false;
    };
    // While a response is long in coming, the page alert says so, and the user can go on.
    const running = new Action(injector, errorKeys).start(action);
    running.slowed.subscribe(close);
    const hasSucceeded = await attempt(injector, running);
    if (hasSucceeded) report();
    close();
    return hasSucceeded;
  };

  if (isRead) return run();
  const confirmation = appService.subscribe(question.type, () => (isDone ??= run()));
  try {
    await openConfirmDialog(injector, { ...question, wait: true });
  } finally {
    confirmation.unsubscribe();
  }
  return (await isDone) ?? false;
}
