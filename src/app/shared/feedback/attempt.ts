import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey, isUnanswered, StillEditing, unansweredMessage } from '@core/requests/api-error';
import type { ErrorKeys, Message } from '@core/requests/api-error';
import { PageAlerts } from '@core/page-alerts';
import type { Notice } from '@core/page-alerts';
import { watchSlowWrites } from '@core/requests/slow-writes';
import { RUNNING_WRITES } from '@core/requests/time-limit.interceptor';

/** When users have signed out in this tab, and whether the response that has just come belongs to one of them. */
const SIGN_OUTS = new InjectionToken('SIGN_OUTS', { factory: () => ({ count: 0, isOfFormerUser: false }) });

export type Outcome = { type: 'success' | 'warning' | 'danger'; mensaje: Message };

/** Shows in the page alert how an action has ended. A success waits behind what is more urgent. */
export function showOutcome(injector: Injector, outcome: Outcome): void {
  if (!isOfFormerUser(injector)) injector.get(PageAlerts).add(outcome);
}

/** Shows a message in the page alert, which hides itself after a few seconds. */
export function showSuccess(
  injector: Injector,
  mensaje: Message = 'module.shared.dialog.info.sucess-saved-information',
): void {
  showOutcome(injector, { type: 'success', mensaje });
}

/** Shows a message in the page alert, which stays until it is closed. */
export function showFailure(injector: Injector, mensaje: Message = 'global.state.action_failed'): void {
  showOutcome(injector, { type: 'danger', mensaje });
}

/**
 * Call it when the user signs out. It empties the page alert, and whoever uses the tab next does not read there how the
 * actions end that are still under way.
 */
export function silenceActions(injector: Injector): void {
  const signOuts = injector.get(SIGN_OUTS);
  signOuts.count++;
  injector.get(PageAlerts).mensaje = '';
  const complete = () => {
    signOuts.isOfFormerUser = true;
    // What the response leads to at once is done by then.
    setTimeout(() => (signOuts.isOfFormerUser = false));
  };
  for (const write of injector.get(RUNNING_WRITES)) write.subscribe({ complete });
}

/** Returns a function that tells whether the user has signed out since. */
export function watchSignOut(injector: Injector): () => boolean {
  const signOuts = injector.get(SIGN_OUTS);
  const { count } = signOuts;
  return () => signOuts.count !== count;
}

/** Whether a response that has just come belongs to a user who has signed out, so that nothing may tell of it. */
export const isOfFormerUser = (injector: Injector): boolean => injector.get(SIGN_OUTS).isOfFormerUser;

/**
 * Runs an action outside a form and returns whether it succeeded. The page alert says when the response is long in
 * coming, and shows a failure unless `explain` does so elsewhere. For a user who has signed out meanwhile, it says nothing
 * and returns false.
 */
export async function attempt(
  injector: Injector,
  action: ObservableInput<unknown>,
  errorKeys?: ErrorKeys | string,
  explain = (error: unknown): void => showFailure(injector, errorKey(error, errorKeys)),
): Promise<boolean> {
  const alerts = injector.get(PageAlerts);
  alerts.beginAction();
  const hasSignedOut = watchSignOut(injector);
  const nextPage = injector.get(Router).events.pipe(filter((event) => event instanceof NavigationStart));
  let waiting = null as Notice | null;
  const patience = watchSlowWrites(injector, nextPage).subscribe((write) => {
    if (waiting || !write || hasSignedOut()) return;
    waiting = { type: 'danger', mensaje: unansweredMessage(write, errorKeys), isWaiting: true };
    alerts.add(waiting);
  });
  let failed: { error: unknown } | null = null;
  try {
    await lastValueFrom(from(action), { defaultValue: null });
  } catch (error) {
    failed = { error };
  }
  patience.unsubscribe();
  if (hasSignedOut()) return false;

  const hasWaited = !!waiting && alerts.takeBack(waiting);
  if (failed?.error instanceof StillEditing) return false;
  if (failed) {
    // The user may have gone to see whether it was done.
    if (waiting && isUnanswered(failed.error)) showFailure(injector, waiting.mensaje);
    else explain(failed.error);
    return false;
  }
  alerts.endAction();
  // The caller may say more right after this.
  if (hasWaited) showSuccess(injector);
  return true;
}
