/*
 * Checks the rules of the team step and the merged team list of a group by calling the functions
 * directly, with no component or server. Each row of the table names clubs of `clubs` by their
 * keys, and the expected rules are `usual` with the row's differences laid over it. A row
 * therefore states just what is special about its case, plus `sectionIds`, which has no usual
 * value.
 */
import type { AssociatedTeamRecord } from '@core/records';
import { associationRules, hostOf } from './association-rules';
import type { Club } from './association-rules';
import { listedTeams } from './group-teams';

/**
 * The second section is of another sport than the '18' asked for below, so it would show up in
 * `sectionIds` if the filter by sport were lost.
 */
const sections = (id: string) => [
  { id, sportId: '18' },
  { id: 'other sport', sportId: '22' },
];
/**
 * `organizer` has `club` as its parent, which `lacksSection` and `offersSection` depend on;
 * `rival` is unrelated to it, and `bare` has no sections, which leads to '-1'.
 */
const clubs = {
  club: { id: '1', type: 'CLB', section: sections('c') },
  organizer: { id: '2', type: 'ORG', clubParent: '1' },
  rival: { id: '3', type: 'CLB', section: sections('r') },
  bare: { id: '4', type: 'CLB' },
} satisfies Record<string, Club>;

const usual = {
  presetSection: null,
  lacksSection: false,
  offersSection: false,
  canCreateTeam: true,
  takesAnyTeam: false,
};

describe('the team step', () => {
  it.each([
    // Super administrator, current club, chosen club, the host's sections; then the host and what differs from the usual.
    [false, 'club', 'rival', ['c'], 'club', { sectionIds: ['r'] }],
    [false, 'club', 'bare', ['c'], 'club', { sectionIds: ['-1'] }],
    [false, 'club', 'club', ['c'], 'club', { sectionIds: ['c'], presetSection: 'c' }],
    [false, 'club', 'club', [], 'club', { sectionIds: ['c'], canCreateTeam: false }],
    [true, 'club', 'bare', [], 'bare', { sectionIds: ['-1'], takesAnyTeam: true }],
    [true, 'club', 'rival', ['r'], 'rival', { sectionIds: ['r'], presetSection: 'r', takesAnyTeam: true }],
    [true, 'organizer', 'rival', ['a', 'b'], 'organizer', { sectionIds: ['r', 'a', 'b'], presetSection: 'a' }],
    [false, 'organizer', 'club', [], 'organizer', { sectionIds: ['c'], lacksSection: true }],
    [false, 'organizer', 'club', ['a'], 'organizer', { sectionIds: ['c', 'a'], presetSection: 'a' }],
    [
      false,
      'organizer',
      'club',
      ['a', 'b'],
      'organizer',
      { sectionIds: ['c', 'a', 'b'], presetSection: 'a', offersSection: true },
    ],
  ] as const)(
    'super %s at %s, choosing %s, with sections %j',
    (isSuper, current, chosen, hostSections, host, rules) => {
      const association = { isSuper, currentClub: clubs[current], club: clubs[chosen], sportId: '18' };
      expect(hostOf(association)).toBe(clubs[host]);
      expect(associationRules(association, hostSections)).toEqual({ ...usual, ...rules });
    },
  );
});

describe('the teams offered for a group', () => {
  it('come once each, and include a member that has left the competition', () => {
    const entries = (...ids: string[]) => ids.map((id) => ({ teamId: id, team: { id } }) as AssociatedTeamRecord);
    // '1' is in both lists and keeps its place among the group's teams; the two entries of '3'
    // become one.
    expect(listedTeams(entries('1', '2', '3', '3'), entries('9', '1')).map(({ id }) => id)).toEqual([
      '2',
      '3',
      '9',
      '1',
    ]);
  });
});
