/*
 * Checks which shortcuts `bottomItems` picks for each kind of club, and in which order. Each row
 * starts from a club that meets every condition for games and changes one thing, so a failing row
 * points to one rule.
 */
import type { SportRecord } from '@core/records';
import { bottomItems } from './bottom-items';
import type { BottomClub } from './bottom-items';

/**
 * Sport 18 has competitions and sport 24 has none, so the section's sport alone can decide the
 * outcome.
 */
const sports = [
  { id: '18', competition: true },
  { id: '24', competition: false },
] as SportRecord[];
const section = [{ sportId: '18', hasCompetition: true }];
const active: Omit<BottomClub, 'type'> = {
  section,
  clubModules: { competition: 'active' },
  clubConfig: { gamesMenuActivation: true },
};

describe('the shortcuts at the foot', () => {
  it.each<[string, BottomClub | null, string]>([
    ['no club', null, 'home more'],
    ['a club that plays', { type: 'CLB', ...active }, 'home games teams more'],
    ['a federation', { type: 'FED', ...active }, 'home games clasification more'],
    [
      'games switched off',
      { type: 'CLB', ...active, clubConfig: { gamesMenuActivation: false } },
      'home groups photos more',
    ],
    [
      'a sport without games',
      { type: 'CLB', ...active, section: [{ sportId: '24', hasCompetition: true }] },
      'home groups photos more',
    ],
    ['no sections', { type: 'CLB', section: [] }, 'home photos contact more'],
    ['an old club without sections', { type: 'CLB', section: null }, 'home photos contact more'],
    ['a union of federations', { type: 'KVO', ...active }, 'home federations videos more'],
  ])('suit %s', (_case, club, names) => {
    const items = bottomItems(club, sports);
    // Reduces a title such as global.navbar.bottom.games to games, so names and order are
    // compared, but not links or icons.
    expect(items.map(({ title }) => title.split('.').at(-1)).join(' ')).toBe(names);
  });
});
