import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Day } from '@core/records';
import { DateService } from '@core/services/date.service';
import { LabelPipe } from '@shared/text/label.pipe';

/**
 * Tells when a series of payments really begins. Its start only stands for a month, so that on 29 December a pay day of 5
 * charges a payment in the past.
 */
@Component({
  selector: 'app-first-due',
  imports: [LabelPipe, TranslatePipe],
  template: `
    @if (text(); as day) {
      <p>
        {{ 'module.store.first_payment_ponth' | translate | label }} <b>{{ day }}</b>
      </p>
    }
  `,
  styles: `
    p {
      margin: 0 0 var(--space-5);
    }
  `,
  host: { 'aria-live': 'polite' },
})
export class FirstDueComponent {
  private readonly dates = inject(DateService);

  readonly due = input.required<Day | null>();
  /** The day that was typed as the start. */
  readonly start = input.required<Day | null>();

  protected readonly text = computed(() => {
    const due = this.due();
    return due && due !== this.start() ? this.dates.getLocalDate(due, 'string', 'L') : '';
  });
}
