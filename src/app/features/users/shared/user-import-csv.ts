import { Base64Text, plainSigns, unsupportedIn } from '@core/base64-text';
import { importedPhone } from '@core/phones';

/**
 * The text by which `importUsers` creates users: a line of field names and one line per user, separated by ";" and
 * without quoting. Both encoders return Base64 and throw an error for a character that the platform cannot read, so call
 * them before sending.
 */

const person = ['firstName', 'lastName', 'secondSurname', 'email', 'birthdate'] as const;

/** The fields that each form sends, in order. */
const fieldsOf = {
  user: [...person, 'phone1', 'phone2', 'phone3', 'otherObservations'],
  /** A team member, or somebody who is signed up on the spot. */
  member: [...person, 'number'],
  /** A client or a provider. */
  client: [...person, 'cif', 'phone1'],
  billingProfile: ['firstName', 'lastName', 'cif', 'fiscalDay', 'fiscalMonth', 'email', 'birthdate', 'code'],
} as const;

export type UserImportKind = keyof typeof fieldsOf;

/** `birthdate` is a calendar day, "YYYY-MM-DD". */
export type UserImportValues<Kind extends UserImportKind> = Partial<
  Record<(typeof fieldsOf)[Kind][number], string | number | null>
>;

/** Columns A to Z. */
const sheetColumns = 26;

/** A character that the platform cannot read, and its cell, such as "B4". */
export interface UnsupportedCell {
  cell: string;
  character: string;
}

export class UnsupportedCellsError extends Error {
  constructor(readonly cells: readonly UnsupportedCell[]) {
    super(`${cells.length} cells have characters outside ISO-8859-1`);
  }
}

export const UserImportCsv = {
  encodeUser<Kind extends UserImportKind>(kind: Kind, values: UserImportValues<Kind>): string {
    const fields: readonly (keyof typeof values)[] = fieldsOf[kind];
    return Base64Text.encode(`${lineOf(fields)}\n${lineOf(fields.map((field) => String(values[field] ?? '').trim()))}`);
  },

  /**
   * The first row names the fields. Empty rows and columns without a name are left out. Throws an
   * `UnsupportedCellsError` that names all cells to correct.
   */
  encodeSheet(sheet: readonly (readonly unknown[])[]): string {
    const names = sheet.at(0)?.slice(0, sheetColumns).map(cellText) ?? [];
    const columns = names.flatMap((name, column) => (name ? [column] : []));
    const namesakes = columns.map((column) => columns.filter((other) => names[other] === names[column]));
    const rows = sheet.map((row, i) => (i ? names.map((name, column) => fieldText(name, row[column])) : names));
    const unsupported = rows.flatMap((row, i) =>
      columns.flatMap((column) => {
        const character = unsupportedIn(row[column]);
        return character ? { cell: `${String.fromCharCode(65 + column)}${i + 1}`, character } : [];
      }),
    );
    if (unsupported.length) throw new UnsupportedCellsError(unsupported);
    const lines = rows.map((row) => lineOf(namesakes.map((group) => lastFilled(row, group))));
    const filled = lines.filter((line) => /[^;\s]/.test(line));
    return Base64Text.encode(filled.map((line) => `${line}\n`).join(''));
  },
};

function lineOf(values: readonly unknown[]): string {
  return values.map((value) => String(value ?? '').replace(/\r\n|[;\r\n\u0085\u2028\u2029]/g, ' ')).join(';');
}

/** Columns that share a name are one field to the platform, so an empty one must not wipe the value of another. */
function lastFilled(row: readonly string[], columns: readonly number[]): string {
  return columns.reduce((value, column) => row[column] || value, '');
}

/** In a sheet, 0, false and a dash count as empty. The sheet reader returns a date cell as midnight UTC of its day. */
function cellText(cell: unknown): string {
  if (cell instanceof Date) return cell.toISOString().slice(0, 10).split('-').reverse().join('/');
  const text = plainSigns(String(cell || '')).trim();
  return text === '-' ? '' : text;
}

function fieldText(name: string, cell: unknown): string {
  const text = cellText(cell);
  if (/^phone\d$/.test(name)) return importedPhone(text);
  return name === 'birthdate' ? birthdateText(text) : text;
}

/** People write "12.5.2014" or "2014/05/12" too, which the platform does not read. */
function birthdateText(text: string): string {
  const parts = text.split(/\s*[./-]\s*/);
  if (parts[0].length === 4) parts.reverse();
  const day = parts.map((part) => part.padStart(2, '0')).join('/');
  return /^\d\d\/\d\d\/\d{4}$/.test(day) ? day : text;
}
