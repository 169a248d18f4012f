import { saveFile } from '../save-file';

/** A date (its UTC fields are shown) or an amount, with the format in which spreadsheets show it. */
export interface FormattedValue {
  value: Date | number;
  format: string;
}
export type SpreadsheetValue = string | number | boolean | null | undefined | FormattedValue;

/** Returns a header row with all field names in order of first appearance, then one row per record. */
export function sheetOf(records: readonly Record<string, SpreadsheetValue>[]): SpreadsheetValue[][] {
  const fields = [...new Set(records.flatMap((record) => Object.keys(record)))];
  return [fields, ...records.map((record) => fields.map((field) => record[field]))];
}

/** Downloads the records as an xlsx file with one sheet. */
export function saveSpreadsheet(
  fileName: string,
  sheet: string,
  records: readonly Record<string, SpreadsheetValue>[],
): Promise<void> {
  return saveSheet(fileName, sheet, sheetOf(records));
}

/** Saves prepared lines as an xlsx file. The writer loads on first use. */
export async function saveSheet(fileName: string, sheet: string, data: SpreadsheetValue[][]): Promise<void> {
  const { default: writeExcelFile } = await import('write-excel-file/browser');
  const columns = columnWidths(data).map((width) => ({ width }));
  saveFile(await writeExcelFile([{ data, sheet, columns }]).toBlob(), fileName);
}

/** A longer text runs on in its cell, rather than that it pushes the other columns out of sight. */
const widest = 60;

/** Returns how many characters each column needs. */
export function columnWidths([head = [], ...lines]: readonly (readonly SpreadsheetValue[])[]): number[] {
  return head.map((title, column) => {
    const widths = [title, ...lines.map((line) => line[column])].map(widthOf);
    return Math.min(widths.reduce((widest, width) => Math.max(widest, width), 0) + 2, widest);
  });
}

function widthOf(value: SpreadsheetValue): number {
  if (value && typeof value === 'object')
    return value.value instanceof Date ? value.format.length : value.value.toFixed(2).length + 2;
  return Math.max(
    ...String(value ?? '')
      .split('\n')
      .map(({ length }) => length),
  );
}
