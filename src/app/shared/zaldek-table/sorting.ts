import { valueOf } from './table-settings';
import type { TableRowConfig } from './table-settings';

export interface Sort {
  column: string;
  direction: 'asc' | 'desc';
}

/** Returns the order after a click on a header: ascending, then descending, then unsorted. */
export function nextSort(sort: Sort | null, column: string): Sort | null {
  if (sort?.column !== column) return { column, direction: 'asc' };
  return sort.direction === 'asc' ? { column, direction: 'desc' } : null;
}

/** Returns a sorted copy; equal rows keep their order. */
export function sortRows<Row extends object>(
  rows: readonly Row[],
  sort: Sort | null,
  column: TableRowConfig<Row> | undefined,
): readonly Row[] {
  if (!sort) return rows;
  const { direction } = sort;
  const custom = column?.sort ? column.customSortFunction : undefined;
  const sign = direction === 'asc' ? 1 : -1;
  const compare = custom
    ? (a: unknown, b: unknown) => custom(direction, a, b)
    : (a: unknown, b: unknown) => sign * compareValues(a, b);
  return rows
    .map((row) => ({ row, value: sortValue(valueOf(row, sort.column)) }))
    .sort((a, b) => compare(a.value, b.value))
    .map(({ row }) => row);
}

/** Numeric strings are sorted as numbers. */
function sortValue(value: unknown): unknown {
  if (typeof value !== 'string' || Number.isNaN(parseFloat(value))) return value;
  const number = Number(value);
  return number < Number.MAX_SAFE_INTEGER ? number : value;
}

const collator = new Intl.Collator();

/** Rows without a value come first, then numbers and dates, then strings. */
function compareValues(a: unknown, b: unknown): number {
  const kind = kindOf(a) - kindOf(b);
  if (kind) return kind;
  if (typeof a === 'string') return collator.compare(a, b as string);
  return Number(a! > b!) - Number(a! < b!);
}

const kindOf = (value: unknown) => {
  if (value === null || value === undefined || value === '') return 0;
  return typeof value === 'string' ? 2 : 1;
};
