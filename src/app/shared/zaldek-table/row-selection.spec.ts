/*
 * Ticks rows of a four-row client list and checks what RowSelection then counts, reports and hands
 * to actions. The settings disable row 4, so three selected rows are the whole. Source and
 * settings go in as signals, and `state` and `chosen` read the selection afresh after each change.
 */
import { signal } from '@angular/core';
import { ClientDataSource } from './client-data-source';
import { RowSelection } from './row-selection';

interface Row {
  id: number;
  team: string;
}

describe('RowSelection', () => {
  let source: ClientDataSource<Row>;
  let selection: RowSelection<Row>;
  const chosen = () => selection.loaded().map(({ id }) => id);
  const state = () => [selection.count(), selection.isAll(), selection.isPartial()];

  beforeEach(() => {
    source = new ClientDataSource<Row>([1, 2, 3, 4].map((id) => ({ id, team: id < 3 ? 'A' : 'B' })));
    source.start({ columns: { id: { sort: true }, team: { filter: true } } });
    selection = new RowSelection(signal(source), signal({ disableCondition: ({ id }: Row) => id === 4 }));
  });

  it('is whole once every row that can be chosen is, and empty once none is', () => {
    const [one, two, three] = source.data;
    selection.toggle(two);
    expect(state()).toEqual([1, false, true]);
    selection.toggle(one);
    selection.toggle(three);
    expect(state()).toEqual([3, true, false]);
    selection.setAll(true);
    // After "all", a toggle notes row 2 as left out: 3 - 1 = 2 are selected, and the box is ticked
    // and partial at once. Leaving out the other two as well turns "all" into an empty selection.
    selection.toggle(two);
    expect(state()).toEqual([2, true, true]);
    expect(chosen()).toEqual([1, 3]);
    selection.toggle(one);
    selection.toggle(three);
    expect(state()).toEqual([0, false, false]);
  });

  it('leaves out rows that cannot be chosen, here and for actions', async () => {
    selection.setAll(true);
    expect([selection.has(source.data[3]), selection.count()]).toEqual([false, 3]);
    expect((await selection.all()).map(({ id }) => id)).toEqual([1, 2, 3]);
  });

  it('covers only rows that pass the filters, and ends when they change', async () => {
    source.filterColumn('team', 'A');
    selection.setAll(true);
    expect((await selection.all()).map(({ id }) => id)).toEqual([1, 2]);
    source.filterColumn('team', '');
    expect(state()).toEqual([0, false, false]);
    selection.setAll(true);
    source.sortBy({ column: 'id', direction: 'desc' });
    expect(chosen()).toEqual([]);
  });

  it('stays when the list is read again, without the rows that are gone', () => {
    selection.toggle(source.data[1]);
    selection.toggle(source.data[2]);
    // The rows are new objects with the same ids, so this passes only because the selection keeps
    // identities instead of row objects.
    source.load([2, 3, 4, 5].map((id) => ({ id, team: 'D' })));
    expect(selection.loaded()).toEqual([
      { id: 2, team: 'D' },
      { id: 3, team: 'D' },
    ]);
    source.load([3, 4, 5].map((id) => ({ id, team: 'D' })));
    expect([chosen(), selection.count()]).toEqual([[3], 1]);
  });

  it('forgets a row that its change takes out of the filter', () => {
    source.filterColumn('team', 'A');
    selection.setAll(true);
    selection.toggle(source.data[0]);
    // Before this change the selection is "all but row 1". The list is loaded whole, so carrying
    // it over leaves exactly row 2, which is now the only row in the filter: one selected of one,
    // hence whole. Keeping row 1 as an exception would give a count of 0.
    source.update(source.data[0], { team: 'B' });
    expect([chosen(), ...state()]).toEqual([[2], 1, true, false]);
  });
});
