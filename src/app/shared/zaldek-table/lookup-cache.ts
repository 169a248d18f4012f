import { forkJoin, map, of, shareReplay, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { Lookup } from './server-query';

interface Entry {
  value: string;
  found: Observable<unknown[]>;
  isAnswered: boolean;
}

/**
 * The latest lookup of each column. A lookup returns the values that exist at that moment, so a row that is created or
 * changed later matches no query until the lookup has expired.
 */
export class LookupCache {
  private readonly entries = new Map<string, Entry>();

  constructor(private readonly send: (lookup: Lookup) => Observable<unknown[]>) {}

  /** Returns the `queries` of a table query. Only lookups that have changed or expired are sent. */
  resolve(lookups: readonly Lookup[]): Observable<Record<string, unknown[]> | undefined> {
    if (!lookups.length) return of(undefined);
    return forkJoin(lookups.map((lookup) => this.valuesOf(lookup))).pipe(
      map((found) => Object.fromEntries(lookups.map(({ key }, i) => [key, found[i]]))),
    );
  }

  /** Keeps pending lookups, which are still fresh: screens often set their filters right after the table starts. */
  expireAll(): void {
    for (const [key, { isAnswered }] of this.entries) if (isAnswered) this.entries.delete(key);
  }

  private valuesOf(lookup: Lookup): Observable<unknown[]> {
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
