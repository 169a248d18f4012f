import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { ResolveFn } from '@angular/router';
import { catchError, forkJoin, map, of } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { AuthService } from '@core/services/auth.service';
import type { PublicationRecord } from './publication';

/**
 * The server renders the home for a visitor, but members may see other news. This resolver keeps the rendered page
 * until their news has loaded, so that no empty page shows in between.
 */
export const ownNews: ResolveFn<PublicationRecord[] | null> = () => {
  if (inject(Router).navigated || !inject(AuthService).isLoggedIn()) return null;
  const news = inject(ApiPublicationsService).getUpdatePublications(false, false, false, true);
  const banners = inject(ApiBannersService)
    .getClubBannersVisible()
    .pipe(catchError(() => of([])));
  return forkJoin([news, banners, import('./card/publication.component')]).pipe(
    map(([publications]) => publications),
    catchError(() => of(null)),
  );
};
