import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import dayjs from 'dayjs/esm';
import relativeTime from 'dayjs/esm/plugin/relativeTime';
import type { Instant } from '@core/records';
import { DateService } from '@core/services/date.service';

dayjs.extend(relativeTime);

/**
 * Formats an instant as "hace 3 horas". The pipe is impure because its text depends on the language in use. What seems to
 * happen within the next day is taken to happen now: more likely, the device's clock is slow.
 */
@Pipe({ name: 'timeAgo', pure: false })
export class TimeAgoPipe implements PipeTransform {
  private readonly dateService = inject(DateService);

  transform(date: Instant): string {
    const now = this.dateService.getMoment()();
    const then = this.dateService.getLocalDate(date);
    return (then.isAfter(now) && then.diff(now, 'day') < 1 ? now : then).fromNow();
  }
}
