import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey, unansweredMessage } from '@core/api-error';
import type { ErrorKeys, Message } from '@core/api-error';
import { RUNNING_WRITES, SILENT_WRITES } from '@core/time-limit.interceptor';
import { GlobalVars } from '@globals/globals.variable';

/** What one action must know of the others, because the page alert has room for one message. */
interface OtherActions {
  /** Those whose response is long in coming, each with the message that says so. */
  waiting: Set<{ message: Message }>;
  /** The latest failure, until the alert says instead that an action waits. */
  failure: Outcome | null;
  /** What the alert does not show of the response that has just come. */
  muted: 'nothing' | 'success' | 'everything';
  signOuts: number;
}

const OTHER_ACTIONS = new InjectionToken<OtherActions>('OTHER_ACTIONS', {
  factory: () => ({ waiting: new Set(), failure: null, muted: 'nothing', signOuts: 0 }),
});

const isSame = (one: Message, other: Message) => JSON.stringify(one) === JSON.stringify(other);

export type Outcome = { type: 'success' | 'warning' | 'danger'; mensaje: Message };

/** Shows in the page alert how an action has ended. A success does not replace what other actions report there. */
export function showOutcome(injector: Injector, outcome: Outcome): void {
  const { alerts } = injector.get(GlobalVars);
  const others = injector.get(OTHER_ACTIONS);
  const isTaken =
    others.muted === 'success' || [...others.waiting].some(({ message }) => isSame(message, alerts.mensaje));
  if (others.muted === 'everything' || (isTaken && outcome.type === 'success')) return;
  if (outcome.type !== 'success') others.failure = outcome;
  Object.assign(alerts, outcome);
}

function mute(others: OtherActions, muted: OtherActions['muted']): void {
  others.muted = muted;
  // What the response leads to at once is done by then.
  setTimeout(() => (others.muted = 'nothing'));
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
  const others = injector.get(OTHER_ACTIONS);
  others.signOuts++;
  others.waiting.clear();
  injector.get(GlobalVars).alerts.mensaje = '';
  const complete = () => mute(others, 'everything');
  for (const write of injector.get(RUNNING_WRITES)) write.subscribe({ complete });
}

/** Returns a function that tells whether the user has signed out since. */
export function watchSignOut(injector: Injector): () => boolean {
  const others = injector.get(OTHER_ACTIONS);
  const { signOuts } = others;
  return () => others.signOuts !== signOuts;
}

/** Returns a function that tells whether the page alert shows a failure that another action has reported since. */
export function watchFailures(injector: Injector): () => boolean {
  const { alerts } = injector.get(GlobalVars);
  const others = injector.get(OTHER_ACTIONS);
  const { failure } = others;
  return () => others.failure !== failure && others.failure?.mensaje === alerts.mensaje;
}

/** Whether a response that has just come belongs to a user who has signed out, so that no dialog may tell of it. */
export const isOfFormerUser = (injector: Injector): boolean => injector.get(OTHER_ACTIONS).muted === 'everything';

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
  const hasOtherFailed = watchFailures(injector);
  const hasSignedOut = watchSignOut(injector);
  const own = { message: unansweredMessage(errorKeys) };
  const sayWaiting = ({ message }: typeof own) => {
    // A failure with the same text stays one.
    if (isSame(alerts.mensaje, message)) return;
    others.failure = null;
    Object.assign(alerts, { type: 'danger', mensaje: message });
  };
  const silence = injector.get(SILENT_WRITES).subscribe(() => {
    if (hasSignedOut()) return;
    others.waiting.add(own);
    sayWaiting(own);
  });
  let failed: { error: unknown } | null = null;
  try {
    await lastValueFrom(from(action), { defaultValue: null });
  } catch (error) {
    failed = { error };
  }
  silence.unsubscribe();
  if (hasSignedOut()) return false;

  others.waiting.delete(own);
  const [next] = others.waiting;
  const isTaken = hasOtherFailed();
  // The alert says that this action waits, or that the response to an earlier try was lost.
  const isOwn = !isTaken && isSame(alerts.mensaje, own.message);
  if (isOwn && next) sayWaiting(next);
  else if (isOwn) alerts.mensaje = '';

  if (failed) {
    explain(failed.error);
    return false;
  }
  // The caller reports the success right after this.
  if (isTaken) mute(others, 'success');
  else if (isOwn && !next) showSuccess(injector);
  return true;
}
