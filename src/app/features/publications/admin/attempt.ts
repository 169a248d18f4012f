import type { Injector } from '@angular/core';
import { from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { GlobalVars } from '../../../../globals/globals.variable';

export function tellFailure(injector: Injector, mensaje = 'global.state.action_failed'): void {
  Object.assign(injector.get(GlobalVars).alerts, { type: 'danger', mensaje });
}

/** Does what a button asks for. Answers whether it succeeded; a failure is told on the page. */
export async function attempt(injector: Injector, action: ObservableInput<unknown>): Promise<boolean> {
  try {
    await lastValueFrom(from(action), { defaultValue: null });
    return true;
  } catch {
    tellFailure(injector);
    return false;
  }
}
