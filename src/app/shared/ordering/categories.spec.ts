/*
 * Checks how a two-level category tree is flattened for display, turned into the order that is
 * sent, and guarded against removal. The tests share one tree, in which A has two sub-categories,
 * B none and C one.
 */
import { categoryRules, flatList, orderOf } from './categories';
import type { CategoryNode } from './categories';
import { moved } from './tree';

const row = (id: string, ...children: CategoryNode[]): CategoryNode => ({ id, name: id, children });
const tree = [row('A', row('a1'), row('a2')), row('B'), row('C', row('c1'))];

it('tells the platform the order with the parents of sub-categories', () => {
  expect(flatList(tree).map(({ name }) => name)).toEqual(['A', '— a1', '— a2', 'B', 'C', '— c1']);
  // Placed before B, a1 lands on the top level, so its entry loses `categoryParent` while a2 keeps
  // A.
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

it.each([[[]], [undefined], [null]])(
  'takes a category for one without sub-categories if their list is %j',
  (children) => {
    expect(orderOf([{ id: 'A', children }])).toEqual([{ id: 'A' }]);
  },
);

it('removes a category only with all its sub-categories', () => {
  const [A, a1, a2, B] = flatList(tree);
  const removed = (...chosen: CategoryNode[]) =>
    chosen.filter((one) => !categoryRules.remove(one, chosen)).map(({ id }) => id);
  // A stays because its child a2 is not selected. The rule compares ids, since `flatList` returns
  // copies of sub-categories.
  expect(removed(A, a1, B)).toEqual(['a1', 'B']);
  expect(removed(A, a1, a2)).toEqual(['A', 'a1', 'a2']);
});
