import { DestroyRef, effect, inject, Injectable, InjectionToken, signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import { firstValueFrom, race, Subject, timer } from 'rxjs';
import type * as WrittenRecords from './written-records';
import type { RecordKind } from './written-records';

/** Whether the list that a screen belongs to is in sight. An open record tab covers it. */
export const IS_LIST_SHOWN = new InjectionToken<Signal<boolean>>('IS_LIST_SHOWN');

/** The outcome of a write is unforeseen if somebody has deleted the record, or if the response to the write was lost. */
type Outcome = 'foreseen' | 'unforeseen';

/** In milliseconds. Once no write has ended for so long, one that hangs does not keep back what others have changed. */
const longestWait = 2_000;

/** In milliseconds. Reads give up after that. */
const longestRead = 15_000;

/**
 * Tells the open screens which kinds of records have been written, whoever did it: every successful write is announced by
 * `recordChangesInterceptor`. After an action of several requests, lists are read again once, when all have ended.
 */
@Injectable({ providedIn: 'root' })
export class RecordChanges {
  private readonly counts = new Map<RecordKind, number>();
  private readonly held = new Set<() => void>();
  private readonly released = new Subject<true>();
  private isHolding = false;
  private table: typeof WrittenRecords | null = null;

  /** Emits at once what was written, which is before the action that has sent it goes on. */
  readonly written = new Subject<{ kinds: readonly RecordKind[]; outcome: Outcome }>();
  /** Emits when nothing is held back any more, so that lists can be read again. */
  readonly settled = new Subject<void>();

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

  /** Announces what a request to this URL of the platform has written, and returns it. */
  async announceWrite(url: string, outcome: Outcome): Promise<readonly RecordKind[]> {
    const isInTime = !!this.table;
    if (!isInTime) await this.loadTable();
    const kinds = this.table?.writtenRecords(url) ?? [];
    this.announce(kinds, isInTime ? outcome : 'unforeseen');
    return kinds;
  }

  /** Announces every kind, because what was read before may be out of date or incomplete. */
  async announceAll(): Promise<void> {
    await this.loadTable();
    this.announce(this.table?.allKinds ?? [], 'unforeseen');
  }

  announce(kinds: readonly RecordKind[], outcome: Outcome = 'foreseen'): void {
    if (!kinds.length) return;
    for (const kind of kinds) this.counts.set(kind, this.versionOf(kind) + 1);
    this.written.next({ kinds, outcome });
    if (!this.isHolding) void this.settle();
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
    this.isHolding = true;
    // The next request of the same action starts right after the response.
    do await new Promise((resolve) => setTimeout(resolve));
    while (this.held.size && (await firstValueFrom(race(this.released, timer(longestWait)))));
    this.isHolding = false;
    this.settled.next();
  }
}

/**
 * Calls `reload` after records of these kinds were written anywhere in the application. Behind an open record tab it waits
 * until the list is shown again. Call it in a constructor or a field initializer.
 *
 *     followRecords(['game', 'team'], () => this.games.reload());
 *
 * Call it for each list of its own, since one that is still being loaded is read again afterwards.
 *
 * A list that changes its own rows after its actions passes `whileHidden`, so that they stay selected. It then only follows
 * what is changed in the tabs above it, and what its actions could not foresee. If it does so after some of them, it passes a
 * function that tells whether one of these is running.
 */
export function followRecords(
  kinds: readonly RecordKind[],
  reload: () => unknown,
  { whileHidden = false }: { whileHidden?: boolean | (() => boolean) } = {},
): void {
  const isShown = inject(IS_LIST_SHOWN, { optional: true }) ?? signal(true);
  const changes = inject(RecordChanges);
  const changesRows = () => (typeof whileHidden === 'function' ? whileHidden() : whileHidden);
  let isOutdated = false;
  const isStale = signal(false);
  /** A resource that is being loaded refuses, although the platform may have answered before the write. */
  const readAgain = (end = Date.now() + longestRead): void => {
    const isOver = reload() !== false || subscription.closed || Date.now() > end;
    if (!isOver) setTimeout(readAgain, 300, end);
  };
  const subscription = changes.written.subscribe(({ kinds: written, outcome }) => {
    // An action may close its tab as soon as it has ended, so what counts is whether the list is hidden now.
    const isRight = outcome === 'foreseen' && untracked(isShown) && changesRows();
    isOutdated ||= !isRight && kinds.some((kind) => written.includes(kind));
  });
  subscription.add(
    changes.settled.subscribe(() => {
      if (isOutdated && untracked(isShown)) readAgain();
      else if (isOutdated) isStale.set(true);
      isOutdated = false;
    }),
  );
  inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  effect(() => {
    if (!isShown() || !isStale()) return;
    isStale.set(false);
    untracked(() => readAgain());
  });
}
