import { Injectable, signal } from '@angular/core';
import { defer, firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { errorStatus, isUnanswered, PartlyDone } from '@core/api-error';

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

/** Sends an operation that names its records in the URL, with as many requests as it takes. */
@Injectable({ providedIn: 'root' })
export class Batches {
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
    return batches.length > 1 ? defer(() => this.writeAll(batches, send)) : send(batches[0]);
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

  private async writeAll<Item, Answer>(batches: Item[][], send: (batch: readonly Item[]) => Observable<Answer>) {
    const total = batches.flat().length;
    const failed: string[] = [];
    const errors: unknown[] = [];
    let [done, place] = [0, 0];
    let answer: Answer | undefined;
    try {
      for (const batch of batches) {
        this.progress.set({ done: place, total });
        try {
          answer = await firstValueFrom(send(batch));
          done += batch.length;
        } catch (error) {
          errors.push(error);
          // Without a response, or without the right to do this, there is no point in going on.
          const isLast = isUnanswered(error) || [401, 403].includes(errorStatus(error));
          failed.push(`${place + 1}–${isLast ? total : place + batch.length}`);
          if (isLast) break;
        }
        place += batch.length;
      }
    } finally {
      this.progress.set(null);
    }
    if (!errors.length) return answer!;
    throw done ? new PartlyDone({ done, total, failed: failed.join(', ') }) : errors[0];
  }
}
