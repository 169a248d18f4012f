import { computed, DOCUMENT, effect, inject, Injectable, signal } from '@angular/core';
import { defer, firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { errorStatus, isUnanswered, PartlyDone } from '@core/requests/api-error';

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

/** Names places in a selection, counted from 1, as in "3, 201–400". After the first ten parts it ends with "…". */
function rangesOf(places: readonly number[]): string {
  const ranges: number[][] = [];
  for (const place of places) {
    if (ranges.at(-1)?.at(-1) === place - 1) ranges.at(-1)![1] = place;
    else ranges.push([place]);
  }
  const names = ranges.map((range) => range.join('–'));
  return names.length > 10 ? `${names.slice(0, 10).join(', ')}…` : names.join(', ');
}

/** Sends an operation that names its records in the URL, with as many requests as it takes. */
@Injectable({ providedIn: 'root' })
export class Batches {
  /** How far an action of several requests is, for the dialog that waits for it. Null while there is none. */
  readonly progress = signal<{ done: number; total: number } | null>(null);

  constructor() {
    const { defaultView } = inject(DOCUMENT);
    const isRunning = computed(() => !!this.progress());
    const ask = (event: Event) => event.preventDefault();
    // Whoever leaves the document now would lose the requests that have not been sent.
    effect((onCleanup) => {
      if (!isRunning()) return;
      defaultView?.addEventListener('beforeunload', ask);
      onCleanup(() => defaultView?.removeEventListener('beforeunload', ask));
    });
  }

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

  /** Does the same for an operation that takes a single record. The order of the requests must not matter. */
  writeEach<Item>(items: readonly Item[], send: (item: Item) => Observable<unknown>): Promise<unknown> {
    const single = items.map((item) => [item]);
    // A browser sends no more at once, and a request that waits its turn would seem to get no response.
    return this.writeAll(single, ([item]) => send(item), 6);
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

  private async writeAll<Item, Answer>(
    batches: readonly (readonly Item[])[],
    send: (batch: readonly Item[]) => Observable<Answer>,
    atOnce = 1,
  ) {
    const items = batches.flat();
    const open = new Set(items);
    const total = open.size;
    const errors: unknown[] = [];
    let next = 0;
    let answer: Answer | undefined;
    const showProgress = () => this.progress.set({ done: total - open.size, total });
    const sendNext = async () => {
      while (next < batches.length) {
        const batch = batches[next++];
        try {
          answer = await firstValueFrom(send(batch));
          for (const item of batch) open.delete(item);
          showProgress();
        } catch (error) {
          errors.push(error);
          // Without a response, or without the right to do this, there is no point in going on.
          if (isUnanswered(error) || [401, 403].includes(errorStatus(error))) next = batches.length;
        }
      }
    };
    showProgress();
    await Promise.all(Array.from({ length: atOnce }, sendNext));
    this.progress.set(null);
    if (!errors.length) return answer!;
    const done = total - open.size;
    const failed = rangesOf(items.flatMap((item, place) => (open.has(item) ? place + 1 : [])));
    throw done ? new PartlyDone({ done, total, failed }) : errors[0];
  }
}
