import type { Sort } from './sorting';
import type { TableRowConfig, WantedValue } from './table-settings';

type Columns = Readonly<Record<string, TableRowConfig<never>>>;

/** The lookup of a column's filter. The values that the server finds go into the query under `key`. */
export interface Lookup {
  name: string;
  /** "" matches every row. */
  value: string | string[];
  column: string;
  key: string;
  /** The markers that also let rows without a value through. */
  empty: unknown[];
}

export function lookupsOf(columns: Columns, wanted: Readonly<Record<string, WantedValue>>): Lookup[] {
  return Object.entries(columns).flatMap(([key, { filter, filterType, customFilter, type }]) => {
    if (!filter || !filterType?.filterName || !filterType.filterServerName) return [];
    const value = customFilter ?? wanted[key] ?? '';
    if (filterType.onlyWhenFiltered && value === '') return [];
    const isOpen = customFilter === undefined && !(key in wanted) && filterType.nullable !== false;
    return {
      name: filterType.filterName,
      value: Array.isArray(value) ? value.map(String) : String(value),
      column: filterType.filterServerColumn || 'id',
      key: filterType.filterServerName,
      empty: isOpen ? emptyMarkers(type) : [],
    };
  });
}

function emptyMarkers(type: TableRowConfig['type']): unknown[] {
  if (type === 'number' || type === 'money') return [Number.MAX_SAFE_INTEGER];
  return type === 'bool' ? [true, false] : ['null'];
}

export function rangesOf(columns: Columns) {
  const ranges = Object.entries(columns).flatMap(([key, { customRange }]) => (customRange ? [[key, customRange]] : []));
  return ranges.length ? Object.fromEntries(ranges) : undefined;
}

/** Rows are ordered by the column's own key. */
export const orderOf = (sort: Sort | null): Record<string, 'ASC' | 'DESC'> | undefined =>
  sort ? { [sort.column]: sort.direction === 'asc' ? 'ASC' : 'DESC' } : undefined;
