import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey, unansweredMessage } from '@core/api-error';
import type { ErrorKeys, Message } from '@core/api-error';
import { SILENT_WRITES } from '@core/time-limit.interceptor';
import { GlobalVars } from '@globals/globals.variable';

/** Shows a message in the page alert, which hides itself after a few seconds. */
export function showSuccess(
  injector: Injector,
  mensaje: Message = 'module.shared.dialog.info.sucess-saved-information',
): void {
  Object.assign(injector.get(GlobalVars).alerts, { type: 'success', mensaje });
}

/** Shows a message in the page alert, which stays until it is closed. */
export function showFailure(injector: Injector, mensaje: Message = 'global.state.action_failed'): void {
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
  const waiting = unansweredMessage(errorKeys);
  const saysSo = () => JSON.stringify(alerts.mensaje) === JSON.stringify(waiting);
  const silence = injector.get(SILENT_WRITES).subscribe(() => showFailure(injector, waiting));
  try {
    await lastValueFrom(from(action), { defaultValue: null });
    // The alert may also be that of an earlier try, whose response was lost.
    if (saysSo()) showSuccess(injector);
    return true;
  } catch (error) {
    if (saysSo()) alerts.mensaje = '';
    explain(error);
    return false;
  } finally {
    silence.unsubscribe();
  }
}
