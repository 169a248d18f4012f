/*
 * Drives the page guards through a real router, with small routes that have no components and API
 * services that return prepared answers. A test signs in if it needs a role, opens an address and
 * then compares the final address or what the shared services hold. Several tests keep an answer
 * pending in a Subject and release it after another navigation, to show that late data does not
 * replace that of the open page. The mocks are shared by the tests and renewed before each one
 * where a leftover answer or call count would matter.
 */
import { provideHttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import type { Routes } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, Subject, throwError } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiGameService } from '@communications/api-game.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import type { ClubRecord, GameRecord, Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { GameService } from '@core/services/game.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { ContentPageRedirectGuard } from './content-page-redirect.guard';
import { ModuleGuard } from './module.guard';
import { NavSchemeGuard } from './nav-scheme.guard';
import { PrivatePublicationGuard } from './private-publication.guard';
import { RoleGuard } from './role.guard';
import { RouteParamsGuard } from './route-params.guard';
import { SequentialGuard } from './sequential.guard';
import { StateCleanupGuard } from './state-cleanup.guard';

/**
 * Wraps guards in SequentialGuard, which finds them in the route data. The router itself would
 * start the members of a canActivate array together, so a rule such as "check the role before
 * reading the team" needs this list. The roles matter only where RoleGuard is in it, as on
 * 'squad/:teamId'.
 */
const inSequence = (...guards: unknown[]) => ({
  canActivate: [SequentialGuard],
  data: { guards, rolesAllowed: ['ADM'] },
});

/**
 * The order counts, since the router takes the first route that fits. The '**' child of
 * 'match/:gameId' stands for a page that leads on to a tab: '/match/1/home' reaches it, and its
 * guard answers with the address of 'map', written with '/es' because the pages are mounted below
 * that segment.
 */
const pages: Routes = [
  ...['start', 'auth/login', 'auth/unauthorized', 'content/pages/:id'].map((path) => ({ path })),
  { path: '', pathMatch: 'full' },
  { path: 'admin', canActivate: [RoleGuard], data: { rolesAllowed: ['ADM'] } },
  { path: 'user/:username', canActivate: [RoleGuard], data: { rolesAllowed: ['ADM', 'ME'] } },
  { path: 'games', canActivate: [ModuleGuard] },
  { path: 'injuries', canActivate: [ModuleGuard] },
  { path: 'publication/:pubId', canActivate: [PrivatePublicationGuard] },
  { path: 'page/:pageId', canActivate: [ContentPageRedirectGuard] },
  { path: 'team/:teamId', ...inSequence(RouteParamsGuard, NavSchemeGuard), canDeactivate: [StateCleanupGuard] },
  { path: 'games/:gameId', ...inSequence(RouteParamsGuard, NavSchemeGuard) },
  {
    path: 'match/:gameId',
    ...inSequence(RouteParamsGuard, NavSchemeGuard),
    children: [
      { path: 'map', children: [] },
      { path: '**', canActivate: [() => inject(Router).parseUrl('/es/match/1/map')], children: [] },
    ],
  },
  { path: 'squad/:teamId', ...inSequence(RoleGuard, RouteParamsGuard) },
  { path: 'clients/:clientId', canActivate: [RouteParamsGuard] },
];

