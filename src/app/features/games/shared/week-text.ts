import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DateService } from '@core/services/date.service';
import type { GameWindow } from './game-window';

/** Returns a function that names a week, as in "Del 29 al 05 de julio de 2026". */
export function injectWeekText(): (week: GameWindow) => string {
  const dateService = inject(DateService);
  const translate = inject(TranslateService);
  return (week) => {
    const [first, last] = [week.first, week.last].map((day) => dateService.getLocalDate(day));
    return translate.instant('module.admin.from_to_week', {
      dayFrom: first.format('DD'),
      dayTo: last.format('DD'),
      month: dateService.getMonthInDate(last),
      year: last.format('YYYY'),
    });
  };
}
