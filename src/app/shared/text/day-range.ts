import { inject } from '@angular/core';
import type { Day } from '@core/records';
import { DateService } from '@core/services/date.service';

export interface DayRange {
  first: Day;
  last: Day;
}

/** A catalogue key with the values of its placeholders. */
export interface RangeText {
  key: string;
  values: Record<string, string>;
}

const singleDay = 'module.games.description_day';
const keys = {
  long: {
    sameMonth: 'module.games.description_week_with_year',
    sameYear: 'module.games.description_months_with_year',
    otherYear: 'module.games.date_range_description',
  },
  /** With short names of months, and without a year. */
  short: {
    sameMonth: 'module.games.description_week',
    sameYear: 'module.games.description_months',
    otherYear: 'module.games.description_months',
  },
};

/**
 * Returns a function that names the days from `first` to `last` with every month that they lie in, as in "Del 29 de
 * junio al 5 de julio de 2026". A single day always has its year.
 */
export function injectRangeText() {
  const dateService = inject(DateService);

  return ({ first, last }: DayRange, form: keyof typeof keys = 'long'): RangeText => {
    const monthFormat = form === 'short' && first !== last ? 'MMM' : 'MMMM';
    const [from, to] = [first, last].map((day) => {
      const date = dateService.getLocalDate(day);
      return { day: date.format('D'), month: dateService.getMonthInDate(date, monthFormat), year: date.format('YYYY') };
    });
    const span = from.year !== to.year ? 'otherYear' : from.month !== to.month ? 'sameYear' : 'sameMonth';
    return {
      key: first === last ? singleDay : keys[form][span],
      values: {
        ...{ dayFrom: from.day, monthFrom: from.month, yearFrom: from.year },
        ...{ dayTo: to.day, monthTo: to.month, yearTo: to.year },
        ...{ day: to.day, month: to.month, year: to.year },
      },
    };
  };
}
