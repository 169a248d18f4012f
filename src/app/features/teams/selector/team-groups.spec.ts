/*
 * Checks how a query picks a section and how a competition's teams are grouped.
 */
import type { TeamRecord } from '@core/records';
import { competitionGroups, sectionIn } from './team-groups';

const sections = ['1', '2', '3'].map((id) => ({ id, name: `Section ${id}` }));

// The same query with only a season selects nothing on opening, but "all" ('-1') later.
it.each([
  [{ sectionId: '2' }, true, '2'],
  [{ sectionId: 'hidden' }, true, undefined],
  [{ seasonId: '5' }, true, undefined],
  [{ seasonId: '5' }, false, '-1'],
  [{}, false, undefined],
])('the query %j (on opening: %s) selects the section %s', (query, isOpening, id) => {
  expect(sectionIn(query, sections, isOpening)).toBe(id);
});

it.each([
  [sections.slice(1, 2), { 'Section 2': 'b c' }],
  [sections, { 'Section 1': 'a', 'Section 2': 'b', '': 'c' }],
])("keeps a competition's teams that have no section", (shown, expected) => {
  // Team c has no section. With Section 2 alone it joins b, and a drops out; with three sections
  // it forms the nameless last group, and the empty Section 3 disappears.
  const teams = [{ id: 'b', teamClub: { sectionId: '2' } }, { id: 'a', teamClub: { sectionId: '1' } }, { id: 'c' }];
  const groups = competitionGroups(teams as TeamRecord[], shown);
  expect(groups.map(({ name, teams }) => [name, teams.map(({ id }) => id).join(' ')])).toEqual(
    Object.entries(expected),
  );
});
