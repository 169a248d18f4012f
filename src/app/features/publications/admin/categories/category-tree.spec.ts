/*
 * Checks the tree functions on one small two-level tree: flattening, sending the order, moving by
 * pointer or key, and choosing what may be removed. The move tests first ask for a place, then
 * apply it with moved and compare the result as a short string.
 */
import { flatList, moved, orderOf, placeBy, placeOver, removable } from './category-tree';
import type { CategoryRow } from './category-tree';

const row = (id: string, ...children: CategoryRow[]): CategoryRow => ({
  ...{ id, name: id, description: null, slug: id, show: true, numPublications: 0 },
  children,
});
/**
 * Shared by all tests, so moved must return a new tree: later cases still expect a1 under A after
 * earlier ones took it out.
 */
const tree = [row('A', row('a1'), row('a2')), row('B'), row('C', row('c1'))];
/**
 * Writes children in brackets after their parent, so the tree above reads A(a1 a2) B C(c1).
 */
const written = (rows: readonly CategoryRow[]): string =>
  rows.map(({ id, children }) => (children.length ? `${id}(${written(children)})` : id)).join(' ');

it('tells the platform the order with the parents of sub-categories', () => {
  expect(flatList(tree).map(({ name }) => name)).toEqual(['A', '— a1', '— a2', 'B', 'C', '— c1']);
  const toTop = moved(tree, 'a1', { target: 'B', side: 'before' });
  expect(orderOf(toTop)).toEqual([
    { id: 'A' },
    { id: 'a2', categoryParent: 'A' },
    { id: 'a1' },
    { id: 'B' },
    { id: 'C' },
    { id: 'c1', categoryParent: 'C' },
  ]);
});

// The number is the pointer's height within the line, from 0 at the top to 1 at the bottom. B at
// 0.5 takes a1 in, but A has children of its own and lands after B instead, which keeps the tree
// at two levels.
it.each([
  ['a sub-category over the edge of a category', 'a1', 'B', 0.1, 'A(a2) a1 B C(c1)'],
  ['a sub-category into the middle of a category', 'a1', 'B', 0.5, 'A(a2) B(a1) C(c1)'],
  ['a sub-category beside another one', 'a1', 'c1', 0.9, 'A(a2) B C(c1 a1)'],
  ['a category without sub-categories below a line with some', 'B', 'A', 0.9, 'A(a1 a2 B) C(c1)'],
  ['a category with sub-categories into another one', 'A', 'B', 0.5, 'B A(a1 a2) C(c1)'],
  ['a category with sub-categories among those of another', 'A', 'c1', 0.1, 'B C(c1) A(a1 a2)'],
  ['a category onto its own sub-category', 'A', 'a2', 0.5, null],
])('drops %s', (_, dragged, over, depth, expected) => {
  const place = placeOver(tree, dragged, over, depth);
  expect(place && written(moved(tree, dragged, place))).toBe(expected);
});

// Left puts a1 right after its parent, and right makes B the last child of the category before it.
// C has a child and A is already first, so those keys give null.
it.each([
  ['ArrowDown', 'A', 'B A(a1 a2) C(c1)'],
  ['ArrowUp', 'a2', 'A(a2 a1) B C(c1)'],
  ['ArrowLeft', 'a1', 'A(a2) a1 B C(c1)'],
  ['ArrowRight', 'B', 'A(a1 a2 B) C(c1)'],
  ['ArrowRight', 'C', null],
  ['ArrowUp', 'A', null],
])('%s moves %s', (key, id, expected) => {
  const place = placeBy(key, tree, id);
  expect(place && written(moved(tree, id, place))).toBe(expected);
});

// A is dropped from the first result because a2 was not selected with it.
it('removes a category only with all its sub-categories', () => {
  const [A, a1, a2, B] = flatList(tree);
  expect(removable([A, a1, B])).toEqual(['a1', 'B']);
  expect(removable([A, a1, a2])).toEqual(['A', 'a1', 'a2']);
});
