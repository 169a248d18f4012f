/*
 * Checks what the API clients keep between calls: when an answer is reused, when it is requested
 * again, and which answer may end up in the shared services. A test calls a client, picks the
 * pending request out of Angular's HttpTestingController by URL or method, and flushes the answer
 * by hand, which gives it control over the order of requests, club changes and answers. Each test
 * starts in club 3 with season type SAP and fails at the end if a request is still unclaimed. The
 * later tests cover how arguments become request bodies and how teams and calendar events are
 * reshaped.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { AbstractType } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import type { CalendarEventRecord, ClubRecord, Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { SeasonsService } from '@core/services/seasons.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { ApiCalendarService } from './api-calendar.service';
import { ApiCountriesService } from './api-countries.service';
import { ApiInjuriesService } from './api-injuries.service';
import { ApiSeasonsService } from './api-seasons.service';
import { ApiSectionsService } from './api-sections.service';
import { ApiSponsorsService } from './api-sponsors.service';
import { ApiTeamsService } from './api-teams.service';
import { ApiUsersService } from './api-users.service';

/**
 * Accepting an abstract type lets this inject HttpTestingController as well. Repeated calls in one
 * test give the same instance, so whatever a client holds survives from call to call.
 */
const client = <T>(type: AbstractType<T>): T => TestBed.inject(type);

/**
 * Sets just the id and the season type, hence the cast. Calling it again with the same id but
 * another type changes the season type without changing the club.
 */
function enterClub(id: Id, seasonType = 'SAP'): void {
  const clubConfig = { seasonTypes: { code: seasonType }, season: null };
  client(ClubsService).setClubData({ id, clubConfig } as unknown as ClubRecord);
}

/** Returns the single pending request for this URL. */
const waiting = (address: string) => client(HttpTestingController).expectOne(environment.api.URL + address);
/**
 * Fails if a request is open that `waiting` has not claimed. After a repeated read it therefore
 * proves that the read was served without the server.
 */
const nothingWaits = () => client(HttpTestingController).verify();

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
  });
  // Has to follow configureTestingModule, because injecting a service closes the module to further
  // configuration.
  enterClub('3');
});

afterEach(() => {
  nothingWaits();
  // The TestBed is rebuilt for the next test, but localStorage outlives it.
  localStorage.clear();
});

describe('seasons', () => {
  // Both seasons run from 2000 to 2999, so either counts as current whenever the test runs; only
  // the ids tell them apart.
  const own = [{ id: '1', start: '2000-01-01T00:00:00.000Z', end: '2999-01-01T00:00:00.000Z' }];
  const others = [{ id: '2', start: '2000-01-01T00:00:00.000Z', end: '2999-01-01T00:00:00.000Z' }];

  it('stay those of the club while another season type is looked at', async () => {
    const seasons = client(ApiSeasonsService);
    seasons.getSeasons().subscribe();
    waiting('/seasons?type=SAP').flush(own);

    // firstValueFrom subscribes at once, which makes the request pending. Awaiting it here would
    // hang, since the answer is flushed on the next line.
    const answer = firstValueFrom(seasons.getSeasons('YEAR'));
    waiting('/seasons?type=YEAR').flush(others);

    expect(await answer).toEqual(others);
    expect(client(SeasonsService).getSeasons()).toEqual(own);
    // No request is claimed for this read or for the current season below. Both must come from the
    // SAP answer held since the start, which the YEAR answer must not have replaced.
    expect(await firstValueFrom(seasons.getSeasons('SAP'))).toEqual(own);
    expect(await seasons.getCurrentSeason()).toEqual(own[0]);
  });

  it('are asked for anew when the club takes another season type', () => {
    const seasons = client(ApiSeasonsService);
    seasons.getSeasons().subscribe();
    waiting('/seasons?type=SAP').flush(own);
    // The club id stays 3, so a cache keyed by club alone would wrongly serve the SAP seasons to
    // the next read.
    enterClub('3', 'YEAR');

    seasons.getSeasons().subscribe();
    waiting('/seasons?type=YEAR').flush(others);
    expect(client(SeasonsService).getSeasons()).toEqual(others);
  });
});

