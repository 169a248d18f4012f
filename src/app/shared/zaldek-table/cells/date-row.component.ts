import { Component, computed, inject, input } from '@angular/core';
import { DateService } from '@core/services/date.service';
import { datePattern } from '../date-pattern';

/** Shows a day or an instant in local time, formatted for the current language. */
@Component({ selector: 'app-date-row', template: `{{ text() }}` })
export class DateRowComponent {
  private readonly dateService = inject(DateService);

  readonly value = input<unknown>();
  /** A format string of the date library. */
  readonly format = input<string | undefined>();
  /** At midnight only the day is shown. */
  readonly ignoreMidDay = input<boolean | undefined>(false);

  protected readonly text = computed(() => {
    const value = this.value() as string | number | Date | null | undefined;
    const date = value ? this.dateService.getLocalDate(value) : null;
    if (!date?.isValid()) return '-';
    return date.format(datePattern({ dateFormat: this.format(), ignoreMidDay: this.ignoreMidDay() }, date));
  });
}
