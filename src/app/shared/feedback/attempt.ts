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
 * Runs an action outside a form and returns whether it succeeded. A failure is shown in the page alert, and so is a
 * response that is long in coming.
 */
export async function attempt(
  injector: Injector,
  action: ObservableInput<unknown>,
  errorKeys?: ErrorKeys | string,
): Promise<boolean> {
  const { alerts } = injector.get(GlobalVars);
  const waiting = unansweredMessage(errorKeys);
  const silence = injector.get(SILENT_WRITES).subscribe(() => showFailure(injector, waiting));
  try {
    await lastValueFrom(from(action), { defaultValue: null });
    // The alert may also be that of an earlier try, whose response was lost.
    if (JSON.stringify(alerts.mensaje) === JSON.stringify(waiting)) showSuccess(injector);
    return true;
  } catch (error) {
    showFailure(injector, errorKey(error, errorKeys));
    return false;
  } finally {
    silence.unsubscribe();
  }
}
