import type { Sort } from './sorting';
import type { TableRowConfig, WantedValue } from './table-settings';

export type Queries = Record<string, unknown[]>;

type Columns = Readonly<Record<string, TableRowConfig<never>>>;

/** The lookup of a column's filter. The values that the server finds go into the query under `key`. */
export interface Lookup {
  name: string;
  value: string | string[];
  column: string;
  key: string;
  /** The values themselves, where the chosen options hold them. Then there is nothing to look up. */
  known?: unknown[];
}

/**
 * Returns the lookups of the columns that are filtered. For the others the server would list every value of thousands of
 * rows, only to receive them back with the query.
 */
export function lookupsOf(columns: Columns, wanted: Readonly<Record<string, WantedValue>>): Lookup[] {
  return Object.entries(columns).flatMap(([key, { filter, filterType, customFilter }]) => {
    if (!filter || !filterType?.filterName || !filterType.filterServerName) return [];
    const value = customFilter ?? wanted[key] ?? '';
    if (!Array.isArray(value) && !String(value).trim()) return [];
    return {
      name: filterType.filterName,
      value: Array.isArray(value) ? value.map(String) : String(value),
      column: filterType.filterServerColumn || 'id',
      key: filterType.filterServerName,
      ...(filterType.optionsAreValues && Array.isArray(value) && { known: value }),
    };
  });
}

export function rangesOf(columns: Columns) {
  const ranges = Object.entries(columns).flatMap(([key, { customRange }]) => (customRange ? [[key, customRange]] : []));
  return ranges.length ? Object.fromEntries(ranges) : undefined;
}

/** Rows are ordered by the column's own key. */
export const orderOf = (sort: Sort | null): Record<string, 'ASC' | 'DESC'> | undefined =>
  sort ? { [sort.column]: sort.direction === 'asc' ? 'ASC' : 'DESC' } : undefined;
