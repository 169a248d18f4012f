/*
 * Drives the games header through its HTTP requests. A test opens the component with sections and
 * inputs, waits for a request with `nextRequest`, checks its query and, where more should follow,
 * answers it. The clock stands at 12 January 2028, and the expected bounds are local midnights one
 * hour ahead of UTC, so January starts at `2027-12-31T23:00:00.000Z`. Change detection is never
 * run by hand, which is why requests and elements are awaited.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubRecord, SportSectionRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { SectionsService } from '@core/services/sections.service';
import { UserService } from '@core/services/user.service';
import { GamesHeaderComponent } from './games-header.component';

const section = (id: string, ord: number, hasCompetition = true) =>
  ({ id, name: id, ord, hasCompetition, visibility: true }) as SportSectionRecord;
const team = { name: 'Own', teamClub: { sectionId: 'early' } };
/**
 * The date doubles as the id, so games within one test need different dates.
 */
const game = (date: string) => ({ id: date, date, localTeam: team, visitorTeam: { name: 'Guests' } });

describe('GamesHeaderComponent', () => {
  let http: HttpTestingController;

  beforeEach(() => {
    // Without fake timers this changes only the date. Real timers go on running, which
    // `vi.waitFor` needs.
    vi.setSystemTime('2028-01-12T10:00:00Z');
    TestBed.configureTestingModule({
      providers: [provideRouter([]), provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    // The club brings its season along here; the test about seasons replaces this record with one
    // that has none.
    TestBed.inject(ClubsService).setClubData({
      id: '1',
      type: 'CLB',
      clubConfig: { season: { id: '2' } },
    } as ClubRecord);
    http = TestBed.inject(HttpTestingController);
  });
  afterEach(() => vi.useRealTimers());

  // The sections are stored before the component is created. By default `late` precedes `early` in
  // the list although its `ord` is higher, and `none` has the lowest `ord` but no competitions.
  function open(inputs: object, sections = [section('none', 0, false), section('late', 2), section('early', 1)]) {
    TestBed.inject(SectionsService).setSections(sections);
    const fixture = TestBed.createComponent(GamesHeaderComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    return fixture.nativeElement as HTMLElement;
  }

  async function nextRequest(path = '/games?') {
    // `expectOne` throws until exactly one request matches, and `waitFor` retries it. A match is
    // taken off the open requests, so the next call finds the following one.
    const request = await vi.waitFor(() => http.expectOne(({ url }) => url.includes(path)));
    return { request, query: Object.fromEntries(new URL(request.request.url).searchParams) };
  }

  it('starts on the first section that has competitions', async () => {
    open({});
    expect((await nextRequest()).query['sectionId']).toBe('early');
  });

  it('asks for the games beside the seasons, which only the list of teams needs', async () => {
    TestBed.inject(ClubsService).setClubData({ id: '1', type: 'CLB' } as ClubRecord);
    open({});
    await nextRequest();
    // The games have been requested by now, while the teams still wait for a season id.
    http.expectNone(({ url }) => url.includes('/teams'));
    const start = '2027-09-01T00:00:00Z';
    // This season contains the fixed date, so its id 7 is expected in the request for the teams.
    (await nextRequest('/seasons')).request.flush([{ id: '7', start, end: '2028-08-31T00:00:00Z' }]);
    expect((await nextRequest('/teams')).query['seasonId']).toBe('7');
  });

  it('asks for nothing if no section has competitions', async () => {
    const element = open({}, [section('none', 0, false)]);
    await vi.waitFor(() => expect(element.textContent).toContain('global.competition.no_games_section'));
    // Fails if any request is still open, which proves that none was sent.
    http.verify();
  });

  it('fetches the whole month when a team’s first load answers with one week of another month', async () => {
    const element = open({ teamId: '11', teamPage: true, dateRange: 'month' });
    const first = await nextRequest();
    expect(first.query).toMatchObject({ teamId: '11', firstLoad: 'true', from: '2027-12-31T23:00:00.000Z' });
    expect(first.query['sectionId']).toBeUndefined();
    const games = [game('2028-02-12T17:00:00Z'), game('2028-02-29T17:00:00Z')];
    // In local time this range is the week from Monday 7 to Sunday 13 February, although January
    // was asked for.
    first.request.flush({ from: '2028-02-06T23:00:00.000Z', to: '2028-02-13T22:59:59.999Z', games: [games[0]] });

    const second = await nextRequest();
    // The end is the last millisecond of 29 February in local time, as 2028 is a leap year.
    expect(second.query).toMatchObject({ firstLoad: 'false', to: '2028-02-29T22:59:59.999Z' });
    second.request.flush({ games });
    // The second answer repeats the game of the first, so a count of two also shows that the
    // answers are not simply added up.
    await vi.waitFor(() => expect(element.querySelectorAll('app-games-game')).toHaveLength(2));
    expect(element.querySelector('select')).toBeNull();
  });

  it('opens a team’s games on the next month once those of this month are over', async () => {
    const element = open({ teamId: '11', teamPage: true, dateRange: 'month' });
    // The only game was on 8 January, four days before the fixed date, so nothing is left to play
    // in January.
    (await nextRequest()).request.flush({ games: [game('2028-01-08T17:00:00Z')] });
    const next = await nextRequest();
    // The start is midnight on 1 February in local time.
    expect(next.query).toMatchObject({ firstLoad: 'false', from: '2028-01-31T23:00:00.000Z' });
    next.request.flush({ games: [game('2028-02-02T17:00:00Z'), game('2028-02-09T17:00:00Z')] });
    await vi.waitFor(() => expect(element.querySelectorAll('app-games-game')).toHaveLength(2));
  });

  it('takes the viewer for "my games", even if an administrator has just seen a profile', async () => {
    const auth = TestBed.inject(AuthService);
    vi.spyOn(auth, 'isLoggedIn').mockReturnValue(true);
    vi.spyOn(auth, 'getId').mockReturnValue('me');
    vi.spyOn(auth, 'isClubAdministrator').mockReturnValue(true);
    // Another user's id is held here, so a path with `me` can only come from the logged-in viewer.
    TestBed.inject(UserService).setData({ id: 'viewed' }, 0);
    open({ isMyGames: true });
    await nextRequest('/users/me/myTeams');
    // The request for the viewer's teams is still unanswered, so the games must not wait for it.
    expect((await nextRequest()).query['sectionId']).toBeUndefined();
  });
});
