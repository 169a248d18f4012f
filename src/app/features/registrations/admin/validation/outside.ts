import { effect, inject } from '@angular/core';
import { AppService } from '@core/services/app.service';
import type {} from '../../sign-up-events';
import type { ValidationRecord } from './validation-record';

/**
 * Tells whoever listens outside the validation what its record holds. Returns what tells that another step is shown, on which
 * the payment step begins anew.
 */
export function tellOutside(record: ValidationRecord): (position: number) => void {
  const appService = inject(AppService);
  effect(() => appService.setData({ ...record.result() }));
  effect(() => {
    const inscriptionData = record.confirmed();
    if (inscriptionData) appService.broadcast('nextPhaseInscription', { purchase: true, inscriptionData });
  });
  effect(() => {
    const ended = record.ended();
    if (ended) appService.broadcast('success', {});
    if (ended?.awaitsTeam) appService.broadcast('nextPhaseInscription', { teamAssign: true, userId: ended.userId });
  });
  return (position) => {
    if (position <= 2) appService.broadcast('resetPaymentdata', null);
  };
}