describe('the guards of pages', () => {
  const getTeam = vi.fn();
  const getUserById = vi.fn();
  const getNavTabsToDelete = vi.fn();
  // The id selects the behaviour: 'gone' fails, 'private' yields a private publication, and other
  // ids yield a public one.
  const getSinglePublication = (id: string) =>
    id === 'gone' ? throwError(() => new Error('gone')) : of({ id, isPrivate: id === 'private', card: {} });
  // Only 'rebuilt' names a master page, so '/page/rebuilt' leads to '/content/pages/9', while the
  // empty answer for other ids leaves the address as it is.
  const getPageNative = (id: string) => of(id === 'rebuilt' ? { page: { meta: { pageMasterId: ['9'] } } } : {});

  beforeEach(() => {
    localStorage.clear();
    // mockReset also drops recorded calls and unused one-time answers, on which the call counts
    // and the tests with pending answers depend.
    getTeam.mockReset().mockImplementation(async (id: string) => ({ team: { id }, owner: true }));
    getNavTabsToDelete.mockReset().mockResolvedValue(['roster']);
    // The club, team, user and game services stay real, so the tests can read what the guards
    // stored in them. ApiGameService is not replaced either, hence the spies on it. Each page
    // receives an empty children list, because the router rejects a route that has neither a
    // component nor children, and the spread after it lets 'match/:gameId' keep its own.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        provideRouter([{ path: 'es', children: pages.map((page) => ({ children: [], ...page })) }]),
        { provide: ApiTeamsService, useValue: { getTeam } },
        { provide: ApiUsersService, useValue: { getUserById } },
        { provide: ApiClubsService, useValue: { getNavTabsToDelete } },
        { provide: ApiClubConfigService, useValue: { getClubRedirection: () => of({}) } },
        { provide: ApiPublicationsService, useValue: { getSinglePublication } },
        { provide: ApiWordpressService, useValue: { getPageNative } },
      ],
    });
    const clubModules = { injuries: 'active', competition: 'blocked' };
    // Club '1' is also the default club of signIn, so a role given without a club id belongs to
    // the club that is open.
    TestBed.inject(ClubsService).setClubData({ id: '1', clubModules, clubConfig: {} } as unknown as ClubRecord);
  });

  // The user name is what makes '/user/ana' the user's own page: a PLA gets in there through 'ME',
  // but is refused at '/user/eva'.
  function signIn(code: string, clubId = '1'): void {
    const authService = TestBed.inject(AuthService);
    authService.setToken('token');
    authService.setStorageCurrentUser({ id: '7', username: 'ana', roles: [{ code, clubId }] } as Me, 'token');
  }

  // Returns where the router ended up, not whether the navigation succeeded. A refused navigation
  // leaves the address of the page that was open, and a redirect is followed before the promise
  // resolves. The language segment is cut off, so the home '/es' reads as an empty string.
  async function open(address: string): Promise<string> {
    const router = TestBed.inject(Router);
    await router.navigateByUrl(`/es${address}`);
    return router.url.replace('/es', '');
  }

  // Each row is the first navigation of its test, so there is no open page to stay on and a
  // refusal has to lead somewhere. An empty role means that nobody signs in. SDM enters a page
  // that names only ADM, and EDI is refused at '/injuries' although that module is active.
  it.each([
    ['', '/admin', '/auth/login'],
    ['PLA', '/admin', '/auth/unauthorized'],
    ['ADM', '/admin', '/admin'],
    ['SDM', '/admin', '/admin'],
    ['PLA', '/user/ana', '/user/ana'],
    ['PLA', '/user/eva', '/auth/unauthorized'],
    ['ADM', '/games', ''],
    ['EDI', '/injuries', '/auth/unauthorized'],
    ['COA', '/injuries', '/injuries'],
    ['', '/publication/public', '/publication/public'],
    ['', '/publication/private', '/auth/unauthorized'],
    ['FAN', '/publication/private', '/auth/unauthorized'],
    ['PLA', '/publication/private', '/publication/private'],
    ['', '/publication/gone', ''],
    ['', '/page/rebuilt', '/content/pages/9'],
    ['', '/page/other', '/page/other'],
  ])('with the role "%s", a link from outside to %s ends on "%s"', async (role, address, page) => {
    if (role) signIn(role);
    expect(await open(address)).toBe(page);
  });

  // Opening '/start' first makes this a navigation inside the application, unlike the rows above.
  // A visitor is still led to the sign-in page instead of staying.
  it('asks a visitor to sign in who follows a link to a page for members', async () => {
    await open('/start');
    expect(await open('/admin')).toBe('/auth/login');
  });

  // The role belongs to club '2' while club '1' is open, so it does not count. Because '/start' is
  // already open, the address stays there instead of changing to '/auth/unauthorized'. RoleGuard
  // comes before RouteParamsGuard on this route, which is why no team is read.
  it('keeps the open page, and reads nothing, for an administrator of another club', async () => {
    signIn('ADM', '2');
    await open('/start');
    expect(await open('/squad/5')).toBe('/start');
    expect(getTeam).not.toHaveBeenCalled();
  });

  it('holds a team and its hidden tabs while its page is open', async () => {
    await open('/team/5');
    expect(TestBed.inject(TeamService).getData()).toMatchObject({ id: '5', owner: true });
    expect(TestBed.inject(AppService).getNavScheme()).toEqual(['roster']);
    await open('/start');
    // Leaving runs StateCleanupGuard, after which '-1' stands for no team.
    expect(TestBed.inject(TeamService).getTeamId()).toBe('-1');
  });

  it('opens a team whose tabs cannot be read, but not one that cannot be read itself', async () => {
    getNavTabsToDelete.mockRejectedValue(new Error('down'));
    expect(await open('/team/5')).toBe('/team/5');
    // Gives the refused navigation a page to fall back on, so that the result differs from the
    // '/team/5' opened before.
    await open('/start');
    getTeam.mockRejectedValue(new Error('down'));
    expect(await open('/team/6')).toBe('/start');
  });

  // The Subject emits without completing, so the guard has to go on after the first value. The
  // tabs are requested while the team is still pending, but the empty scheme shows that their
  // answer is held back until the team has arrived.
  it('asks for the hidden tabs beside the team, and applies them only with its page', async () => {
    const team = new Subject<object>();
    getTeam.mockReturnValue(team);
    const opened = open('/team/5');
    await vi.waitFor(() => expect(getNavTabsToDelete).toHaveBeenCalledWith('team', '5'));
    expect(TestBed.inject(AppService).getNavScheme()).toEqual([]);
    team.next({ team: { id: '5' }, owner: true });
    await opened;
    expect(TestBed.inject(AppService).getNavScheme()).toEqual(['roster']);
  });

  it('drops the hidden tabs of a page that was given up while they loaded', async () => {
    const tabs = new Subject<string[]>();
    getNavTabsToDelete.mockReturnValueOnce(firstValueFrom(tabs));
    const abandoned = open('/team/5');
    // Team 5 is stored by now while its tabs are pending, so the next navigation interrupts the
    // page between these two steps.
    await vi.waitFor(() => expect(TestBed.inject(TeamService).getTeamId()).toBe('5'));
    getNavTabsToDelete.mockReset().mockResolvedValueOnce(['photos']);
    await open('/team/6');
    // Releases the tabs of team 5 after team 6 has opened. Applying them would turn 'photos' back
    // into 'roster'.
    tabs.next(['roster']);
    await abandoned;
    expect(TestBed.inject(AppService).getNavScheme()).toEqual(['photos']);
  });

  it('drops the hidden tabs that a page has asked for again when the next one is open', async () => {
    await open('/team/5');
    const tabs = new Subject<string[]>();
    getNavTabsToDelete.mockReturnValueOnce(firstValueFrom(tabs));
    // Taken while the team is open, because the router's snapshot changes with the next page. The
    // first child is the 'es' route and the second is 'team/:teamId'.
    const route = TestBed.inject(Router).routerState.snapshot.root.firstChild!.firstChild!;
    // Calls the guard directly, outside a navigation, so no cancelled navigation can discard the
    // answer and the guard itself has to notice that the page has changed.
    const renewed = TestBed.inject(NavSchemeGuard).canActivate(route);
    await open('/start');
    tabs.next(['photos']);
    await renewed;
    expect(TestBed.inject(AppService).getNavScheme()).toEqual([]);
  });

  it('keeps the game on screen when one that was given up arrives late', async () => {
    const first = new Subject<GameRecord>();
    const read = vi.spyOn(TestBed.inject(ApiGameService), 'setGameCall').mockReturnValueOnce(firstValueFrom(first));
    const abandoned = open('/games/1');
    // Without this wait the second navigation could cancel the first before its guard ran, and
    // game 2 would then take the pending answer meant for game 1.
    await vi.waitFor(() => expect(read).toHaveBeenCalled());
    read.mockResolvedValueOnce({ id: '2' } as GameRecord);
    await open('/games/2');
    first.next({ id: '1' } as GameRecord);
    await abandoned;
    expect(TestBed.inject(GameService).getGame()?.id).toBe('2');
  });

  it('reads a game again on every entry', async () => {
    const read = vi.spyOn(TestBed.inject(ApiGameService), 'setGameCall');
    // The id stays the same and only the score changes from null to 80, so a game kept from the
    // first entry would fail the second round.
    for (const localScore of [null, 80]) {
      read.mockResolvedValueOnce({ id: '1', localScore } as GameRecord);
      await open('/games/1');
      expect(TestBed.inject(GameService).getGame()?.localScore).toBe(localScore);
      // Leaves the page in between, since by default the router ignores a navigation to the
      // address that is already open.
      await open('/start');
    }
  });

  // The redirect starts a second navigation, which passes the guards of 'match/:gameId' again
  // before that page has ever opened. The answers of the first pass have to serve for it. The spy
  // would answer a second read as well, so a repeated read shows up in the count and not as a
  // failure.
  it('reads a game and its hidden tabs once, although its page leads on to a tab', async () => {
    const read = vi.spyOn(TestBed.inject(ApiGameService), 'setGameCall').mockResolvedValue({ id: '1' } as GameRecord);
    expect(await open('/match/1/home')).toBe('/match/1/map');
    expect([read, getNavTabsToDelete].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
    expect(TestBed.inject(AppService).getNavScheme()).toEqual(['roster']);
  });

  it('reads a client again on every entry', async () => {
    for (const firstName of ['Old', 'New']) {
      // The API answers with a list, of which the single entry becomes the stored client.
      getUserById.mockReturnValue(of([{ id: '3', firstName }]));
      await open('/clients/3');
      expect(TestBed.inject(UserService).getData()?.firstName).toBe(firstName);
      await open('/start');
    }
  });
});
