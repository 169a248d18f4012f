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
    value: { type: 'money' as const, customRange: { from: 0, to: 100 }, ...served('Transactions_value', 'value') },
    active: { type: 'bool' as const, ...served('User_active', 'active') },
    owned: { customFilter: 'me', ...served('User_owner', 'owner') },
    strict: served('User_strict', 'strict', { nullable: false }),
    local: { filter: true, filterType: { type: 'text' as const } },
  };

  it('look up every served column, and let empty fields pass where nothing is filtered', () => {
    expect(lookupsOf(columns, { user: 'ana', section: [2, 3], local: 'x' })).toEqual([
      { name: 'User_slug', value: 'ana', column: 'id', key: 'userId', empty: [] },
      { name: 'Section_name', value: ['2', '3'], column: 'code', key: 'sectionId', empty: [] },
      { name: 'Transactions_value', value: '', column: 'id', key: 'value', empty: [9007199254740991] },
      { name: 'User_active', value: '', column: 'id', key: 'active', empty: [true, false] },
      { name: 'User_owner', value: 'me', column: 'id', key: 'owner', empty: [] },
      { name: 'User_strict', value: '', column: 'id', key: 'strict', empty: [] },
    ]);
  });

  it('carry ranges and order under the columns’ own keys', () => {
    expect(rangesOf(columns)).toEqual({ value: { from: 0, to: 100 } });
    expect(rangesOf({ user: {} })).toBeUndefined();
    expect(orderOf({ column: 'user', direction: 'desc' })).toEqual({ user: 'DESC' });
    expect(orderOf(null)).toBeUndefined();
  });
});
