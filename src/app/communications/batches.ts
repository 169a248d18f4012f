import { inject, Injectable, signal } from '@angular/core';
import { defer, firstValueFrom, from } from 'rxjs';
import type { Observable, ObservableInput } from 'rxjs';
import { errorStatus, isUnanswered, PartlyDone } from '@core/requests/api-error';
import { Unsent } from '@core/requests/unsent';

/** Many servers refuse a URL of more than 8,000 characters. Half of that leaves room for the rest of it. */
const longestList = 4000;

/** Cuts a list into parts that are short enough for a URL. */
export function batchesOf<Item>(items: readonly Item[]): Item[][] {
  const batches: Item[][] = [[]];
  let length = 0;
  for (const item of items) {
    const added = String(item).length + 1;
    if (length && length + added > longestList) {
      batches.push([]);
      length = 0;
    }
    batches.at(-1)!.push(item);
    length += added;
  }
  return batches;
}

const listOf = <Item>(items: Item | readonly Item[]) => (Array.isArray(items) ? items : [items]) as readonly Item[];

/**
 * What became of the records from `from` to `to` of a selection, counted from 1. What is `lost` may have been carried out,
 * and what has `failed` may not have been sent.
 */
export interface Part<Answer> {
  readonly from: number;
  readonly to: number;
  outcome: 'done' | 'lost' | 'failed';
  answer?: Answer;
}

/** Names places in a selection, as in "3, 201–400". After the first ten ranges it ends with "…". */
function placesOf(parts: readonly Part<unknown>[]): string {
  const ranges: [number, number][] = [];
  for (const { from, to } of parts) {
    const last = ranges.at(-1);
    if (last?.[1] === from - 1) last[1] = to;
    else ranges.push([from, to]);
  }
  const names = ranges.map(([from, to]) => (from === to ? from : `${from}–${to}`));
  return names.length > 10 ? `${names.slice(0, 10).join(', ')}…` : names.join(', ');
}

/** Returns the last answer, or throws a `PartlyDone`. */
function answerOf<Answer>(parts: readonly Part<Answer>[]): Answer {
  const open = parts.filter(({ outcome }) => outcome !== 'done');
  if (!open.length) return parts.at(-1)?.answer as Answer;
  const total = parts.at(-1)!.to;
  const done = open.reduce((rest, { from, to }) => rest - (to - from + 1), total);
  const isLost = open.some(({ outcome }) => outcome === 'lost');
  throw new PartlyDone({ done, total, failed: placesOf(open) }, isLost);
}

/** Sends an operation that names its records in the URL, with as many requests as it takes. */
@Injectable({ providedIn: 'root' })
export class Batches {
  private readonly unsent = inject(Unsent);

  /** How far an action of several requests is, for the dialog that waits for it. Null while there is none. */
  readonly progress = signal<{ done: number; total: number } | null>(null);

  /**
   * Sends the changes of many records one request after another. One that is refused does not stop the others; if only
   * some succeed, the result is a `PartlyDone`.
   */
  write<Item, Answer>(
    items: Item | readonly Item[],
    send: (batch: readonly Item[]) => Observable<Answer>,
  ): Observable<Answer> {
    const batches = batchesOf(listOf(items));
    return batches.length > 1 ? defer(async () => answerOf(await this.writeParts(batches, send))) : send(batches[0]);
  }

  /** Does the same for an operation that takes a single record. The order of the requests must not matter. */
  async writeEach<Item>(items: readonly Item[], send: (item: Item) => Observable<unknown>): Promise<unknown> {
    const single = items.map((item) => [item]);
    // A browser sends no more at once, and a request that waits its turn would seem to get no response.
    return answerOf(await this.writeParts(single, ([item]) => send(item), 6));
  }

  /** Reads the records one request after another, and joins the responses. */
  read<Item, Found>(
    items: Item | readonly Item[],
    load: (batch: readonly Item[]) => Observable<Found[]>,
  ): Observable<Found[]> {
    const batches = batchesOf(listOf(items));
    if (batches.length === 1) return load(batches[0]);
    return defer(async () => {
      const found: Found[] = [];
      for (const batch of batches) found.push(...(await firstValueFrom(load(batch))));
      return found;
    });
  }

  /** Sends an action on many records, and returns what became of each batch. It only fails if nothing was done. */
  async writeParts<Item, Answer>(
    batches: readonly (readonly Item[])[],
    send: (batch: readonly Item[]) => ObservableInput<Answer>,
    atOnce = 1,
  ): Promise<Part<Answer>[]> {
    let total = 0;
    const parts = batches.map((batch): Part<Answer> => ({
      from: total + 1,
      to: (total += batch.length),
      outcome: 'failed',
    }));
    const errors: unknown[] = [];
    let [next, done] = [0, 0];
    const sendNext = async () => {
      while (next < batches.length) {
        const [batch, part] = [batches[next], parts[next++]];
        try {
          part.answer = await firstValueFrom(from(send(batch)));
          part.outcome = 'done';
          this.progress.set({ done: (done += batch.length), total });
        } catch (error) {
          errors.push(error);
          if (isUnanswered(error)) part.outcome = 'lost';
          // Without a response, or without the right to do this, there is no point in going on.
          if (isUnanswered(error) || [401, 403].includes(errorStatus(error))) next = batches.length;
        }
      }
    };
    const release = this.unsent.hold();
    this.progress.set({ done, total });
    await Promise.all(Array.from({ length: atOnce }, sendNext));
    this.progress.set(null);
    release();
    if (errors.length && !done) throw errors.find(isUnanswered) ?? errors[0];
    return parts;
  }
}
