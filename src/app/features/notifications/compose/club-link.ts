import { inject } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { insideClubSite, siteOf, withScheme } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';

/** Returns the path, query and fragment of a link to the club's site, or null for any other link. */
export function clubPath(link: string, clubUrl: string | null | undefined): string | null {
  const address = withScheme(link);
  const path = insideClubSite(address, siteOf({ clubUrl }));
  // A path that begins with two slashes would be read as another host.
  return path === address ? null : path.replace(/^\/+/, '/');
}

/** Creates the validator that accepts an empty field or a link to the club's site. */
export function linkValidator(): ValidatorFn {
  const clubsService = inject(ClubsService);
  return ({ value }) => (!value || clubPath(value, clubsService.getClubData()?.clubUrl) ? null : { document: true });
}
