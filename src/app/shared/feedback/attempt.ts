import type { Injector } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { takeUntil } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { PageAlerts } from '@core/page-alerts';
import type { Notice } from '@core/page-alerts';
import { Action } from '@core/requests/action';
import type { ErrorKeys, Message } from '@core/requests/api-error';

export type Outcome = { type: 'success' | 'warning' | 'danger'; mensaje: Message };

/** Shows in the page alert how an action has ended. */
export function showOutcome(injector: Injector, outcome: Outcome): void {
  injector.get(PageAlerts).add(outcome);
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
 * Runs an action outside a form and returns whether it succeeded. The page alert says when the response is long in
 * coming, and shows a failure unless `explain` does so elsewhere. A screen that reads the action's state starts it itself.
 */
export async function attempt(
  injector: Injector,
  action: ObservableInput<unknown> | Action,
  errorKeys?: ErrorKeys | string,
  explain?: (error: unknown) => void,
): Promise<boolean> {
  const alerts = injector.get(PageAlerts);
  const running = action instanceof Action ? action : new Action(injector, errorKeys).start(() => action);
  let waiting = null as Notice | null;
  running.slowed.subscribe(() => {
    if (!waiting) alerts.add((waiting = { type: 'warning', mensaje: running.message() }));
  });
  const pages = injector.get(Router).events.pipe(takeUntil(running.ended));
  pages.subscribe((event) => event instanceof NavigationStart && running.giveUp());
  await running.ended;

  if (waiting) alerts.takeBack(waiting);
  if (running.state() === 'done') {
    if (waiting) showSuccess(injector);
    return true;
  }
  if (explain && running.message()) explain(running.error);
  else if (running.message()) showFailure(injector, running.message());
  return false;
}

/** Reads what an action needs to begin. Returns null if that fails, which the page alert then says. */
export async function attemptRead<Answer>(injector: Injector, read: ObservableInput<Answer>): Promise<Answer | null> {
  const reading = new Action(injector, 'global.state.load_failed').start(() => read);
  return (await attempt(injector, reading)) ? ((await reading.ended) as Answer) : null;
}
