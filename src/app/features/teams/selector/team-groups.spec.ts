import type { TeamRecord } from '@core/records';
import { competitionGroups, sectionOf } from './team-groups';

const sections = ['1', '2', '3'].map((id) => ({ id, name: `Section ${id}` }));

it.each([
  [{ sectionId: '2' }, true, '2'],
  [{ sectionId: 'hidden' }, true, '1'],
  [{ seasonId: '5' }, true, '1'],
  [{ seasonId: '5' }, false, undefined],
  [{}, false, '1'],
])('the query %j (on opening: %s) selects the section %s', (query, isOpening, id) => {
  expect(sectionOf(query, sections, isOpening)?.id).toBe(id);
});

it.each([
  [sections.slice(1, 2), { 'Section 2': 'b c' }],
  [sections, { 'Section 1': 'a', 'Section 2': 'b', '': 'c' }],
])("keeps a competition's teams that have no section", (shown, expected) => {
  const teams = [{ id: 'b', teamClub: { sectionId: '2' } }, { id: 'a', teamClub: { sectionId: '1' } }, { id: 'c' }];
  const groups = competitionGroups(teams as TeamRecord[], shown);
  expect(groups.map(({ name, teams }) => [name, teams.map(({ id }) => id).join(' ')])).toEqual(
    Object.entries(expected),
  );
});
