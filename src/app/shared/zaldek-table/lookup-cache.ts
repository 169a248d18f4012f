import { forkJoin, map, of, shareReplay, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { Lookup, Queries } from './server-query';

interface Entry {
  value: string;
  found: Observable<Queries>;
  isAnswered: boolean;
}

/**
 * The latest lookup of each column. A lookup returns the values that exist at that moment, so a row that is created or
 * changed later matches no query until the lookup has expired.
 */
export class LookupCache {
  private readonly entries = new Map<string, Entry>();

  constructor(private readonly send: (lookup: Lookup) => Observable<Queries>) {}

  /** Returns the `queries` of a table query. Only lookups that have changed or expired are sent. */
  resolve(lookups: readonly Lookup[]): Observable<Queries | undefined> {
    if (!lookups.length) return of(undefined);
    return forkJoin(lookups.map((lookup) => this.queriesOf(lookup))).pipe(map(allOf));
  }

  /** Keeps pending lookups, which are still fresh: screens often set their filters right after the table starts. */
  expireAll(): void {
    for (const [key, { isAnswered }] of this.entries) if (isAnswered) this.entries.delete(key);
  }

  private queriesOf(lookup: Lookup): Observable<Queries> {
    if (lookup.known) return of({ [lookup.key]: lookup.known });
    const value = String(lookup.value);
    const latest = this.entries.get(lookup.key);
    if (latest?.value === value) return latest.found;
    const found = this.send(lookup).pipe(
      tap(() => (entry.isAnswered = true)),
      shareReplay(1),
    );
    const entry: Entry = { value, found, isAnswered: false };
    this.entries.set(lookup.key, entry);
    return found;
  }
}

/** Joins the queries of several filters. A row must pass all of them, also where two of them ask for the same key. */
function allOf(parts: readonly Queries[]): Queries {
  const all: Queries = {};
  for (const [key, values] of parts.flatMap((part) => Object.entries(part))) {
    const accepted = new Set(values);
    all[key] = all[key]?.filter((value) => accepted.has(value)) ?? values;
  }
  return all;
}
