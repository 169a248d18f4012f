import { saveFile } from '../save-file';

export type SpreadsheetValue = string | number | boolean | null | undefined;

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
  saveFile(await writeExcelFile([{ data, sheet }]).toBlob(), fileName);
}
