import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import dayjs from 'dayjs/esm';
import relativeTime from 'dayjs/esm/plugin/relativeTime';
import type { Instant } from '@core/records';
import { DateService } from '@core/services/date.service';

dayjs.extend(relativeTime);

/** "hace 3 horas". Not pure: the same instant reads otherwise once another language is in use. */
@Pipe({ name: 'timeAgo', pure: false })
export class TimeAgoPipe implements PipeTransform {
  private readonly dateService = inject(DateService);

  transform(date: Instant): string {
    return this.dateService.getLocalDate(date).fromNow();
  }
}
