import { effect, inject } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { currentAddress } from './navigation/current-address';

/** Keeps the browser tab's title equal to the top bar's, so that several tabs can be told apart. */
export function nameTabAfterScreen(fallback = 'global.navigation.administration'): void {
  const { navbarTop } = inject(GlobalVars);
  const clubsService = inject(ClubsService);
  const seoNamesService = inject(SeoNamesService);
  const address = currentAddress();
  const title = translate(() => navbarTop.title || fallback);
  effect(() => {
    // A navigation may write the generic title even though the screen's own stays the same.
    address();
    seoNamesService.setTitle(`${title()} - ${clubsService.getClubPublicName()}`);
  });
}
