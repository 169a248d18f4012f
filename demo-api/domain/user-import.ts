import { foldText } from '../core/records.ts';
import type { Person } from '../core/store.ts';

/** One line of an import, by field name. */
export type ImportLine = Record<string, string>;

export const personFields = ['firstName', 'lastName', 'secondSurname', 'email', 'birthdate'];
export const clubFields = ['phone1', 'phone2', 'phone3', 'otherObservations'] as const;
const knownFields = [...personFields, ...clubFields, 'number', 'cif', 'fiscalDay', 'fiscalMonth', 'code'];

/** Reads Base64 of a Latin-1 text with ";" between the values. `errorFormat` refuses the text as a whole. */
export function readImport(csv: unknown): { lines: ImportLine[]; errorFormat?: string } {
  const [head = '', ...rest] = Buffer.from(String(csv), 'base64').toString('latin1').split('\n');
  const names = head.split(';').map((name) => name.trim());
  const unknown = names.find((name) => name && !knownFields.includes(name));
  if (unknown) return { lines: [], errorFormat: `Columna desconocida: ${unknown}` };
  if (!names.includes('firstName')) return { lines: [], errorFormat: 'Falta la columna firstName' };
  const lines = rest.filter(Boolean).map((line) => {
    const values = line.split(';');
    return Object.fromEntries(names.map((name, index) => [name, values[index]?.trim() ?? '']));
  });
  return { lines };
}

/** Takes "YYYY-MM-DD" and "DD/MM/YYYY". Returns null for anything that is not a day up to today. */
export function birthdateOf(text: string): string | null {
  const [, date, month, year] = /^(\d\d?)\/(\d\d?)\/(\d{4})$/.exec(text) ?? [];
  const day = year ? `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')}` : text;
  const time = Date.parse(day);
  const isReal = !Number.isNaN(time) && new Date(time).toISOString().slice(0, 10) === day;
  return isReal && Date.parse(`${day}T00:00`) < Date.now() ? day : null;
}

/** Returns why a line cannot become a user. Companies need no surname. */
export function faultOf({ firstName, lastName, email, birthdate }: ImportLine, isCompany: boolean): string | undefined {
  if (!firstName) return 'Falta el nombre';
  if (!lastName && !isCompany) return 'Falta el primer apellido';
  if (email && !/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(email)) return 'El correo electrónico no es válido';
  if (birthdate && !birthdateOf(birthdate)) return 'La fecha de nacimiento no es válida';
  return undefined;
}

/** Two people with the same names and birth date count as one. */
export const identityOf = ({ firstName, lastName, secondSurname, birthdate }: Person): string =>
  foldText([firstName, lastName, secondSurname, birthdate].join('|'));

export function freeUsername({ firstName, lastName }: Person, taken: Set<string>): string {
  const plain = (text: string, length: number) =>
    foldText(text)
      .replace(/[^a-z]/g, '')
      .slice(0, length);
  const base = `${plain(firstName, 8) || 'socio'}_${plain(lastName, 7)}`;
  let username = base;
  for (let copy = 2; taken.has(username); copy++) username = base + copy;
  taken.add(username);
  return username;
}
