import { Refusal } from './refusal.ts';

/** Returns the highest id plus one, and at least `first`. Takes records or plain ids. */
export function nextId(records: readonly (string | { id: string })[], first = 1): string {
  const ids = records.map((record) => Number(typeof record === 'string' ? record : record.id));
  return String(ids.reduce((next, id) => (id >= next ? id + 1 : next), first));
}

export const notFound = (code: string): Refusal => new Refusal(404, code);

/** Returns the record with this id, or the first one that passes the test. Without one the call ends with 404 and `code`. */
export function findOr404<T>(
  records: readonly T[],
  wanted: string | number | undefined | ((record: T) => unknown),
  code: string,
): T {
  const hasId = (record: T) => wanted !== undefined && String((record as { id?: unknown }).id) === String(wanted);
  const found = records.find(typeof wanted === 'function' ? wanted : hasId);
  if (!found) throw notFound(code);
  return found;
}

/** Splits a comma-separated URL parameter. */
export const listOf = (text: string | undefined): string[] => (text ?? '').split(',').filter(Boolean);

/** Removes accents and case, for searching. */
export const foldText = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** "Fútbol Sala" becomes "futbol-sala". */
export const slugOf = (name: string): string =>
  foldText(name)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
