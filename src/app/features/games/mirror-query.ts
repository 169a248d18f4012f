import { isPlatformBrowser, Location } from '@angular/common';
import { effect, inject, PLATFORM_ID } from '@angular/core';
import { Router } from '@angular/router';
import { pathOf } from '@core/back-history';

export type MirroredQuery = Record<string, string | undefined>;

/**
 * Keeps a screen's choices in the URL's query, without a navigation or a history entry. Keys without a value are left
 * out. While `query` returns null the URL stays as it is. Call it in the constructor.
 */
export function mirrorQuery(query: () => MirroredQuery | null): void {
  // The rendering server would answer a changed URL with a redirect.
  if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
  const location = inject(Location);
  const router = inject(Router);
  effect(() => {
    const values = query();
    // During a navigation the URL may already be the next page's.
    if (!values || router.currentNavigation()) return;
    const pairs = Object.entries(values).flatMap(([key, value]) =>
      value === undefined ? [] : `${key}=${encodeURIComponent(value).replaceAll('%3A', ':')}`,
    );
    location.replaceState(pathOf(location.path()), pairs.join('&'), location.getState());
  });
}
