/*
 * Checks the numbering of new and moved phases, and which moves count as none.
 */
import { newPhases, phaseOrderBody, reordered } from './phase-order';

describe('the order of phases', () => {
  // The highest order of 4 and 1 is 4, so the new phases get 5 and 6.
  it.each([
    [[], [0, 1]],
    [[{ order: 0 }], [1, 2]],
    [
      [{ order: 4 }, { order: 1 }],
      [5, 6],
    ],
  ])('beside %j, new phases get %j', (existing, orders) => {
    expect(newPhases(['A', 'B'], 'league', existing).map(({ order }) => order)).toEqual(orders);
  });

  it('sends moved phases numbered from 1, without their groups and bookkeeping', () => {
    const phases = ['A', 'B', 'C'].map((title, order) => ({
      id: title,
      title,
      order,
      competitionId: '7',
      groups: [],
      scraperName: 'x',
      createdAt: '',
    }));
    expect(phaseOrderBody(reordered(phases, 2, 0)!.rows)).toEqual([
      { id: 'C', title: 'C', order: 1 },
      { id: 'A', title: 'A', order: 2 },
      { id: 'B', title: 'B', order: 3 },
    ]);
  });

  // The targets -1 and 2 lie outside the list, and 0 to 0 targets the moved row itself.
  it.each([
    [0, 0],
    [0, -1],
    [1, 2],
  ])('moves nothing from %i to %i in a list of two', (from, to) => {
    expect(reordered([{ id: '1' }, { id: '2' }], from, to)).toBeNull();
  });
});
