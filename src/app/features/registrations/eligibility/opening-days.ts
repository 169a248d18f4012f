import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { dateOf, platformDayOf } from '@core/days/dates';
import type { InscriptionRecord } from '@core/records';
import { DateService } from '@core/services/date.service';

const isBareDay = (date: string) => !date.includes('T');

/** A bare day stands for its start on the user's clock. */
const instantOf = (date: string) => (isBareDay(date) ? dateOf(date) : new Date(date));

export function isOpen(
  { initialDate, finalDate }: Pick<InscriptionRecord, 'initialDate' | 'finalDate'>,
  now = new Date(),
): boolean {
  return !(initialDate && instantOf(initialDate) > now) && !(finalDate && instantOf(finalDate) < now);
}

/** Writes an opening or closing date as the club's calendar day, so that server and browser show the same one. */
@Pipe({ name: 'longDay' })
export class LongDayPipe implements PipeTransform {
  private readonly dateService = inject(DateService);

  transform(date: string): string {
    return this.dateService.getLocalDate(dateOf(isBareDay(date) ? date : platformDayOf(date)), 'string', 'LL');
  }
}
