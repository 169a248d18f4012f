import { DestroyRef, effect, inject, Injectable, InjectionToken, signal, untracked } from '@angular/core';
import type { Signal, WritableResource } from '@angular/core';
import { Subject } from 'rxjs';
import { UnderWay } from './running-writes';
import type { RecordKind } from './written-records';

/** Whether the list that a screen belongs to is in sight. An open record tab covers it. */
export const IS_LIST_SHOWN = new InjectionToken<Signal<boolean>>('IS_LIST_SHOWN');

/** In milliseconds. Once nothing has been written for so long, an action that hangs does not keep back what others have changed. */
const longestWait = 2_000;
const checkEvery = 20;

/**
 * Tells the open screens which kinds of records have been written, whoever did it: every successful write is announced by
 * `recordChangesInterceptor`. After an action of several requests, lists are read again once, when all have ended.
 */
@Injectable({ providedIn: 'root' })
export class RecordChanges {
  private readonly underWay = inject(UnderWay);
  private readonly counts = new Map<RecordKind, number>();
  private readonly unannounced = new Set<RecordKind>();
  private latest = 0;

  /** Emits what was written once the user's actions have ended, so that lists can be read again. */
  readonly written = new Subject<ReadonlySet<RecordKind>>();

  /** Returns a number that is higher after records of these kinds were written, to compare a held record's age with. */
  versionOf(...kinds: RecordKind[]): number {
    return kinds.reduce((sum, kind) => sum + (this.counts.get(kind) ?? 0), 0);
  }

  announce(kinds: readonly RecordKind[]): void {
    const isFirst = !this.unannounced.size;
    this.latest = Date.now();
    for (const kind of kinds) {
      this.counts.set(kind, this.versionOf(kind) + 1);
      this.unannounced.add(kind);
    }
    if (isFirst && kinds.length) void this.settle();
  }

  private async settle(): Promise<void> {
    // The next request of the same action starts right after the response.
    do await new Promise((resolve) => setTimeout(resolve, checkEvery));
    while (this.underWay.actions.size && Date.now() < this.latest + longestWait);
    const written = new Set(this.unannounced);
    this.unannounced.clear();
    this.written.next(written);
  }
}

/**
 * Calls `reload` after records of these kinds were written anywhere in the application. Behind an open record tab it waits
 * until the list is shown again. Call it in a constructor or a field initializer, once for each list.
 *
 *     followRecords(['game', 'team'], () => readAgain(this.games));
 */
export function followRecords(kinds: readonly RecordKind[], reload: () => unknown): void {
  const isShown = inject(IS_LIST_SHOWN, { optional: true }) ?? signal(true);
  const isStale = signal(false);
  const subscription = inject(RecordChanges).written.subscribe((written) => {
    if (kinds.some((kind) => written.has(kind))) isStale.set(true);
  });
  inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  effect(() => {
    if (!isShown() || !isStale()) return;
    isStale.set(false);
    untracked(reload);
  });
}

/** Reads a list again. What is still being read is dropped, because it may show the list as it was before the write. */
export function readAgain<Value>(list: WritableResource<Value>): void {
  if (list.isLoading()) list.set(list.value());
  list.reload();
}
