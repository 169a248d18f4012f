import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey, unansweredMessage } from '@core/api-error';
import type { ErrorKeys, Message } from '@core/api-error';
import { RUNNING_WRITES, SILENT_WRITES } from '@core/time-limit.interceptor';
import { GlobalVars } from '@globals/globals.variable';

/** What one action must know of the others, because the page alert has room for one message. */
const OTHER_ACTIONS = new InjectionToken('OTHER_ACTIONS', {
  factory: () => ({
    /** The actions whose response is long in coming, each with the message that says so. */
    waiting: new Set<{ message: Message }>(),
    failures: 0,
    /** The alert shows a failure, and not that an action waits. */
    showsFailure: false,
    /** The alert shows a failure that came while the action that has just succeeded was running. */
    hasFailed: false,
    signOuts: 0,
    /** The response that has just come belongs to a user who has signed out. */
    isOfFormerUser: false,
  }),
});

const isSame = (one: Message, other: Message) => JSON.stringify(one) === JSON.stringify(other);

export type Outcome = { type: 'success' | 'warning' | 'danger'; mensaje: Message };

/** Shows in the page alert how an action has ended. A success does not replace what other actions report there. */
export function showOutcome(injector: Injector, outcome: Outcome): void {
  const { alerts } = injector.get(GlobalVars);
  const { waiting, hasFailed, isOfFormerUser } = injector.get(OTHER_ACTIONS);
  const isTaken = hasFailed || [...waiting].some(({ message }) => isSame(message, alerts.mensaje));
  if (isOfFormerUser || (isTaken && outcome.type === 'success')) return;
  Object.assign(alerts, outcome);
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
  const others = injector.get(OTHER_ACTIONS);
  others.failures++;
  others.showsFailure = true;
  showOutcome(injector, { type: 'danger', mensaje });
}

/**
 * Call it when the user signs out. It empties the page alert, and whoever uses the tab next does not read there how the
 * actions end that are still under way.
 */
export function silenceActions(injector: Injector): void {
  const others = injector.get(OTHER_ACTIONS);
  others.signOuts++;
  others.waiting.clear();
  injector.get(GlobalVars).alerts.mensaje = '';
  const complete = () => {
    others.isOfFormerUser = true;
    // What a response leads to at once is done by then.
    setTimeout(() => (others.isOfFormerUser = false));
  };
  for (const write of injector.get(RUNNING_WRITES)) write.subscribe({ complete });
}

/** Returns a function that tells whether the user has signed out since. */
export function watchSignOut(injector: Injector): () => boolean {
  const others = injector.get(OTHER_ACTIONS);
  const { signOuts } = others;
  return () => others.signOuts !== signOuts;
}

/** Whether a response that has just come belongs to a user who has signed out, so that no dialog may tell of it. */
export const isOfFormerUser = (injector: Injector): boolean => injector.get(OTHER_ACTIONS).isOfFormerUser;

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
  const { alerts } = injector.get(GlobalVars);
  const others = injector.get(OTHER_ACTIONS);
  const failuresBefore = others.failures;
  const hasSignedOut = watchSignOut(injector);
  const own = { message: unansweredMessage(errorKeys) };
  const sayWaiting = ({ message }: typeof own) => {
    // A failure with the same text stays one.
    if (!isSame(alerts.mensaje, message)) others.showsFailure = false;
    Object.assign(alerts, { type: 'danger', mensaje: message });
  };
  const silence = injector.get(SILENT_WRITES).subscribe(() => {
    if (hasSignedOut()) return;
    others.waiting.add(own);
    sayWaiting(own);
  });
  /** Returns whether the alert still says that this action waits. If another one does, the alert goes on to that. */
  const endWaiting = () => {
    silence.unsubscribe();
    others.waiting.delete(own);
    if (hasSignedOut() || !isSame(alerts.mensaje, own.message)) return false;
    const [next] = others.waiting;
    if (next) sayWaiting(next);
    return !next;
  };
  try {
    await lastValueFrom(from(action), { defaultValue: null });
  } catch (error) {
    const isFree = endWaiting();
    if (hasSignedOut()) return false;
    if (isFree) alerts.mensaje = '';
    explain(error);
    return false;
  }
  const isFree = endWaiting();
  if (hasSignedOut()) return false;
  if (others.showsFailure && others.failures > failuresBefore && alerts.type === 'danger' && alerts.mensaje) {
    others.hasFailed = true;
    // The caller reports the success right after this.
    setTimeout(() => (others.hasFailed = false));
  }
  // The alert may also be that of an earlier try, whose response was lost.
  if (isFree) showSuccess(injector);
  return true;
}
