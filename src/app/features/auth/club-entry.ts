import { effect, inject, signal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { Message } from '@core/api-error';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';

/**
 * Enters a club from a sign-in page. The root component loads the club and navigates; the calling page can show the
 * wait and any failure.
 */
export function useClubEntry() {
  const { alerts } = inject(GlobalVars);
  const appService = inject(AppService);
  const isUnderWay = signal(false);
  const error = signal<Message>('');
  const clear = () => Object.assign(alerts, { type: '', mensaje: '' });

  effect(() => {
    if (!isUnderWay() || !alerts.mensaje) return;
    isUnderWay.set(false);
    error.set(alerts.mensaje);
    // The calling page shows the error itself, so the page alert is cleared.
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
