import { inject, Injectable } from '@angular/core';
import { RecordChanges } from './record-changes';

/** In milliseconds: how long after a write lists are read again on a dead line, and how often. */
const deadLine = { patience: 5 * 60_000, pause: 10_000 };

/**
 * Reads lists again until the line is back, if it dies around a write. It often stays dead for a while, and the old rows of
 * a list that could not be read again would say that nothing was written.
 */
@Injectable({ providedIn: 'root' })
export class LostLine {
  private readonly changes = inject(RecordChanges);
  private end = 0;
  private isPausing = false;

  noteWrite(): void {
    this.end = Date.now() + deadLine.patience;
  }

  /** Call it when a read gets no response. */
  noteRead(): void {
    if (this.isPausing || Date.now() > this.end) return;
    this.isPausing = true;
    setTimeout(() => {
      this.isPausing = false;
      void this.changes.announceAll();
    }, deadLine.pause);
  }
}