describe('sections', () => {
  // Each entry holds the word for the test title and an operation that must make the held list of
  // sections stale.
  const changes: [string, (sections: ApiSectionsService) => Observable<unknown>][] = [
    ['created', (sections) => sections.createSection({ name: 'Football' })],
    ['changed', (sections) => sections.updateSection({ visibility: false }, ['7', '8'])],
    ['deleted', (sections) => sections.deleteSection('7')],
    ['ordered', (sections) => sections.updateSectionOrder([{ id: '7', ord: 0 }])],
    ['taken out of competitions', (sections) => sections.updateSectionCompetitionSettings([])],
  ];

  it.each(changes)('are fetched once, and again after one is %s', async (_, change) => {
    const sections = client(ApiSectionsService);
    sections.getAllSections().subscribe();
    waiting('/clubs/3/sport_sections').flush({ rows: [{ id: '7' }] });
    // This second read claims no request, so it resolves only if the first answer was kept.
    expect(await firstValueFrom(sections.getAllSections())).toEqual([{ id: '7' }]);

    change(sections).subscribe();
    // A request made during the change still gets the old list, which must not be cached.
    sections.getAllSections().subscribe();
    // Claimed before the change is answered but flushed after it, so the outdated list arrives
    // last. If it were cached, the next read would send nothing and `waiting` would fail.
    const early = waiting('/clubs/3/sport_sections');
    // The five changes use different URLs, so the request is found by not being a GET.
    client(HttpTestingController)
      .expectOne(({ method }) => method !== 'GET')
      .flush({});
    early.flush({ rows: [{ id: '7' }] });

    sections.getAllSections().subscribe();
    // The platform may send null in place of an empty list.
    waiting('/clubs/3/sport_sections').flush({ rows: null });
    // The null was turned into an empty list and kept: this read again sends no request.
    expect(await firstValueFrom(sections.getAllSections())).toEqual([]);
  });
});

describe('an answer that arrives after the club has changed', () => {
  // Each entry holds a title, the URL below the club, and a function that starts the read.
  // getSponsors sends its request at the call, so it needs no subscription.
  const reads: [string, string, () => unknown][] = [
    ['sections', '/sport_sections', () => client(ApiSectionsService).getAllSections().subscribe()],
    ['kinds of injury', '/injury/types', () => client(ApiInjuriesService).getInjuryTypes().subscribe()],
    ['sponsors', '/sponsors/table?sectionId=-1&publicView=true', () => client(ApiSponsorsService).getSponsors()],
    ['sponsor settings', '/sponsor/config', () => client(ApiSponsorsService).getSponsorConfig().subscribe()],
  ];

  it.each(reads)('never stands for the next club: %s', (_, address, read) => {
    read();
    const late = waiting(`/clubs/3${address}`);
    // The club changes while the request of club 3 is still open, so its answer belongs to a club
    // that is no longer current.
    enterClub('4');
    late.flush([{ id: '7' }]);

    read();
    waiting(`/clubs/4${address}`).flush([]);
    // An empty list counts as an answer too: this third read must be served from it, without
    // another request.
    read();
    nothingWaits();
  });
});

it('keeps the roles of the person asked for last', async () => {
  const users = client(ApiUsersService);
  const first = users.getUserRoles('1');
  const second = users.getUserRoles('2');
  // Answered in reverse order: person 2 first, then person 1. Both promises still get their own
  // roles, but the late ADM must not overwrite PLA in UserService, because person 2 was asked for
  // last.
  waiting('/clubs/3/users/2/roles').flush([{ code: 'PLA' }]);
  waiting('/clubs/3/users/1/roles').flush([{ code: 'ADM' }]);

  expect([await first, await second]).toEqual([[{ code: 'ADM' }], [{ code: 'PLA' }]]);
  expect(client(UserService).getUserRoles()).toEqual([{ code: 'PLA' }]);
});

// A list under `id` is sent as `ids`, so ['5', '6'] moves to the other key. A single `id` stays
// where it is, even next to `ids`.
it.each([
  [{ id: ['5', '6'] }, { ids: ['5', '6'] }],
  [
    { ids: ['5'], token: 'x' },
    { ids: ['5'], token: 'x' },
  ],
  [
    { id: '5', ids: ['6'] },
    { id: '5', ids: ['6'] },
  ],
])('mails the registration link to the people named by %j', (given, sent) => {
  client(ApiUsersService).sendMailRegistration(given).subscribe();
  // Claiming the request is enough for the closing check, so it can stay unanswered.
  const { request } = waiting('/clubs/3/registration/mail');
  expect(request.body).toEqual(sent);
});

