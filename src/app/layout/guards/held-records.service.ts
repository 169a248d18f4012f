import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { RecordChanges } from '@core/requests/record-changes';
import type { RecordKind } from '@core/requests/written-records';
import { activeRoutes, navigationOf, tabNavigationOf } from './route-parameters';

/** Knows how old the records in the holders are. */
@Injectable({ providedIn: 'root' })
export class HeldRecords {
  private readonly recordChanges = inject(RecordChanges);
  private readonly router = inject(Router);
  private readonly readings = new WeakMap<object, ReturnType<typeof this.now>>();

  /** Reads a record, and notes when. */
  async read<Held extends object>(kind: RecordKind, read: () => Promise<Held>): Promise<Held> {
    const now = this.now(kind);
    const record = await read();
    this.readings.set(record, now);
    return record;
  }

  /**
   * Whether a record can be shown as it is: nobody has changed one of its kind here since it was read, and its pages or its
   * tab were in sight all the time, so that others have had little time to change it.
   */
  isFresh(held: object, kind: RecordKind, parameter: string): boolean {
    if (tabNavigationOf(this.router)?.isReturn) return false;
    const now = this.now(kind);
    const { version, after } = this.readings.get(held) ?? { ...now, version: 0 };
    const isInSight = activeRoutes(this.router.routerState.snapshot).some(({ params }) => parameter in params);
    // A redirect to one of the record's pages comes before any of them is in sight.
    return version === now.version && (after === now.after || isInSight);
  }

  /** Tells a record that this very navigation has read from one that an earlier page had left in the holder. */
  isNew(held: object): boolean {
    return this.readings.get(held)?.navigation === navigationOf(this.router);
  }

  private now(kind: RecordKind) {
    const after = this.router.lastSuccessfulNavigation()?.id;
    return { version: this.recordChanges.versionOf(kind), after, navigation: navigationOf(this.router) };
  }
}
