/*
 * Checks how a chosen competition is kept, replaced or dropped as pages follow one another.
 */
import type { TeamEvents } from '@core/services/team.service';
import { nextScope } from './team-scope';

const change = (section: string, competition?: string) =>
  ({
    season: { id: '1' },
    section: { id: section },
    competition: competition && { id: competition },
  }) as TeamEvents['change'];

describe('nextScope', () => {
  it.each([
    ['no competition', change('2'), '7'],
    ['another competition', change('2', '8'), '8'],
    ['all competitions', change('2', '-1'), null],
    ['another section', change('3'), null],
  ])('after competition 7, a page that names %s', (_what, next, competitionId) => {
    // The first change only fixes season 1 and section 2, since a competition is ignored in a
    // change that alters either of them. The second change can then set 7.
    const scope = nextScope(nextScope(null, change('2')), change('2', '7'));
    expect(nextScope(scope, next).competitionId).toBe(competitionId);
  });
});
