import { computed, DestroyRef, effect, inject, signal } from '@angular/core';
import { GlobalVars } from '../../../globals/globals.variable';
import type { Id } from '../../core/records';
import { AppService } from '../../core/services/app.service';

/**
 * The way from a page of the sign-in area into a club. The root screen loads the club and opens its page; meanwhile the
 * present one can show that it is under way, and afterwards that it failed.
 */
export function useClubEntry() {
  const { alerts } = inject(GlobalVars);
  const appService = inject(AppService);
  const isUnderWay = signal(false);
  const clear = () => Object.assign(alerts, { type: '', mensaje: '' });

  clear();
  inject(DestroyRef).onDestroy(clear);
  effect(() => {
    if (alerts.mensaje) isUnderWay.set(false);
  });

  return {
    isUnderWay: isUnderWay.asReadonly(),
    error: computed(() => alerts.mensaje),
    enter(id: Id, url = '/'): void {
      clear();
      isUnderWay.set(true);
      appService.setForceNavigation(true);
      appService.broadcast('setClubId', { id, url });
    },
  };
}
