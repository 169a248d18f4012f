/*
 * Checks that the club's tracker and the tag manager wait for a page whose route names no person,
 * and are then added a single time, even when such a page opens again.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { environment } from '@environments/environment';
import type { ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { PageViews } from './page-views.service';

const { scripts } = environment;
afterEach(() => {
  environment.scripts = scripts;
});

it('loads scripts that read the address themselves on a page that is not about a person', async () => {
  environment.scripts = { ...scripts, clubTracker: 'data:text/javascript,1', tagManager: 'data:text/javascript,2' };
  const club = { googleTagManager: 'GTM-1', clubConfig: { metricoolHash: 'hash' } } as ClubRecord;
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'es/user/:username', children: [] },
        { path: 'es/games', children: [] },
      ]),
      { provide: ClubsService, useValue: { getClubData: () => club } },
    ],
  });
  const loaded = () => document.querySelectorAll('script[src^="data:text/javascript"]').length;
  const harness = await RouterTestingHarness.create('/es/user/ana1');
  TestBed.inject(PageViews).start();
  // start() itself notes the page of ana1, because the router has already navigated; this one
  // arrives as a NavigationEnd event. Both routes hold ':username', so neither adds a script.
  await harness.navigateByUrl('/es/user/leo2');
  expect(loaded()).toBe(0);
  await harness.navigateByUrl('/es/games');
  await harness.navigateByUrl('/es/user/leo2');
  await harness.navigateByUrl('/es/games');
  // One script for each of the two addresses: the second visit to the games finds hasTrackers set.
  expect(loaded()).toBe(2);
});
