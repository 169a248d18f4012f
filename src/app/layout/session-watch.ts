import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { sessionEndedKey } from '@core/requests/api-error';
import { RecordChanges } from '@core/requests/record-changes';
import { allKinds } from '@core/requests/written-records';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { showFailure } from '@shared/feedback/attempt';

/** In milliseconds. A session that was checked is taken to go on for so long. */
const trust = 60_000;

/**
 * The platform answers an ended session like a visitor, so a page may lack what only members see, although no request has
 * failed. Now and then an opened page therefore asks whether the session goes on, and otherwise offers to sign in. All
 * records are read again after that.
 */
export function watchSession(injector: Injector): void {
  const recordChanges = injector.get(RecordChanges);
  const readAgain = () => recordChanges.announce(allKinds);
  injector.get(SessionExpiry).renewed.subscribe(readAgain);
  const window = injector.get(DOCUMENT).defaultView!;
  // After a step back from another site, such as the bank's, some browsers show the page as it was left.
  window.addEventListener('pageshow', ({ persisted }) => persisted && readAgain());
  // What was read on a dead line may have failed, and a write whose response was lost may have been carried out.
  window.addEventListener('online', readAgain);
  const apiAuthService = injector.get(ApiAuthService);
  // The start has just asked.
  let checkedAt = Date.now();
  const openedPages = injector.get(Router).events.pipe(filter((event) => event instanceof NavigationEnd));
  openedPages.subscribe(async () => {
    if (Date.now() < checkedAt + trust) return;
    checkedAt = Date.now();
    if (await apiAuthService.hasSessionEnded()) showFailure(injector, sessionEndedKey);
  });
}
