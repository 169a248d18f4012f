/*
 * Checks how column settings and filter values become parts of a server query. The lookup and
 * range cases mostly read one shared set of columns, whose entries differ in the trait that
 * decides what they yield. The functions under test keep no state, so the cases can run in any
 * order.
 */
import { lookupsOf, orderOf, rangesOf } from './server-query';
import type { FilterTypeConfig } from './table-settings';

const served = (filterName: string, filterServerName: string, more: FilterTypeConfig = {}) => ({
  filter: true,
  filterType: { filterName, filterServerName, ...more },
});

describe('queries to the server', () => {
  const columns = {
    user: served('User_slug', 'userId'),
    section: served('Section_name', 'sectionId', { filterServerColumn: 'code' }),
    value: { customRange: { from: 0, to: 100 }, ...served('Transactions_value', 'value') },
    phone: served('User_phone', 'phone'),
    category: served('Category_name', 'categoryId', { optionsAreValues: true }),
    owned: { customFilter: 'me', ...served('User_owner', 'owner') },
    local: { filter: true, filterType: { type: 'text' as const } },
  };

  it('look up only the served columns that are filtered', () => {
    // `phone` drops out because its blank text trims to nothing, and `local` because it has no
    // `filterName`. `owned` needs no entry, since its `customFilter` stands in.
    expect(lookupsOf(columns, { user: 'ana', section: [2, 3], phone: ' ', local: 'x' })).toEqual([
      { name: 'User_slug', value: 'ana', column: 'id', key: 'userId' },
      { name: 'Section_name', value: ['2', '3'], column: 'code', key: 'sectionId' },
      { name: 'User_owner', value: 'me', column: 'id', key: 'owner' },
    ]);
  });

  it('take the values of chosen options as they are, but look up a typed name', () => {
    // `owned` yields a lookup here too, so index 0 relies on `category` being declared before it.
    expect(lookupsOf(columns, { category: ['7'] })[0]).toMatchObject({ key: 'categoryId', known: ['7'] });
    expect(lookupsOf(columns, { category: 'Bar' })[0]).not.toHaveProperty('known');
  });

  it('carry ranges and order under the columns’ own keys', () => {
    expect(rangesOf(columns)).toEqual({ value: { from: 0, to: 100 } });
    expect(rangesOf({ user: {} })).toBeUndefined();
    // The key is `user`, not the `userId` that lookups use.
    expect(orderOf({ column: 'user', direction: 'desc' })).toEqual({ user: 'DESC' });
    expect(orderOf(null)).toBeUndefined();
  });
});
