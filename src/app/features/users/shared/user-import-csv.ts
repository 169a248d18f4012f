import { Base64Text } from '@core/base64-text';

/**
 * The text by which `importUsers` creates users: a line of field names and one line per user, separated by ";" and
 * without quoting. Both encoders return Base64 and throw an `UnsupportedCharacterError` for a character that the
 * platform cannot read, so call them before sending.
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

export const UserImportCsv = {
  encodeUser<Kind extends UserImportKind>(kind: Kind, values: UserImportValues<Kind>): string {
    const fields: readonly (keyof typeof values)[] = fieldsOf[kind];
    return Base64Text.encode(`${lineOf(fields)}\n${lineOf(fields.map((field) => String(values[field] ?? '').trim()))}`);
  },

  /** The first row names the fields. Empty rows and columns without a name are left out. */
  encodeSheet(rows: readonly (readonly unknown[])[]): string {
    const names = rows.at(0)?.slice(0, sheetColumns) ?? [];
    const columns = names.flatMap((name, column) => (name ? [column] : []));
    const namesakes = columns.map((column) => columns.filter((other) => names[other] === names[column]));
    const lines = rows.map((row) => lineOf(namesakes.map((group) => cellValue(lastFilled(row, group)))));
    // Checked with the empty rows still in place, so that the error names the row of the sheet.
    Base64Text.encode(lines.join('\n'));
    const filled = lines.filter((line) => /[^;\s]/.test(line));
    return Base64Text.encode(filled.map((line) => `${line}\n`).join(''));
  },
};

function lineOf(values: readonly unknown[]): string {
  return values.map((value) => String(value ?? '').replace(/\r\n|[;\r\n\u0085\u2028\u2029]/g, ' ')).join(';');
}

/** Columns that share a name are one field to the platform, so an empty one must not wipe the value of another. */
function lastFilled(row: readonly unknown[], columns: readonly number[]): unknown {
  return columns.reduce<unknown>((value, column) => row[column] ?? value, null);
}

/** In a sheet, 0 and false count as empty. The sheet reader returns a date cell as midnight UTC of its day. */
function cellValue(cell: unknown): unknown {
  return cell instanceof Date ? cell.toISOString().slice(0, 10).split('-').reverse().join('/') : cell || null;
}
