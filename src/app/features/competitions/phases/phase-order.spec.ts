import type { CompetitionPhaseRecord } from '@core/records';
import { inOrderOf, newPhases, phaseOrderBody, reordered } from './phase-order';

describe('the order of phases', () => {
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
    expect(phaseOrderBody(reordered(phases, 2, 0) as unknown as CompetitionPhaseRecord[])).toEqual([
      { id: 'C', title: 'C', order: 1 },
      { id: 'A', title: 'A', order: 2 },
      { id: 'B', title: 'B', order: 3 },
    ]);
  });

  it('takes over what somebody else has renamed, added or deleted meanwhile', () => {
    const shown = ['3', '1', '2'].map((id) => ({ id }));
    const stored = ['1', '3', '4'].map((id, order) => ({ id, order, title: `New ${id}` }));
    expect(inOrderOf(stored, shown)).toEqual([
      { id: '3', order: 1, title: 'New 3' },
      { id: '1', order: 2, title: 'New 1' },
      { id: '4', order: 3, title: 'New 4' },
    ]);
  });

  it.each([
    [0, 0],
    [0, -1],
    [1, 2],
  ])('moves nothing from %i to %i in a list of two', (from, to) => {
    expect(reordered([{ order: 1 }, { order: 2 }], from, to)).toBeNull();
  });
});
