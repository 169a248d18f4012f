import { dayOf } from '@core/days/dates';
import { plainText } from '../text/plain-text';
import { valueOf } from './table-settings';
import type { FilterValue, TableRowConfig, WantedValue } from './table-settings';

/** The filter value of each column. */
export type Filters = Readonly<Record<string, FilterValue>>;
type Columns<Row extends object> = Readonly<Record<string, TableRowConfig<Row>>>;

export function isActive(value: FilterValue | undefined): value is Exclude<FilterValue, null> {
  return Array.isArray(value) ? value.length > 0 : value !== undefined && value !== null && value !== '';
}

/** Returns the active filters in column order, as the values that rows are compared with. */
export function wantedValues<Row extends object>(filters: Filters, columns: Columns<Row>): Record<string, WantedValue> {
  const wanted: Record<string, WantedValue> = {};
  for (const [key, column] of Object.entries(columns)) {
    const value = filters[key];
    if (!isActive(value)) continue;
    if (Array.isArray(value)) wanted[key] = value.map((option) => option.searchValue);
    else wanted[key] = column.filterType?.type === 'date' ? String(value).split('T')[0] : value;
  }
  return wanted;
}

/** Normalises a text for searching: case, accents and white space are ignored. */
export const plain = (value: unknown): string => plainText(value).replace(/\s+/g, '');

/** Returns a predicate for the rows that pass all filters. */
export function rowFilter<Row extends object>(filters: Filters, columns: Columns<Row>): (row: Row) => boolean {
  const tests = Object.entries(wantedValues(filters, columns)).map(([key, wanted]) =>
    columnTest(key, columns[key], wanted),
  );
  return (row) => tests.every((passes) => passes(row));
}

function columnTest<Row extends object>(
  key: string,
  { filter, customFilterFunction, filterType }: TableRowConfig<Row>,
  wanted: WantedValue,
): (row: Row) => boolean {
  const sought = [wanted].flat().map(plain).filter(Boolean);
  if (filter && customFilterFunction) return (row) => !sought.length || customFilterFunction(row, wanted) !== 0;
  // Options without a value match no row; a blank text is no filter.
  if (!sought.length) return () => !Array.isArray(wanted);
  if (filterType?.type === 'date') return (row) => dayShown(valueOf(row, key)) === wanted;

  const matches = Array.isArray(wanted) || isNumeric(filterType?.type) ? isOrContains : contains;
  // The choices are texts of the rows, so "Alevín A" does not mean "Alevín A2".
  const isWhole = Array.isArray(wanted) && filterType?.type === 'selector' && !filterType.options;
  const optionValues = new Set(filterType?.options?.map(({ searchValue }) => plain(searchValue)));
  return (row) => {
    const value = valueOf(row, key);
    const isMissing = value === null || value === undefined || (value === false && !Array.isArray(wanted));
    if (isMissing) return false;
    const text = plain(value);
    if (isWhole) return sought.includes(text);
    // A cell that is one of the options must match whole: "PAID" does not mean "NOTPAID".
    return optionValues.has(text) ? sought.includes(text) : sought.some((one) => matches(text, one));
  };
}

const isNumeric = (type?: string) => type === 'number' || type === 'money';
const contains = (text: string, sought: string) => text.includes(sought);
const isNumber = (text: string) => text !== '' && !Number.isNaN(Number(text));

/** Numbers must match whole: 1 does not mean 10 or 21. */
const isOrContains = (text: string, sought: string) =>
  isNumber(text) && isNumber(sought) ? Number(text) === Number(sought) : contains(text, sought);

/** Returns the calendar day that a cell shows for a stored day or instant. */
function dayShown(value: unknown): string {
  if (!value) return '';
  return typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value) ? value : dayOf(value as string);
}
