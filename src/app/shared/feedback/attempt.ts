import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';

const notSaved = 'global.state.action_failed';

export function showFailure(injector: Injector, mensaje = notSaved): void {
  Object.assign(injector.get(GlobalVars).alerts, { type: 'danger', mensaje });
}

/** Does what a person asks for. Answers whether it succeeded; a failure is told on the page. */
export async function attempt(
  injector: Injector,
  action: ObservableInput<unknown>,
  failure = notSaved,
): Promise<boolean> {
  try {
    await lastValueFrom(from(action), { defaultValue: null });
    return true;
  } catch {
    showFailure(injector, failure);
    return false;
  }
}
