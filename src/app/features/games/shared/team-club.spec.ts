/*
 * Checks who may open the page of a team, given its club, its section and its visibility. Each
 * case runs the rule twice, for a visitor and for a member of staff, with the current club fixed
 * to "1".
 */
import { TestBed } from '@angular/core/testing';
import type { TeamRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { injectTeamPageRule } from './team-club';

const listed = { clubId: '1', sectionId: '3', visibility: true };

// The visibility in `teamClub` outweighs that of the team itself, as the fourth case shows. Hiding
// a team shuts out visitors only, but a missing section shuts out staff too.
it.each([
  ['of the club', { ...listed, teamClub: listed }, [true, true]],
  ['of the club that lacks its link', listed, [true, true]],
  ['of the club that only names it', { club: { id: '1' } }, [true, true]],
  ['that is hidden', { ...listed, teamClub: { ...listed, visibility: false } }, [false, true]],
  ['that is hidden and lacks its link', { ...listed, visibility: false }, [false, true]],
  ['that the club has deleted', { ...listed, sectionId: null }, [false, false]],
  ['of another club', { clubId: '2', teamClub: { ...listed, clubId: '2' } }, [false, false]],
  ['of another club without a link', { clubId: '2', club: { id: '2' } }, [false, false]],
])('visitors and staff may open the page of a team %s: %o', (_, team, expected) => {
  // The visitor comes first, so [false, true] means staff only. The test module is reset because
  // each pass needs its own `AuthService`.
  const leads = [false, true].map((isStaff) => {
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: AuthService, useValue: { hasSomeRole: () => isStaff } },
        { provide: ClubsService, useValue: { getClubId: () => '1' } },
      ],
    });
    // The rule injects its services when it is created, hence the injection context. The cast is
    // needed because the cases hold only a few fields of a team.
    return TestBed.runInInjectionContext(injectTeamPageRule)(team as unknown as TeamRecord);
  });
  expect(leads).toEqual(expected);
});
