import { DestroyRef, effect, inject, Injectable, InjectionToken, signal, untracked } from '@angular/core';
import type { Signal, WritableResource } from '@angular/core';
import { firstValueFrom, race, Subject, timer } from 'rxjs';
import type * as WrittenRecords from './written-records';
import type { RecordKind } from './written-records';

/** Whether the list that a screen belongs to is in sight. An open record tab covers it. */
export const IS_LIST_SHOWN = new InjectionToken<Signal<boolean>>('IS_LIST_SHOWN');

/** In milliseconds. Once no write has ended for so long, one that hangs does not keep back what others have changed. */
const longestWait = 2_000;

/**
 * Tells the open screens which kinds of records have been written, whoever did it: every successful write is announced by
 * `recordChangesInterceptor`. After an action of several requests, lists are read again once, when all have ended.
 */
@Injectable({ providedIn: 'root' })
export class RecordChanges {
  private readonly counts = new Map<RecordKind, number>();
  private readonly held = new Set<() => void>();
  private readonly released = new Subject<true>();
  private readonly unannounced = new Set<RecordKind>();
  private table: typeof WrittenRecords | null = null;

  /** Emits what was written once nothing is held back any more, so that lists can be read again. */
  readonly written = new Subject<ReadonlySet<RecordKind>>();

  /** Returns a number that is higher after records of these kinds were written, to compare a held record's age with. */
  versionOf(...kinds: RecordKind[]): number {
    return kinds.reduce((sum, kind) => sum + (this.counts.get(kind) ?? 0), 0);
  }

  /**
   * Visitors write nothing, so the table stays out of the initial bundle. Call it when a write begins, because the line may
   * be dead by its end.
   */
  async loadTable(): Promise<void> {
    this.table ??= await import('./written-records').catch(() => null);
  }

  /** Announces what a request to this URL of the platform has written. */
  async announceWrite(url: string): Promise<void> {
    // If it is there, the version is higher before the action goes on that has sent the write.
    if (!this.table) await this.loadTable();
    this.announce(this.table?.writtenRecords(url) ?? []);
  }

  /** Announces every kind, because what was read before may be out of date or incomplete. */
  async announceAll(): Promise<void> {
    await this.loadTable();
    this.announce(this.table?.allKinds ?? []);
  }

  announce(kinds: readonly RecordKind[]): void {
    const isFirst = !this.unannounced.size;
    for (const kind of kinds) {
      this.counts.set(kind, this.versionOf(kind) + 1);
      this.unannounced.add(kind);
    }
    if (isFirst && kinds.length) void this.settle();
  }

  /** Keeps lists as they are while a write is under way or is to follow. Returns the function that ends this. */
  holdBack(): () => void {
    const release = () => {
      this.held.delete(release);
      this.released.next(true);
    };
    this.held.add(release);
    return release;
  }

  private async settle(): Promise<void> {
    // The next request of the same action starts right after the response.
    do await new Promise((resolve) => setTimeout(resolve));
    while (this.held.size && (await firstValueFrom(race(this.released, timer(longestWait)))));
    const written = new Set(this.unannounced);
    this.unannounced.clear();
    this.written.next(written);
  }
}

/**
 * Calls `reload` after records of these kinds were written anywhere in the application. Behind an open record tab it waits
 * until the list is shown again. Call it in a constructor or a field initializer, once for each list.
 *
 *     followRecords(['game', 'team'], () => reloadNow(this.games));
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
export function reloadNow<Value>(list: WritableResource<Value>): void {
  if (list.isLoading()) list.set(list.value());
  list.reload();
}
