import { DestroyRef } from '@angular/core';
import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { take } from 'rxjs';

/** Calls back as soon as no page is being opened. */
export function afterNavigation(router: Router, act: () => void): void {
  setTimeout(() => {
    if (router.currentNavigation()) router.events.pipe(take(1)).subscribe(() => afterNavigation(router, act));
    else act();
  });
}

/**
 * Returns whether the screen of this injector is still open, so that the page that follows an action may replace it. A
 * user who is on the way to another page gets there first.
 */
export async function isStillOpen(injector: Injector): Promise<boolean> {
  const router = injector.get(Router);
  if (router.currentNavigation()) await new Promise<void>((act) => afterNavigation(router, act));
  return !injector.get(DestroyRef).destroyed;
}
