import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey, unansweredMessage } from '@core/api-error';
import type { ErrorKeys, Message } from '@core/api-error';
import { SILENT_WRITES } from '@core/time-limit.interceptor';
import { GlobalVars } from '@globals/globals.variable';

/** What the success of one action must not hide in the page alert, which has room for one message. */
const OTHER_ACTIONS = new InjectionToken('OTHER_ACTIONS', {
  factory: () => ({
    /** The actions whose response is long in coming, each with the message that says so. */
    waiting: new Set<{ message: Message }>(),
    failures: 0,
    /** The alert shows a failure that came while the action that has just succeeded was running. */
    hasFailed: false,
  }),
});

const isSame = (one: Message, other: Message) => JSON.stringify(one) === JSON.stringify(other);

/** Shows a message in the page alert, which hides itself after a few seconds. What other actions report there stays. */
export function showSuccess(
  injector: Injector,
  mensaje: Message = 'module.shared.dialog.info.sucess-saved-information',
): void {
  const { alerts } = injector.get(GlobalVars);
  const { waiting, hasFailed } = injector.get(OTHER_ACTIONS);
  if (hasFailed || [...waiting].some(({ message }) => isSame(message, alerts.mensaje))) return;
  Object.assign(alerts, { type: 'success', mensaje });
}

/** Shows a message in the page alert, which stays until it is closed. */
export function showFailure(injector: Injector, mensaje: Message = 'global.state.action_failed'): void {
  injector.get(OTHER_ACTIONS).failures++;
  Object.assign(injector.get(GlobalVars).alerts, { type: 'danger', mensaje });
}

/**
 * Runs an action outside a form and returns whether it succeeded. The page alert says when the response is long in
 * coming, and shows a failure unless `explain` does so elsewhere.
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
  const own = { message: unansweredMessage(errorKeys) };
  const sayWaiting = ({ message }: typeof own) => Object.assign(alerts, { type: 'danger', mensaje: message });
  const silence = injector.get(SILENT_WRITES).subscribe(() => {
    others.waiting.add(own);
    sayWaiting(own);
  });
  /** Returns whether the alert still says that this action waits. If another one does, the alert goes on to that. */
  const endWaiting = () => {
    silence.unsubscribe();
    others.waiting.delete(own);
    if (!isSame(alerts.mensaje, own.message)) return false;
    const [next] = others.waiting;
    if (next) sayWaiting(next);
    return !next;
  };
  try {
    await lastValueFrom(from(action), { defaultValue: null });
  } catch (error) {
    if (endWaiting()) alerts.mensaje = '';
    explain(error);
    return false;
  }
  const isFree = endWaiting();
  if (others.failures > failuresBefore && alerts.type === 'danger' && alerts.mensaje) {
    others.hasFailed = true;
    // The caller reports the success right after this.
    setTimeout(() => (others.hasFailed = false));
  }
  // The alert may also be that of an earlier try, whose response was lost.
  if (isFree) showSuccess(injector);
  return true;
}
