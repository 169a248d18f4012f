import { inject } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { Id, Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { SiteChoice } from '@layout/site-choice.service';

/** Enters a club from a sign-in page, which shows the wait. The page alert tells of a failure. */
export function useClubEntry() {
  const appService = inject(AppService);
  const globalVars = inject(GlobalVars);
  const enter = (id: Id, url = '/'): void => {
    appService.setForceNavigation(true);
    appService.broadcast('setClubId', { id, url });
  };
  return {
    isUnderWay: inject(SiteChoice).isChangingClub,
    enter,
    /** Enters the club of the user's roles, or lets the user choose if there are several, and then opens the page. */
    enterOwn({ roles }: Me, requestedPage?: string): void {
      if (new Set(roles.map(({ clubId }) => clubId)).size === 1) return enter(roles[0].clubId, requestedPage);
      void globalVars.navigate('/auth/select-club', { queryParams: { fromLogin: true }, info: { requestedPage } });
    },
  };
}
