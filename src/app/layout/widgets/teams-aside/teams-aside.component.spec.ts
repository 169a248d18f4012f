/*
 * Checks the side list of teams in two parts: first `nextScope` alone, with plain objects, and
 * then the component against a fake HTTP backend. The shared set-up broadcasts a season, answers
 * the two requests that this causes and waits for the list. Each component test therefore starts
 * from a loaded list in which team 1 is a favourite, and reads rows and stars from the DOM.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubRecord, SeasonRecord, SportSectionRecord, TeamRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import type { TeamEvents } from '@core/services/team.service';
import { nextScope } from './team-scope';
import type { TeamScope } from './team-scope';
import { TeamsAsideComponent } from './teams-aside.component';

const season = { id: '2' } as SeasonRecord;
const section = (id: string, visibility = true) => ({ id, name: `Sección ${id}`, visibility }) as SportSectionRecord;

describe('the scope of the listed teams', () => {
  const basket = section('101');
  const shown: TeamScope = { season, section: basket, competitionId: null };
  type Change = TeamEvents['change'];

  // A new season or section starts over without a competition, even if the change names one: the
  // first row asks for 7 and gets null.
  it.each<[string, TeamScope | null, Change, TeamScope]>([
    ['a first season', null, { season, competition: { id: '7' } }, { season, section: undefined, competitionId: null }],
    [
      'another competition',
      shown,
      { season, section: basket, competition: { id: '7' } },
      { ...shown, competitionId: '7' },
    ],
    [
      'all competitions',
      { ...shown, competitionId: '7' },
      { season, section: basket, competition: { id: '-1' } },
      shown,
    ],
    [
      'no section any more',
      { ...shown, competitionId: '7' },
      { season },
      { season, section: undefined, competitionId: null },
    ],
  ])('follows %s', (_name, scope, change, next) => {
    expect(nextScope(scope, change)).toEqual(next);
  });

  it('stays the same, and loads nothing, when a page repeats itself', () => {
    // `toBe` compares references. The id -1 becomes null, which equals the present
    // `competitionId`, so the same object comes back and a signal that holds it notifies nobody.
    expect(nextScope(shown, { season, section: basket, competition: { id: '-1' } })).toBe(shown);
  });
});

describe('TeamsAsideComponent', () => {
  let fixture: ComponentFixture<TeamsAsideComponent>;
  let http: HttpTestingController;

  const team = (id: string, sectionId: string) => ({ team: { id, name: `Team ${id}`, sectionId } as TeamRecord });
  // White space is collapsed so that the expected texts do not depend on the layout of the
  // template.
  const names = () =>
    [...fixture.nativeElement.querySelectorAll('li a')].map((row: HTMLElement) =>
      row.textContent?.replace(/\s+/g, ' ').trim(),
    );
  // The first star belongs to team 2, because section 102 comes first. Team 2 is not among the
  // favourites, so its star starts off.
  const star = () => fixture.nativeElement.querySelector('li button') as HTMLButtonElement;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideRouter([]), provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    // The sections are out of numeric order and 103 is not visible, so the expected rows prove
    // both the order and the omission.
    const sections = [section('102'), section('103', false), section('101')];
    TestBed.inject(ClubsService).setClubData({ id: '1', section: sections } as ClubRecord);
    vi.spyOn(TestBed.inject(AuthService), 'isLoggedIn').mockReturnValue(true);
    http = TestBed.inject(HttpTestingController);
    fixture = TestBed.createComponent(TeamsAsideComponent);
    TestBed.tick();
    // The component has subscribed by now. The tick after the broadcast lets the list start its
    // requests, which `expectOne` must find.
    TestBed.inject(TeamService).broadcast('change', { season });
    TestBed.tick();
    // Both requests need an answer, because `forkJoin` emits only when each of them has completed.
    http.expectOne(({ url }) => url.includes('/teams')).flush([team('1', '101'), team('2', '102'), team('3', '103')]);
    http.expectOne(({ url }) => url.endsWith('/favTeams')).flush(['1']);
    await fixture.whenStable();
  });

  it('lists the teams by the order of the public sections, and finds them', async () => {
    expect(names()).toEqual(['Team 2 Sección 102', 'Team 1 Sección 101']);
    fixture.nativeElement.querySelector('header button').click();
    await fixture.whenStable();
    const box = fixture.nativeElement.querySelector('input') as HTMLInputElement;
    // Neither the leading space nor the missing accent may matter: the filter is trimmed, and
    // `plainText` is applied to both sides.
    box.value = ' seccion 101';
    box.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    expect(names()).toEqual(['Team 1 Sección 101']);
  });

  it('turns a star at once, and back when the platform refuses', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    star().click();
    // Renders while the request is still open, so a pressed star can only come from the change
    // made ahead of the answer.
    TestBed.tick();
    expect(star().ariaPressed).toBe('true');
    const request = http.expectOne({ method: 'POST', url: 'http://localhost:4201/clubs/1/teams/2/fans' });
    request.flush(null, { status: 500, statusText: 'Error' });
    // The star goes back only after the awaited `attempt` has settled, which is later than the
    // flush, hence the polling.
    await vi.waitFor(() => expect(star().ariaPressed).toBe('false'));
  });
});
