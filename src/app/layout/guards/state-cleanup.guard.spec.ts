/*
 * Walks a real router through a list of addresses and compares the team and user holders with what
 * each row expects. `RouteParamsGuard` fills the slots on entry and `StateCleanupGuard` clears
 * them on leaving, while the API clients are stubs that echo the requested id or name. The last
 * page created also records the holders from its constructor, so the rows check both what is
 * cleared and when.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, RouteReuseStrategy } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { EqualParametersReuseStrategy } from '@core/equal-parameters-reuse-strategy';
import type { Me } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { RouteParamsGuard } from './route-params.guard';
import { StateCleanupGuard } from './state-cleanup.guard';

/** The team and the users in slots 0 and 1. */
const held = () => [inject(TeamService).getTeamId(), ...[0, 1].map((pos) => inject(UserService).getUsername(pos))];
let seenByLastPage: unknown;

@Component({ selector: 'app-page', template: '' })
class PageComponent {
  /**
   * The constructor is an injection context, which `held` needs, and it runs at the moment when a
   * real page would first read the holders.
   */
  constructor() {
    seenByLastPage = held();
  }
}

beforeEach(() => {
  localStorage.clear();
  const record = { component: PageComponent, canActivate: [RouteParamsGuard], canDeactivate: [StateCleanupGuard] };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'team/:teamId', ...record },
        { path: 'report/:teamId', ...record },
        { path: 'user/:username', ...record },
        { path: 'supervised/:username', ...record, data: { pos: 1 } },
        { path: 'refused', component: PageComponent, canActivate: [() => false] },
        { path: 'broken', loadComponent: () => Promise.reject(new Error('offline')) },
        { path: 'home', component: PageComponent },
      ]),
      { provide: RouteReuseStrategy, useClass: EqualParametersReuseStrategy },
      provideHttpClient(),
      provideTranslateService(),
      { provide: ApiTeamsService, useValue: { getTeam: (id: string) => Promise.resolve({ team: { id } }) } },
      { provide: ApiUsersService, useValue: { getPublicUserInfo: (username: string) => of([{ username }]) } },
    ],
  });
  // Leaving a page that filled user slot 0 puts this user back, hence `me` in the rows. Slot 1 is
  // emptied instead.
  TestBed.inject(AuthService).setStorageCurrentUser({ id: '7', username: 'me', roles: [] } as unknown as Me, 'token');
});

// On the way to `/refused` or `/broken` the cleanup is already waiting when the navigation fails,
// and the failure discards it, so team 11 stays. Going on to `/home` calls the guard again, and
// this time the team is cleared. From `/team/11` to `/report/11` nothing is cleared, because both
// routes name a `teamId` for slot 0.
it.each([
  ['/team/11 /refused', ['11', 'me', undefined]],
  ['/team/11 /broken', ['11', 'me', undefined]],
  ['/team/11 /refused /home', ['-1', 'me', undefined]],
  ['/team/11 /team/12', ['12', 'me', undefined]],
  ['/team/11 /report/11', ['11', 'me', undefined]],
  ['/user/ana /refused', ['-1', 'ana', undefined]],
  ['/user/ana /home', ['-1', 'me', undefined]],
  ['/supervised/leo /user/ana', ['-1', 'ana', undefined]],
  ['/supervised/leo /supervised/eva', ['-1', 'me', 'eva']],
])('after %s the holders and the page on screen have %j', async (addresses, expected) => {
  const harness = await RouterTestingHarness.create();
  for (const address of addresses.split(' ')) {
    // The failed load of `/broken` rejects the promise, which would otherwise end the test before
    // its expectations.
    await TestBed.inject(Router)
      .navigateByUrl(address)
      .catch(() => false);
    harness.detectChanges();
  }
  expect(TestBed.runInInjectionContext(held)).toEqual(expected);
  // Catches a cleanup that comes too late: after `/team/11 /home` the holders would be right in
  // the end, but the page would have seen team 11.
  expect(seenByLastPage).toEqual(expected);
});
