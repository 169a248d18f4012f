import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey } from '@core/api-error';
import type { ErrorKeys } from '@core/api-error';
import { GlobalVars } from '@globals/globals.variable';

/** Shows a catalogue key or a fixed text in the page alert, which hides itself after a few seconds. */
export function showSuccess(injector: Injector, mensaje = 'module.shared.dialog.info.sucess-saved-information'): void {
  Object.assign(injector.get(GlobalVars).alerts, { type: 'success', mensaje });
}

/** Shows a catalogue key or a fixed text in the page alert, which stays until it is closed. */
export function showFailure(injector: Injector, mensaje = 'global.state.action_failed'): void {
  Object.assign(injector.get(GlobalVars).alerts, { type: 'danger', mensaje });
}

/** Runs an action outside a form and returns whether it succeeded. A failure is shown in the page alert. */
export async function attempt(
  injector: Injector,
  action: ObservableInput<unknown>,
  errorKeys?: ErrorKeys | string,
): Promise<boolean> {
  try {
    await lastValueFrom(from(action), { defaultValue: null });
    return true;
  } catch (error) {
    showFailure(injector, errorKey(error, errorKeys));
    return false;
  }
}
