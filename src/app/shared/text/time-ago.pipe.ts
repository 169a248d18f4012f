import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import dayjs from 'dayjs/esm';
import relativeTime from 'dayjs/esm/plugin/relativeTime';
import type { Instant } from '@core/records';
import { dateAndTime, DateService } from '@core/services/date.service';

dayjs.extend(relativeTime);

/** A device's clock may be a few minutes slow. */
const slackInMinutes = 5;

/**
 * Formats an instant as "hace 3 horas". The pipe is impure because its text depends on the language in use. What seems to
 * lie ahead has just happened by a slow clock, unless it `mayBePlanned`: then its day and hour are shown.
 */
@Pipe({ name: 'timeAgo', pure: false })
export class TimeAgoPipe implements PipeTransform {
  private readonly dateService = inject(DateService);

  transform(date: Instant, { mayBePlanned = false } = {}): string {
    const now = this.dateService.getMoment()();
    const then = this.dateService.getLocalDate(date);
    if (mayBePlanned && then.diff(now, 'minute') >= slackInMinutes) {
      return then.format(dateAndTime);
    }
    return (then.isAfter(now) ? now : then).fromNow();
  }
}
