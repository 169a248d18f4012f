/*
 * Tests the weekly games widget through its rendered page, with the HTTP backend replaced by a
 * testing controller. A test opens the widget on a date, takes the waiting requests, answers them
 * and compares the header and the rows. Club, locale and sections are set before the component is
 * created, because its first request depends on them.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import type { ClubRecord, GameRecord, SportSectionRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { InitializeMomentService } from '@core/services/initialize-moment.service';
import { SectionsService } from '@core/services/sections.service';
import { GamesWidgetComponent } from './games-widget.component';

/**
 * Holds only the wording that the tests compare. A key left out is rendered as the key itself,
 * which is why one row below ends in "module.games.absent_abv".
 */
const texts = {
  module: {
    games: {
      description_week: '{{dayFrom}}-{{dayTo}} {{month}}',
      num_game: '{{number}} game',
      num_games: '{{number}} games',
      no_matches_day: 'no games',
    },
  },
};

/**
 * Has the active module and the setting that showsGamesWidget demands; without either of them the
 * widget requests nothing.
 */
const club = {
  id: '1',
  clubModules: { competition: 'active' },
  clubConfig: { gamesWidgetActivation: true },
} as ClubRecord;
/**
 * Being visible, this section is taken from SectionsService, so no request for all sections comes
 * first.
 */
const section = { id: '101', visibility: true, hasCompetition: true } as SportSectionRecord;

/** A game at that local time, named after its home team. */
function game(name: string, date: Date, more: Partial<GameRecord> = {}): GameRecord {
  // The name doubles as the team id, so that a test can refer to a team by the same letter in the
  // team lists and in the rows.
  const team = { id: name, name } as GameRecord['localTeam'];
  const scores = { localScore: null, visitorScore: null, localNotShowed: false, visitorNotShowed: false };
  const visitorTeam = { id: 'x', name: 'Guests' } as GameRecord['localTeam'];
  // The extra fields are spread last, so they replace the defaults even where their value is
  // undefined.
  return {
    ...{ id: name, date: date.toISOString(), status: 'pending', ...scores },
    ...{ localTeam: team, localTeamId: team.id, visitorTeam, visitorTeamId: 'x', ...more },
  } as GameRecord;
}

