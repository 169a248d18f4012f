import { DestroyRef, effect, inject, Injectable, InjectionToken, signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import { firstValueFrom, race, Subject, timer } from 'rxjs';
import { RUNNING_WRITES } from './running-writes';
import type { RecordKind } from './written-records';

/** Whether the list that a screen belongs to is in sight. An open record tab covers it. */
export const IS_LIST_SHOWN = new InjectionToken<Signal<boolean>>('IS_LIST_SHOWN');

/** The kinds that were written, and whether the screen that has sent the write knows what became of them. */
type Written = Map<RecordKind, 'foreseen' | 'unforeseen'>;

/** In milliseconds. Once no write has ended for so long, one that hangs does not keep back what others have changed. */
const longestWait = 2_000;

/** In milliseconds. Reads give up after that. */
const longestRead = 15_000;

/** In milliseconds: how long lists are read again on a line that has lost the response to a write, and how often. */
const deadLine = { patience: 5 * 60_000, pause: 10_000 };

/**
 * Tells the open screens which kinds of records have been written, whoever did it: every successful write is announced by
 * `recordChangesInterceptor`. An action of several requests is announced once, when all have ended.
 */
@Injectable({ providedIn: 'root' })
export class RecordChanges {
  private readonly runningWrites = inject(RUNNING_WRITES);
  private readonly announced = new Subject<Written>();
  private written: Written = new Map();
  private readonly counts = new Map<RecordKind, number>();
  /** What may have been written unseen lately. */
  private inDoubt: { kinds: readonly RecordKind[]; end: number } = { kinds: [], end: 0 };
  private isPausing = false;

  /** Emits at once when a write has ended, which is before the action that has sent it goes on. */
  readonly writeEnded = new Subject<void>();
  readonly all = this.announced.asObservable();

  /** Returns a number that is higher after records of these kinds were written, to compare a held record's age with. */
  versionOf(...kinds: RecordKind[]): number {
    return kinds.reduce((sum, kind) => sum + (this.counts.get(kind) ?? 0), 0);
  }

  /**
   * Visitors write nothing, so the table stays out of the initial bundle. Call it when a write begins, because the line may
   * be dead by its end.
   */
  readonly loadTable = () => import('./written-records').catch(() => null);

  /** Announces what a request to this URL of the platform has written. */
  async announceWrite(url: string, outcome?: 'unforeseen'): Promise<void> {
    this.writeEnded.next();
    const table = await this.loadTable();
    if (!table) return;
    const kinds = table.writtenRecords(url);
    if (outcome) {
      const earlier = Date.now() < this.inDoubt.end ? this.inDoubt.kinds : [];
      this.inDoubt = { kinds: [...earlier, ...kinds], end: Date.now() + deadLine.patience };
    }
    this.announce(kinds, outcome);
  }

  /** Announces every kind, because what was read before may be out of date or incomplete. */
  async announceAll(): Promise<void> {
    this.announce((await this.loadTable())?.allKinds ?? [], 'unforeseen');
  }

  /**
   * Call it when a read gets no response. A line that loses the response to a write often stays dead for a while, and the
   * old rows of a list that could not be read again would say that nothing was written.
   */
  noteLostRead(): void {
    if (this.isPausing || Date.now() > this.inDoubt.end) return;
    this.isPausing = true;
    setTimeout(() => {
      this.isPausing = false;
      this.announce(this.inDoubt.kinds, 'unforeseen');
    }, deadLine.pause);
  }

  /** Resolves once the screens know of everything that has been written so far. */
  async told(): Promise<void> {
    await this.loadTable();
    if (this.written.size) await firstValueFrom(this.announced);
  }

  /** The outcome is unforeseen if somebody has deleted the record, or if the response to the write was lost. */
  announce(kinds: readonly RecordKind[], outcome: 'foreseen' | 'unforeseen' = 'foreseen'): void {
    for (const kind of kinds) this.counts.set(kind, this.versionOf(kind) + 1);
    const isWaiting = this.written.size > 0;
    for (const kind of kinds) if (this.written.get(kind) !== 'unforeseen') this.written.set(kind, outcome);
    if (!isWaiting && kinds.length) void this.tellOnceQuiet();
  }

  private async tellOnceQuiet(): Promise<void> {
    // The next request of the same action starts right after the response.
    await new Promise((resolve) => setTimeout(resolve));
    const nextEnd = race(...this.runningWrites, timer(longestWait));
    if (this.runningWrites.size && (await firstValueFrom(nextEnd, { defaultValue: true }))) return this.tellOnceQuiet();
    const { written } = this;
    this.written = new Map();
    this.announced.next(written);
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
 * A list that changes its own rows after each of its actions passes `whileHidden`. It then only follows what is changed in
 * the tabs above it, and what its actions could not foresee. One that does so after some of its actions runs these through
 * the returned function, so that the rows stay selected.
 */
export function followRecords(
  kinds: readonly RecordKind[],
  reload: () => unknown,
  { whileHidden = false }: { whileHidden?: boolean } = {},
): <T>(action: () => Promise<T>) => Promise<T> {
  const isShown = inject(IS_LIST_SHOWN, { optional: true }) ?? signal(true);
  const isStale = signal(false);
  const changes = inject(RecordChanges);
  // An action may close its tab as soon as it has ended, so the list can be in sight before it is told.
  let wasHidden = false;
  let ownActions = 0;
  /** A resource that is being loaded refuses, although the platform may have answered before the write. */
  const readAgain = (end = Date.now() + longestRead): void => {
    const isOver = reload() !== false || subscription.closed || Date.now() > end;
    if (!isOver) setTimeout(readAgain, 300, end);
  };
  const subscription = changes.writeEnded.subscribe(() => (wasHidden ||= !untracked(isShown)));
  subscription.add(
    changes.all.subscribe((written) => {
      const isFromTab = wasHidden;
      wasHidden = false;
      if (!kinds.some((kind) => written.has(kind))) return;
      if (!untracked(isShown)) isStale.set(true);
      else if (isFromTab || kinds.some((kind) => written.get(kind) === 'unforeseen') || !(whileHidden || ownActions))
        readAgain();
    }),
  );
  inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  effect(() => {
    if (!isShown() || !isStale()) return;
    isStale.set(false);
    untracked(() => readAgain());
  });
  return async (action) => {
    ownActions++;
    try {
      return await action();
    } finally {
      void changes.told().then(() => ownActions--);
    }
  };
}
