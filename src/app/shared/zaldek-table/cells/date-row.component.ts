import { Component, computed, inject, input } from '@angular/core';
import { DateService } from '@core/services/date.service';

/** Shows a day or an instant in local time, formatted for the current language. */
@Component({ selector: 'app-date-row', template: `{{ text() }}` })
export class DateRowComponent {
  private readonly dateService = inject(DateService);

  readonly value = input<unknown>();
  /** A format string of the date library. */
  readonly format = input('L', { transform: (format?: string) => format || 'L' });
  /** At midnight only the day is shown. */
  readonly ignoreMidDay = input<boolean | undefined>(false);

  protected readonly text = computed(() => {
    const value = this.value() as string | number | Date | null | undefined;
    const date = value ? this.dateService.getLocalDate(value) : null;
    if (!date?.isValid()) return '-';
    const isMidnight = date.hour() === 0 && date.minute() === 0;
    return date.format(this.ignoreMidDay() && isMidnight ? 'L' : this.format());
  });
}
