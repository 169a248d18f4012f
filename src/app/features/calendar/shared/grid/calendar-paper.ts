import { ApplicationRef, inject, Injector, signal } from '@angular/core';
import type { Calendar } from '../../grid/calendar-kit';

/** Draws a calendar for a sheet of paper while its page is printed. Create it in an injection context. */
export class CalendarPaper {
  private readonly injector = inject(Injector);

  private readonly isPrinted = signal(false);
  readonly isInUse = this.isPrinted.asReadonly();

  constructor(private readonly calendar: () => Calendar | null) {}

  /** The library then draws all entries of a day. It measures them at once, so the styles for paper must apply already. */
  print(isPrinted: boolean): void {
    this.isPrinted.set(isPrinted);
    this.injector.get(ApplicationRef).tick();
    this.calendar()?.trigger(isPrinted ? '_beforeprint' : '_afterprint');
  }
}
