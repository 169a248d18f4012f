/*
 * Checks how stored records become choices, how ticking one box affects the others, and what is
 * sent in the end. The tests share one organizer, `stored`, and can do so because the functions
 * under test return copies.
 */
import type { CompetitionRecord, OrganizationRecord, SeasonRecord } from '@core/records';
import { merge } from '@shared/forms/merge';
import {
  boxesOf,
  changeActive,
  changeCompetition,
  classificationSettings,
  derived,
  isMixed,
  organizerChoice,
  withBoxes,
} from './standings-choices';

const organizer = {
  id: '7',
  showClassification: false,
  organizationSeasonClassification: [{ seasonId: '1' }, { seasonId: '2' }],
} as OrganizationRecord;
const season = (id: string, ...competitions: string[]) => ({
  season: { id } as SeasonRecord,
  competitions: competitions.map((id) => ({ id, showClassification: true }) as CompetitionRecord),
});
/**
 * Season 0 has no competitions and drops out. Seasons 1 and 2 remain, both hidden and with the
 * master off, although all their competitions are on.
 */
const stored = organizerChoice(organizer, [season('0'), season('1', 'a', 'b'), season('2', 'c')])!;

describe('the standings that an organizer shows', () => {
  it('leaves out an organizer without competitions', () => {
    expect(organizerChoice(organizer, [season('0')])).toBeNull();
  });

  it('derives the master and the season on screen, but no other season', () => {
    // All competitions are on, so the master and season 1 turn true. Season 2 is not on screen and
    // keeps its stored false.
    const { allActive, seasons } = derived(stored);
    expect([allActive, ...seasons.map(({ showSeason }) => showSeason)]).toEqual([true, true, false]);
  });

  it('keeps the competition that somebody else has switched off meanwhile', () => {
    const ofOther = changeCompetition(stored, 'a', false);
    const [known, typed, present] = [stored, changeCompetition(stored, 'b', false), ofOther].map((one) =>
      boxesOf([one]),
    );
    // The typed boxes switch off `b`, the present ones `a`. Each side changed a different box, so
    // the merge keeps both changes.
    const [{ seasons }] = withBoxes([ofOther], merge({ stored: known, shown: known, typed, present }).values);
    expect(seasons[0].competitions.map(({ hasClass }) => hasClass)).toEqual([false, false]);
  });

  it('shows a season again whose competition is unticked and ticked again', () => {
    const earlier = { ...stored, season: '1' };
    const again = changeCompetition(changeCompetition(earlier, 'a', false), 'a', true);
    // The comparison is with `derived(earlier)` because `earlier` itself still has the master and
    // season 1 off.
    expect(again).toEqual(derived(earlier));
  });

  it('switches off every season with the master, which is mixed once a competition is on again', () => {
    // The master first turns `a`, `b` and `c` off, then `b` comes on alone. Season 1 stays hidden
    // because `a` is still off.
    const choice = changeCompetition(changeActive(stored, false), 'b', true);
    expect(isMixed(choice.seasons)).toBe(true);
    expect(classificationSettings(choice)).toEqual({
      organizationId: '7',
      hasFullClass: false,
      competitionSeasons: [
        {
          seasonId: '1',
          showSeason: false,
          competition: [
            { competitionId: 'a', hasClass: false },
            { competitionId: 'b', hasClass: true },
          ],
        },
        { seasonId: '2', showSeason: false, competition: [{ competitionId: 'c', hasClass: false }] },
      ],
    });
  });
});
