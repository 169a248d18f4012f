/*
 * Checks the two pure functions behind the tabs of a game with tables of cases: which tab is
 * opened for a wish and a set of facts, and how a statistics link is treated.
 */
import { pickTab, statisticsOf } from './game-tabs';
import type { GameTab, TabFacts } from './game-tabs';

describe('the tabs of a game', () => {
  it.each<[GameTab | null, Partial<TabFacts>, GameTab]>([
    [null, { hasStatistics: true }, 'stadistics'],
    ['stadistics', {}, 'competition'],
    [null, { showsStandings: false }, 'map'],
    [null, { hiddenIds: ['standings'] }, 'map'],
    ['competition', { hasStatistics: true, showsStandings: false }, 'map'],
    ['competition', { showsStandings: false, hiddenIds: ['map', 'publications'] }, 'photos'],
    ['map', { hiddenIds: ['map'] }, 'competition'],
    ['videos', {}, 'videos'],
    [null, { showsStandings: false, hiddenIds: ['map', 'publications', 'photos', 'albumes', 'videos'] }, 'map'],
  ])('%s with %j ends on %s and stays there', (wanted, changes, expected) => {
    // Each row names only what differs from a game without statistics, with public standings and
    // no hidden tabs.
    const facts = { hasStatistics: false, showsStandings: true, hiddenIds: [], ...changes };
    expect(pickTab(wanted, facts)).toBe(expected);
    // Asking for the resulting tab must give it again, or the guard would redirect without end.
    // This holds even in the last row, where `map` is merely the fallback.
    expect(pickTab(expected, facts)).toBe(expected);
  });

  it.each([
    ['https://stats.example/1', true],
    ['http://stats.example/1', false],
    [' JavaScript:alert(1)', undefined],
    ['https-not-a-link', undefined],
  ])('frames, links or drops %s', (link, isFramed) => {
    // A dropped link is null, which the optional chaining turns into undefined.
    expect(statisticsOf(link)?.isFramed).toBe(isFramed);
  });
});
