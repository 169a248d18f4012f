import { get, post, Refusal, signedIn } from './api.ts';
import type { Call, Right } from './api.ts';
import { foldText } from './records.ts';

type Row = Record<string, unknown>;

/** The records that a column filter searches. */
export interface Lookup {
  right: Right;
  rows: (call: Call) => Row[];
  /** Fields with a select filter. Selected values must match exactly, while typed text may match anywhere. */
  choices?: string[];
}

/** A list that the client's table reads page by page. It also serves the lookups for its own columns. */
export interface TableModel extends Lookup {
  /** Returns every row that the caller may see, with fields named after the table's columns. */
  rows: (call: Call) => Row[];
  /** Reads the value for a query or range key that is not a field of the row. */
  keys?: Record<string, (row: Row) => unknown>;
}

const tables = new Map<string, TableModel>();
const lookups = new Map<string, Lookup>();

/** Registers a table: `tableModel('Transactions', { right: roles('ADM', 'ACC'), rows: ({ club }) => … })`. */
export function tableModel(name: string, model: TableModel): void {
  tables.set(name, model);
}

/**
 * `lookupModel('User', …)` serves every filter name that begins with "User_"; the rest names a field of the rows.
 * A lookup registered under a full filter name ("User_seasons") takes precedence.
 */
export function lookupModel(name: string, lookup: Lookup): void {
  lookups.set(name, lookup);
}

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

/** Returns the requested page of rows and the total number of matches. */
export function queryRows(all: Row[], { limit, offset, filter = {} }: TableQuery, keys: TableModel['keys'] = {}) {
  const reader = (key: string) => {
    const read = keys[key];
    if (read) return read;
    if (all.length && !all.some((row) => key in row)) throw new Refusal(400, 'EINVALIDFILTER', { key });
    return (row: Row) => row[key];
  };

  // `petitionRole` names the caller's own roles. The rows are limited by the token instead, which cannot be forged.
  const { petitionRole: _claimed, ...queries } = filter.queries ?? {};
  const tests = [
    ...Object.entries(queries).map(([key, list]) => {
      const read = reader(key);
      const accepted = new Set(asArray(list).map(String));
      return (row: Row) => asArray(read(row)).some((value) => !isEmpty(value) && accepted.has(String(value)));
    }),
    ...Object.entries(filter.ranges ?? {}).map(([key, { from, to }]) => {
      const read = reader(key);
      return (row: Row) => {
        const value = read(row);
        return !isEmpty(value) && (isEmpty(from) || value >= from) && (isEmpty(to) || upTo(value, to) <= to);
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

/** Cuts an instant to the precision of the range's end, so that the last day is included. */
const upTo = (value: unknown, end: unknown): NonNullable<unknown> =>
  typeof value === 'string' && typeof end === 'string' ? value.slice(0, end.length) : value!;

/** Rows without a value come last, whatever the direction. */
function compare(a: unknown, b: unknown, sign: number): number {
  if (isEmpty(a) || isEmpty(b)) return Number(isEmpty(a)) - Number(isEmpty(b));
  if (typeof a === 'number' && typeof b === 'number') return sign * (a - b);
  return sign * String(a).localeCompare(String(b), 'es', { numeric: true });
}

const plain = (value: unknown) => foldText(String(value)).trim();

/** Returns the values of `column` in the records whose `member` matches `text`. An empty text matches all. */
export function lookUp(records: Row[], member: string, text: string, column: string, whole = false): unknown[] {
  const wanted = plain(text);
  // Several choices are joined by commas, but a name may hold a comma too: a whole name is tried first.
  const isOneName = wanted.includes(',') && records.some((record) => plain(record[member]) === wanted);
  const isChosen = (name: string) => (isOneName ? name === wanted : `,${wanted},`.includes(`,${name},`));
  const fits = (value: unknown) =>
    !isEmpty(value) && (isChosen(plain(value)) || (!whole && plain(value).includes(wanted)));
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
  const model = tables.get(call.params['model']);
  if (!model) throw new Refusal(501, 'ENOTABLE');
  model.right(call);
  return queryRows(model.rows(call), call.body, model.keys);
});