describe('GamesWidgetComponent', () => {
  let fixture: ComponentFixture<GamesWidgetComponent>;
  let http: HttpTestingController;

  const text = (selector: string) =>
    fixture.nativeElement.querySelector(selector)?.textContent.replace(/\s+/g, ' ').trim();
  /** Returns the day headings and the text of each game. */
  const rows = () =>
    [...fixture.nativeElement.querySelectorAll('h3, .game')].map(
      (row: HTMLElement) =>
        [...row.querySelectorAll('.name, .score, time')].map((word) => word.textContent).join(' ') || row.textContent,
    );
  // Matching also removes the requests from the controller, so a second call returns only those
  // sent since. A test must keep the ones it still wants to answer.
  const asked = () => http.match(({ url }) => url.includes('/games?'));
  // Arrow 0 goes to the previous week, 1 to the next. The tick sends the request but does not wait
  // for its answer, which the test gives later.
  const press = async (arrow: 0 | 1) => {
    fixture.nativeElement.querySelectorAll('.header button')[arrow].click();
    TestBed.tick();
  };

  async function open(firstDate: Date, sections = [section]): Promise<void> {
    TestBed.inject(SectionsService).setSections(sections);
    fixture = TestBed.createComponent(GamesWidgetComponent);
    fixture.componentRef.setInput('firstDate', firstDate.toISOString());
    TestBed.tick();
  }

  // The wait lets the answer pass through the resource and be rendered before the test reads the
  // page.
  async function answer(request: ReturnType<typeof asked>[number], ...games: GameRecord[]): Promise<void> {
    request.flush({ games });
    await fixture.whenStable();
  }

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideRouter([]), provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    const translate = TestBed.inject(TranslateService);
    // The texts are English while the dates use the Spanish locale, whose weeks begin on Monday
    // and whose month names the tests expect.
    translate.setTranslation('en', texts);
    translate.use('en');
    await TestBed.inject(InitializeMomentService).loadLocale('es-ES');
    TestBed.inject(ClubsService).setClubData(club);
    http = TestBed.inject(HttpTestingController);
  });

  it('asks for the local week and shows its games under their days', async () => {
    // A Sunday: the week began on Monday.
    await open(new Date(2026, 2, 8, 12));
    const [request] = asked();
    const query = new URL(request.request.urlWithParams).searchParams;
    expect(query.get('from')).toBe(new Date(2026, 2, 2).toISOString());
    // The end is the next week's local midnight less one millisecond, so Monday the 9th stays out.
    expect(query.get('to')).toBe(new Date(2026, 2, 8, 23, 59, 59, 999).toISOString());
    expect(query.get('sectionId')).toBe('101');

    // A score of 0 must be printed and not be taken for a missing one.
    const played = { status: 'finished', localScore: 0, visitorNotShowed: true } as const;
    const withoutScores = { localScore: undefined, visitorScore: undefined };
    // The games arrive out of order to show that the rows are sorted by day and time. Midnight at
    // +01:00 is expected to show no time.
    await answer(
      request,
      game('Late', new Date(2026, 2, 3, 23, 30), withoutScores),
      game('Untimed', new Date('2026-03-02T00:00+01:00')),
      game('Played', new Date(2026, 2, 3, 9), played),
    );
    expect(text('.header p')).toBe('2-8 mar - 3 games');
    expect(rows()).toEqual([
      'Lunes 2 marzo',
      'Untimed Guests',
      'Martes 3 marzo',
      'Played 0 Guests module.games.absent_abv',
      'Late Guests 23:30',
    ]);
  });

  // At 23:00 UTC it is still Sunday evening in the Canary Islands, yet the week of the 9th is
  // expected, because it is midnight on Monday at +01:00. Half an hour earlier it is Sunday in
  // both places.
  it.each([
    ['Europe/Madrid', '2026-03-08T23:00:00.000Z', '9-15 mar'],
    ['Atlantic/Canary', '2026-03-08T23:00:00.000Z', '9-15 mar'],
    ['Atlantic/Canary', '2026-03-08T22:30:00.000Z', '2-8 mar'],
    ['America/Bogota', '2026-03-09T05:00:00.000Z', '9-15 mar'],
  ])('in %s, opens beside the game of %s on its week, %s', async (zone, date, week) => {
    // The zone has to change before the widget works out its first week.
    vi.stubEnv('TZ', zone);
    await open(new Date(date));
    expect(text('.header p')).toBe(week);
  });

  it('never shows the games of another week than the one named, however fast the arrows are pressed', async () => {
    await open(new Date(2026, 2, 4));
    await answer(asked()[0], game('First', new Date(2026, 2, 4, 18)));
    // While a week loads, each step counts from the week last asked for: from 2-8 to 9-15, on to
    // 16-22, and back to 9-15. Every new request cancels the one before, so only the third can
    // still be answered.
    await press(1);
    await press(1);
    await press(0);
    const requests = asked();
    expect(text('.header p')).toBe('9-15 mar');
    expect(requests.map(({ cancelled }) => cancelled)).toEqual([true, true, false]);
    expect(rows()).toEqual([]);
    // The platform may send null in place of an empty list.
    requests[2].flush({ games: null });
    await fixture.whenStable();
    expect(text('.header p')).toBe('9-15 mar');
    expect(text('.games')).toBe('no games');
  });

  it('follows the first answer to the nearest week with games, and steps on from there', async () => {
    await open(new Date(2026, 2, 4));
    const [first] = asked();
    expect(first.request.urlWithParams).toContain('firstLoad=true');
    // The request was for 2-8 March, but a first answer may lie further on. The widget takes its
    // week from the first game, Saturday the 28th.
    await answer(first, game('Later', new Date(2026, 2, 28, 18)));
    expect(text('.header p')).toBe('23-29 mar - 1 game');
    // This step crosses a daylight saving change.
    await press(1);
    const [next] = asked();
    expect(next.request.urlWithParams).toContain('firstLoad=false');
    expect(next.request.urlWithParams).toContain(encodeURIComponent(new Date(2026, 2, 30).toISOString()));
    // An empty answer no longer moves the widget to another week, so it stays on the one from 30
    // March and the next step leads back to the 23rd. That request remains open, hence a header
    // without a count.
    await answer(next);
    await press(0);
    expect(text('.header p')).toBe('23-29 mar');
  });

  it('lists the games of the own and the followed teams', async () => {
    const auth = TestBed.inject(AuthService);
    // Must come before opening, since the team lists are requested only for a logged-in user.
    vi.spyOn(auth, 'isLoggedIn').mockReturnValue(true);
    await open(new Date(2026, 2, 4));
    const [request] = asked();
    // Own teams come as an object keyed by id, followed ones as an array. The week appears only
    // after both lists and the games have been answered.
    http.expectOne(({ url }) => url.endsWith('/myTeams')).flush({ A: {} });
    http.expectOne(({ url }) => url.endsWith('/favTeams')).flush(['C']);
    const day = (date: number) => new Date(2026, 2, date, 18);
    await answer(request, game('A', day(4)), game('B', day(4)), game('C', day(5)));
    fixture.nativeElement.querySelectorAll('[role=tab]')[1].click();
    await fixture.whenStable();
    expect(rows()).toEqual(['Miércoles 4 marzo', 'A Guests 18:00', 'Jueves 5 marzo', 'C Guests 18:00']);
  });

  it('can be tried again after a failure', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    await open(new Date(2026, 2, 4));
    asked()[0].flush(null, { status: 500, statusText: 'Error' });
    await fixture.whenStable();
    fixture.nativeElement.querySelector('app-load-failed button').click();
    TestBed.tick();
    // The failed request has already been taken out, so the first one here is the retry.
    await answer(asked()[0], game('Again', new Date(2026, 2, 4, 18)));
    expect(rows()).toContain('Again Guests 18:00');
  });

  it('does not show without a section that competes', async () => {
    // With no section left, the load ends in null without asking for games, and that null hides
    // the widget.
    await open(new Date(2026, 2, 4), [{ ...section, hasCompetition: false }]);
    await fixture.whenStable();
    expect(asked()).toEqual([]);
    expect(fixture.nativeElement.hidden).toBe(true);
  });
});