// The error has to come through the observable; thrown directly by the call, it would escape
// `rejects`. The closing check also proves that no request was sent.
it('asks for no regions or towns without their country', async () => {
  const countries = client(ApiCountriesService);
  await expect(firstValueFrom(countries.getRegions(null))).rejects.toThrow();
  await expect(firstValueFrom(countries.getTowns('724', null))).rejects.toThrow('CountryId or RegionId Not found');
});

// '-1' stands for no number and drops the field, while an empty string and null are sent as they
// are.
it.each([
  ['-1', { id: '7' }],
  ['', { id: '7', memberNumber: '' }],
  [null, { id: '7', memberNumber: null }],
])('sends the member number %j as %j', (memberNumber, body) => {
  client(ApiUsersService).createClubMember('7', memberNumber).subscribe();
  expect(waiting('/clubs/3/member').request.body).toEqual(body);
});

// The id '12,15' names two teams, so neither becomes current. Then '12' fills the gap, and '13'
// leaves it alone because a current team exists by then.
it('makes the single team of a new member the current one when there is none', () => {
  void client(ApiTeamsService).createTeamExistingMember('coaches', '7', '12,15');
  waiting('/clubs/3/teams/12,15/coaches').flush({});
  void client(ApiTeamsService).createTeamNewMember('players', {}, '12');
  waiting('/clubs/3/teams/12/players').flush({});
  void client(ApiTeamsService).createTeamExistingMember('players', '7', '13');
  waiting('/clubs/3/teams/13/players').flush({});
  // Nothing is awaited before this line, so the team must already be set while the answer is being
  // flushed.
  expect(client(TeamService).getTeamId()).toBe('12');
});

it('takes the id and the section of a listed team from the team where its entry lacks them', async () => {
  const team = { id: '12', sectionId: '5' };
  const listed = firstValueFrom(client(ApiTeamsService).getTeams());
  // The first entry lacks both fields and gets '12' and '5' from its team. The second has a
  // sectionId of null, which counts as present and stays null.
  waiting('/clubs/3/teams?visibility=true').flush([{ team }, { team, teamId: '12', sectionId: null }]);
  expect(await listed).toEqual([
    { team, teamId: '12', sectionId: '5' },
    { team, teamId: '12', sectionId: null },
  ]);

  const single = client(ApiTeamsService).getTeam('12');
  waiting('/clubs/3/teams/12').flush({ team, owner: true });
  expect(await single).toEqual({ team, owner: true, teamId: '12', sectionId: '5' });
});

it('turns the trainings of several teams into calendar entries', async () => {
  // An all-day event carries `date` and a timed one `dateTime`; this alone decides whether
  // `allDay` is set on the entry.
  const allDay = { id: 'a', summary: 'Camp', start: { date: '2024-03-05' }, end: { date: '2024-03-06' } };
  const timed = {
    id: 'b',
    summary: 'Training',
    start: { dateTime: '2024-03-05T18:30:00+01:00' },
    end: { dateTime: '2024-03-05T20:00:00+01:00' },
  };
  // Only team 13 is given a colour, so the entry of team 12 must come out without one.
  const entries = client(ApiCalendarService).loadEventsOfType('trainings', ['12', '13'], 'from', 'to', {
    13: { color: '#ff0000' },
  });
  waiting('/clubs/3/calendar/events/optimize/final?type=trainings&teams=12,13&start=from&end=to').flush([
    { teamId: '12', googleId: 'calendar-12', events: [allDay] },
    { teamId: '13', googleId: 'calendar-13', events: [timed] },
  ]);

  // The original event is kept whole next to the ids of its team and calendar, and the plural
  // 'trainings' of the request becomes 'training'.
  const propsOf = (teamId: Id, calendarEvent: CalendarEventRecord) => ({
    teamId,
    calendarId: `calendar-${teamId}`,
    eventType: 'training',
    calendarEvent,
  });
  expect(await entries).toEqual([
    {
      id: 'a',
      title: 'Camp',
      start: '2024-03-05',
      end: '2024-03-06',
      allDay: true,
      extendedProps: propsOf('12', allDay),
    },
    {
      id: 'b',
      title: 'Training',
      start: '2024-03-05T18:30:00+01:00',
      end: '2024-03-05T20:00:00+01:00',
      color: '#ff0000',
      extendedProps: propsOf('13', timed),
    },
  ]);
});
