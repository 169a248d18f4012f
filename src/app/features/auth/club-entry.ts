import { effect, inject, signal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';

/**
 * The way from a page of the sign-in area into a club. The root screen loads the club and opens its page; meanwhile the
 * present one can show that it is under way, and afterwards that it failed.
 */
export function useClubEntry() {
  const { alerts } = inject(GlobalVars);
  const appService = inject(AppService);
  const isUnderWay = signal(false);
  const error = signal('');
  const clear = () => Object.assign(alerts, { type: '', mensaje: '' });

  effect(() => {
    if (!isUnderWay() || !alerts.mensaje) return;
    isUnderWay.set(false);
    error.set(alerts.mensaje);
    // The page tells it in its own place, so the frame around it need not.
    clear();
  });

  return {
    isUnderWay: isUnderWay.asReadonly(),
    error: error.asReadonly(),
    enter(id: Id, url = '/'): void {
      clear();
      error.set('');
      isUnderWay.set(true);
      appService.setForceNavigation(true);
      appService.broadcast('setClubId', { id, url });
    },
  };
}
