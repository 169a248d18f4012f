import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';

/** Admits administrators and the staff of the page's team, and on request its players. */
export const ofThisTeam =
  ({ players }: { players: boolean }): CanActivateFn =>
  () => {
    const auth = inject(AuthService);
    return auth.isAdministrator() || auth.isCoach() || (players && auth.isPlayer(true)) || inject(Refusal).forbidden();
  };
