import { inject } from '@angular/core';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { SiteChoice } from '@layout/site-choice.service';

/** Enters a club from a sign-in page, which shows the wait. The page alert tells of a failure. */
export function useClubEntry() {
  const appService = inject(AppService);
  return {
    isUnderWay: inject(SiteChoice).isChangingClub,
    enter(id: Id, url = '/'): void {
      appService.setForceNavigation(true);
      appService.broadcast('setClubId', { id, url });
    },
  };
}
