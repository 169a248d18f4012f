import { get, post, Refusal, signedIn } from './api.ts';
import type { Call, Right } from './api.ts';
import { foldText } from './records.ts';

type Row = Record<string, unknown>;

/** Records in which the filter of a column looks up what was typed or chosen. */
export interface Lookup {
  right: Right;
  rows: (call: Call) => Row[];
  /** Members whose filter offers a list: chosen values fit whole, while typed text may stand anywhere. */
  choices?: string[];
}

/** A list that the client's data table reads page by page. Its own columns need no other lookup. */
export interface TableModel extends Lookup {
  /** Every row that the caller may see, with members named like the columns of the screen. */
  rows: (call: Call) => Row[];
  /** What a query or range key is compared with, where that is not the row's member of the same name. */
  keys?: Record<string, (row: Row) => unknown>;
}

const tables = new Map<string, TableModel>();
const lookups = new Map<string, Lookup>();

/** `tableModel('Transactions', { right: roles('ADM', 'ACC'), rows: ({ club }) => … })` */
export function tableModel(name: string, model: TableModel): void {
  tables.set(name, model);
}

/**
 * `lookupModel('User', …)` serves every filter name that begins with "User_"; what follows names a member of the rows.
 * A whole filter name ("User_seasons") goes before it.
 */
export function lookupModel(name: string, lookup: Lookup): void {
  lookups.set(name, lookup);
}

/** While a column is not filtered, its list ends with one of these: rows without a value pass too. */
const emptyPasses = ['null', String(Number.MAX_SAFE_INTEGER)];

const isEmpty = (value: unknown) => value === null || value === undefined || value === '';
const asArray = (value: unknown): unknown[] => (Array.isArray(value) ? value : [value]);

export interface TableQuery {
  limit?: number;
  offset?: number;
  filter?: {
    queries?: Record<string, unknown[]>;
    order?: Record<string, 'ASC' | 'DESC'>;
    ranges?: Record<string, { from?: unknown; to?: unknown }>;
  };
}

/** The page of the rows that a query asks for, and how many match in all. */
export function queryRows(all: Row[], { limit, offset, filter = {} }: TableQuery, keys: TableModel['keys'] = {}) {
  const reader = (key: string) => {
    const read = keys[key];
    if (read) return read;
    if (all.length && !all.some((row) => key in row)) throw new Refusal(400, 'EINVALIDFILTER', { key });
    return (row: Row) => row[key];
  };

  const tests = [
    ...Object.entries(filter.queries ?? {}).map(([key, list]) => {
      const read = reader(key);
      const accepted = new Set(asArray(list).map(String));
      const passesEmpty = emptyPasses.some((marker) => accepted.has(marker));
      return (row: Row) => {
        const values = asArray(read(row)).filter((value) => !isEmpty(value));
        return values.length ? values.some((value) => accepted.has(String(value))) : passesEmpty;
      };
    }),
    ...Object.entries(filter.ranges ?? {}).map(([key, { from, to }]) => {
      const read = reader(key);
      return (row: Row) => {
        const value = read(row);
        return !isEmpty(value) && (isEmpty(from) || value! >= from!) && (isEmpty(to) || upTo(value, to) <= to!);
      };
    }),
  ];
  const rows = all.filter((row) => tests.every((passes) => passes(row)));

  const [column, direction] = Object.entries(filter.order ?? {})[0] ?? [];
  if (column) {
    const sign = direction === 'DESC' ? -1 : 1;
    rows.sort((a, b) => compare(a[column], b[column], sign));
  }
  const start = Number(offset) || 0;
  return { rows: rows.slice(start, limit === undefined ? undefined : start + Number(limit)), count: rows.length };
}

/** An instant lies within a range that ends on its day. */
const upTo = (value: unknown, end: unknown): NonNullable<unknown> =>
  typeof value === 'string' && typeof end === 'string' ? value.slice(0, end.length) : value!;

/** Rows without a value come last, whatever the direction. */
function compare(a: unknown, b: unknown, sign: number): number {
  if (isEmpty(a) || isEmpty(b)) return Number(isEmpty(a)) - Number(isEmpty(b));
  if (typeof a === 'number' && typeof b === 'number') return sign * (a - b);
  return sign * String(a).localeCompare(String(b), 'es', { numeric: true });
}

const plain = (value: unknown) => foldText(String(value)).trim();

/** The values of `column` in the records whose `member` fits; without a text to look for, in all of them. */
export function lookUp(records: Row[], member: string, text: string, column: string, whole = false): unknown[] {
  const wanted = plain(text);
  const chosen = wanted.split(',');
  const fits = (value: unknown) =>
    !isEmpty(value) && (chosen.includes(plain(value)) || (!whole && plain(value).includes(wanted)));
  const found = wanted ? records.filter((record) => asArray(record[member]).some(fits)) : records;
  return [...new Set(found.flatMap((record) => asArray(record[column])).filter((value) => !isEmpty(value)))];
}

get('/clubs/:club/table/filters', signedIn, (call) => {
  const { name = '', value = '', column = 'id' } = call.query;
  const [model, member] = [name.slice(0, name.indexOf('_')), name.slice(name.indexOf('_') + 1)];
  const source = lookups.get(name) ?? lookups.get(model) ?? tables.get(model);
  if (!source) throw new Refusal(501, 'ENOFILTER');
  source.right(call);
  return { name, value: lookUp(source.rows(call), member, value, column, source.choices?.includes(member)) };
});

post('/clubs/:club/filter/tableModel/:model', signedIn, (call) => {
  const model = tables.get(call.params['model']!);
  if (!model) throw new Refusal(501, 'ENOTABLE');
  model.right(call);
  return queryRows(model.rows(call), call.body, model.keys);
});
