import type dayjs from 'dayjs/esm';
import { toMajor } from '@core/money';
import type { Currency } from '@core/records';
import type { SpreadsheetValue } from '../spreadsheet';
import type { ColumnChoice } from '../columns';
import { valueOf } from '../table-settings';
import type { TableRowConfig } from '../table-settings';

export interface ExportedColumn<Row extends object> {
  key: string;
  settings: TableRowConfig<Row>;
  /** The column is not shown, and only exported if this holds for one of the rows. */
  neededFor?: (row: Row) => boolean;
}

/** Formats values in the language in use. */
export interface Wording<Row extends object> {
  nameOf: (column: TableRowConfig<Row>) => string;
  dateOf: (value: unknown, column: TableRowConfig<Row>) => SpreadsheetValue;
  yes: string;
  no: string;
  coin: Pick<Currency, 'symbol' | 'decimals'>;
}

/**
 * Returns the exportable columns that have a title and are visible or may be needed, in the order in which the screen
 * declares them.
 */
export function exportedColumns<Row extends object>(
  columns: Readonly<Record<string, TableRowConfig<Row>>>,
  choices: readonly ColumnChoice[],
): ExportedColumn<Row>[] {
  const shown = new Set(choices.filter(({ active }) => active).map(({ name }) => name));
  return Object.entries(columns)
    .filter(([key, { exportWhen }]) => shown.has(key) || exportWhen)
    .filter(([, { noExport, configTitle, title }]) => !noExport && (configTitle || title))
    .map(([key, settings]) => ({ key, settings, neededFor: shown.has(key) ? undefined : settings.exportWhen }));
}

/**
 * Returns a header line and one line per row. Dates, amounts and numbers can be sorted and added up; everything else is
 * text, so it is never read as a formula.
 */
export async function exportLines<Row extends object>(
  rows: readonly Row[],
  candidates: readonly ExportedColumn<Row>[],
  wording: Wording<Row>,
): Promise<SpreadsheetValue[][]> {
  if (!rows.length) return [];
  const columns = candidates.filter(({ neededFor }) => !neededFor || rows.some(neededFor));
  const headers = columns.map(({ settings }) => {
    const name = wording.nameOf(settings);
    return settings.type === 'money' ? `${name} (${wording.coin.symbol})` : name;
  });
  const lines = rows.map((row) => Promise.all(columns.map((column) => cellOf(row, column, wording))));
  return [headers, ...(await Promise.all(lines))];
}

async function cellOf<Row extends object>(
  row: Row,
  { key, settings }: ExportedColumn<Row>,
  { dateOf, yes, no, coin }: Wording<Row>,
): Promise<SpreadsheetValue> {
  const { type, customExportFunction } = settings;
  if (customExportFunction) return textOf(await customExportFunction(row));
  const value = valueOf(row, key);
  if (typeof value === 'boolean') return value ? yes : no;
  if (!value || value === '-') return null;
  if (type === 'date') return dateOf(value, settings);
  if (type === 'money') return { value: toMajor(Number(value), coin), format: amountFormat(coin) };
  return type === 'number' && typeof value === 'number' ? value : textOf(value);
}

const amountFormat = ({ decimals }: Wording<object>['coin']) =>
  decimals > 0 ? `#,##0.${'0'.repeat(decimals)}` : '#,##0';

const spreadsheetPattern = /^(?:YYYY|DD?|MM?|HH?|hh?|mm|A|[ /.:-])+$/;

/**
 * Returns a date that a spreadsheet can sort and that reads as the pattern writes it. Where spreadsheets lack the
 * pattern's words or the year, it is a text.
 */
export function dateCell(date: dayjs.Dayjs, pattern: string): SpreadsheetValue {
  if (!spreadsheetPattern.test(pattern) || date.year() < 1900) return date.format(pattern);
  return {
    value: date.utc(true).toDate(),
    format: pattern.toLowerCase().replace('a', 'AM/PM'),
  };
}

const textOf = (value: unknown): string | null => String(value ?? '').trim() || null;
