import { inject, Injectable } from '@angular/core';
import { RecordChanges } from './record-changes';
import type { RecordKind } from './written-records';

/** In milliseconds: how long lists are read again on a line that has lost the response to a write, and how often. */
const deadLine = { patience: 5 * 60_000, pause: 10_000 };

/**
 * Reads lists again until the line is back that has lost the response to a write. It often stays dead for a while, and the
 * old rows of a list that could not be read again would say that nothing was written.
 */
@Injectable({ providedIn: 'root' })
export class LostLine {
  private readonly changes = inject(RecordChanges);
  /** What may have been written unseen lately. */
  private inDoubt: readonly RecordKind[] = [];
  private end = 0;
  private isPausing = false;

  noteWrite(kinds: readonly RecordKind[]): void {
    this.inDoubt = [...(Date.now() < this.end ? this.inDoubt : []), ...kinds];
    this.end = Date.now() + deadLine.patience;
  }

  /** Call it when a read gets no response. */
  noteRead(): void {
    if (this.isPausing || Date.now() > this.end) return;
    this.isPausing = true;
    setTimeout(() => {
      this.isPausing = false;
      this.changes.announce(this.inDoubt, 'unforeseen');
    }, deadLine.pause);
  }
}
