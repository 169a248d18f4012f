/*
 * Turns the required list of days into one line of text, each day formatted by the date service
 * and set apart by a middle dot. The text follows the input, and an empty list leaves it empty.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { Day } from '@core/records';
import { DateService } from '@core/services/date.service';

/** Lists the days on which the dues of a payment are charged. */
@Component({
  selector: 'app-due-days',
  template: `{{ text() }}`,
  styles: `
    :host {
      display: block;
      color: var(--ink-soft);
      font-size: var(--text-s);
    }
  `,
})
export class DueDaysComponent {
  private readonly dateService = inject(DateService);

  readonly days = input.required<readonly Day[]>();

  protected readonly text = computed(() =>
    this.days()
      .map((day) => this.dateService.getLocalDate(day, 'string', 'L'))
      .join(' · '),
  );
}
