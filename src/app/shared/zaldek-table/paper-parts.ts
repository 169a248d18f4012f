import type { ShownColumn } from './columns';
import { valueOf } from './table-settings';

/** The width on screen of the columns that a page has room for. On paper the type is smaller, and all cells wrap. */
const pageWidth = 1150;
/** A wider column has a long title or text, which takes several lines on paper. */
const widestColumn = 200;

/**
 * Splits the columns of a table that is wider than a page into several tables, each of which names the rows again.
 * Columns without any value are left out. Returns nothing for a table that fits.
 */
export function paperParts<Row extends object>(
  columns: readonly ShownColumn<Row>[],
  widths: readonly number[],
  rows: readonly Row[],
): ShownColumn<Row>[][] {
  const widthOf = new Map(columns.map((column, i) => [column, Math.min(widths[i], widestColumn)]));
  const sumOf = (some: readonly ShownColumn<Row>[]) => some.reduce((sum, column) => sum + widthOf.get(column)!, 0);
  if (sumOf(columns) <= pageWidth) return [];

  const names = columns.filter(({ role }) => role === 'name');
  // Like a stacked row, one without a name is told apart by the first value of its line.
  const isNamed = (row: Row) => names.some((column) => hasValues(column, [row]));
  const line = columns.filter((column) => column.role === 'line' && hasValues(column, rows));
  if (!rows.every(isNamed)) names.push(...line.slice(0, 1));
  const parts: ShownColumn<Row>[][] = [];
  for (const column of columns) {
    if (names.includes(column) || column.role === 'menu' || !hasValues(column, rows)) continue;
    const part = parts.at(-1);
    if (part && sumOf([...part, column]) <= pageWidth) part.push(column);
    else parts.push([...names, column]);
  }
  return parts;
}

/** Only a screen's own cell knows whether it has anything to show. */
const hasValues = <Row extends object>({ key, settings }: ShownColumn<Row>, rows: readonly Row[]) =>
  settings.type === 'custom' || rows.some((row) => !/^-?$/.test(String(valueOf(row, key) ?? '').trim()));
