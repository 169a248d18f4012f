/*
 * Tests where rows land and what the list looks like afterwards. Most cases ask a function for a
 * place, pass it to `moved` and compare the result as a line of text. An expected null means that
 * there is no place to go. The last test is about object identity instead, which decides what is
 * drawn again.
 */
import { moved, placeAtEdge, placeBy, placeOver, keepUnchanged } from './tree';
import type { Nesting } from './tree';

interface Row {
  id: string;
  children: Row[];
}

const row = (id: string, ...children: Row[]): Row => ({ id, children });
/**
 * All placement cases share this tree, which works because `moved` returns a copy. B is the only
 * top row without children.
 */
const tree = [row('A', row('a1'), row('a2')), row('B'), row('C', row('c1'))];
/**
 * Writes children in brackets after their parent: the tree above becomes 'A(a1 a2) B C(c1)'.
 */
const written = (rows: readonly Row[]): string =>
  rows.map(({ id, children }) => (children.length ? `${id}(${written(children)})` : id)).join(' ');

// The number is the pointer's depth in the line. Over a top row, less than 0.3 means before it. B
// at 0.9 over A is past 0.7, but A has children, so B joins them at the end.
it.each([
  ['a child over the edge of a row', 'a1', 'B', 0.1, 'A(a2) a1 B C(c1)'],
  ['a child into the middle of a row', 'a1', 'B', 0.5, 'A(a2) B(a1) C(c1)'],
  ['a child beside another one', 'a1', 'c1', 0.9, 'A(a2) B C(c1 a1)'],
  ['a row without children below a line with some', 'B', 'A', 0.9, 'A(a1 a2 B) C(c1)'],
  ['a row with children into another one', 'A', 'B', 0.5, 'B A(a1 a2) C(c1)'],
  ['a row with children among those of another', 'A', 'c1', 0.1, 'B C(c1) A(a1 a2)'],
  ['a row onto its own child', 'A', 'a2', 0.5, null],
])('drops %s', (_, dragged, over, depth, expected) => {
  const place = placeOver(tree, 'free', dragged, over, depth);
  // `place &&` passes null on, so that it can be compared like a text.
  expect(place && written(moved(tree, dragged, place))).toBe(expected);
});

it.each([
  ['ArrowDown', 'A', 'B A(a1 a2) C(c1)'],
  ['ArrowUp', 'a2', 'A(a2 a1) B C(c1)'],
  ['ArrowLeft', 'a1', 'A(a2) a1 B C(c1)'],
  ['ArrowRight', 'B', 'A(a1 a2 B) C(c1)'],
  ['ArrowRight', 'C', null],
  ['ArrowUp', 'A', null],
])('%s moves %s', (key, id, expected) => {
  const place = placeBy(key, tree, 'free', id);
  expect(place && written(moved(tree, id, place))).toBe(expected);
});

// Here a row's level is fixed by whether it has a parent, not by its children: B stays on top
// though it is empty. Depth 0.1 over B, which means before it in 'free', puts a child into it.
it.each([
  ['a child over the edge of an empty group', 'a1', 'B', 0.1, 'A(a2) B(a1) C(c1)'],
  ['an empty group over the middle of another', 'B', 'C', 0.6, 'A(a1 a2) C(c1) B'],
  ['an empty group among the children of another', 'B', 'c1', 0.1, 'A(a1 a2) C(c1) B'],
])('keeps the levels of fixed groups when it drops %s', (_, dragged, over, depth, expected) => {
  expect(written(moved(tree, dragged, placeOver(tree, 'groups', dragged, over, depth)!))).toBe(expected);
});

// a2 has no next sibling, so it goes to the next group. B has no first child to stand before, so
// a2 is put into B itself.
it.each([
  ['ArrowDown', 'a2', 'A(a1) B(a2) C(c1)'],
  ['ArrowUp', 'c1', 'A(a1 a2) B(c1) C'],
  ['ArrowDown', 'c1', null],
  ['ArrowLeft', 'a1', null],
  ['ArrowRight', 'B', null],
])('in fixed groups %s moves %s', (key, id, expected) => {
  const place = placeBy(key, tree, 'groups', id);
  expect(place && written(moved(tree, id, place))).toBe(expected);
});

// In groups, a child goes to the outermost child of the outermost group: c1 lands before a1, and
// a1 after c1.
it.each<[string, Nesting, 'before' | 'after', string | null]>([
  ['C', 'free', 'before', 'C(c1) A(a1 a2) B'],
  ['a1', 'free', 'after', 'A(a2) B C(c1) a1'],
  ['C', 'free', 'after', null],
  ['B', 'groups', 'after', 'A(a1 a2) C(c1) B'],
  ['c1', 'groups', 'before', 'A(c1 a1 a2) B C'],
  ['a1', 'groups', 'after', 'A(a2) B C(c1 a1)'],
  ['c1', 'groups', 'after', null],
])('drops %s past the edge of a list (%s, %s)', (id, nesting, side, expected) => {
  const place = placeAtEdge(tree, nesting, id, side);
  expect(place && written(moved(tree, id, place))).toBe(expected);
});

it('keeps what is unchanged in a list that is loaded again', () => {
  const former = [row('A', row('a1')), row('B')];
  // The clone is equal but made of new objects, so `toBe` passes only if the former array itself
  // comes back.
  expect(keepUnchanged(structuredClone(former), former)).toBe(former);
  // A has lost its child and stays the new object, while B is replaced by its former one.
  // `toEqual` could not tell the two apart, hence the `===`.
  const [changed, same] = keepUnchanged([row('A'), row('B')], former);
  expect([changed, same === former[1]]).toEqual([row('A'), true]);
});
