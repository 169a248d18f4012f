/*
 * Gives every column the same width and compares the keys of the columns in each printed part.
 */
import { columnChoices, shownColumns } from './columns';
import { paperParts } from './paper-parts';
import type { TableConfigPrototype } from './table-settings';

const answers = ['a', 'b', 'c', 'd', 'e', 'f'];
const settings: TableConfigPrototype = {
  columns: {
    actions: { type: 'custom' },
    name: { title: 'name' },
    unused: { title: 'unused' },
    ...Object.fromEntries(answers.map((title) => [title, { title }])),
    member: { title: 'member', type: 'bool' },
  },
};
const columns = shownColumns(settings, columnChoices(settings));
/**
 * `false` counts as a value, so `member` is printed; "-" and null do not, so `unused` is dropped.
 * One filled row is enough to keep a column.
 */
const rows = [
  { name: 'Ana', unused: '-', ...Object.fromEntries(answers.map((key) => [key, 'x'])), member: false },
  { name: 'Leo', unused: null, a: '', member: false },
];
const split = (width: number, printed = rows) =>
  paperParts(
    columns,
    columns.map(() => width),
    printed,
  ).map((part) => part.map(({ key }) => key).join(' '));

it('continues a table that is wider than a page, with the names of the rows and without empty columns', () => {
  expect(split(115)).toEqual([]);
  expect(split(140)).toEqual(['name a b c d e f member']);
  // Five columns of 200 take 1000 of the 1150 available, and a sixth would need 1200. A width of
  // 900 is capped at 200 and splits alike.
  expect(split(200)).toEqual(['name a b c d', 'name e f member']);
  expect(split(900)).toEqual(split(200));
});

it('repeats another column where a row has no name', () => {
  // One unnamed row is enough to repeat `a` in all parts.
  expect(split(200, [...rows, { ...rows[0], name: '-' }])).toEqual(['name a b c d', 'name a e f member']);
});
