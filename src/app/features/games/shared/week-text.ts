import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { injectRangeText } from '@shared/text/day-range';
import type { GameWindow } from './game-window';

/** Returns a function that names a week, as in "Del 29 de junio al 5 de julio de 2026". */
export function injectWeekText(): (week: GameWindow) => string {
  const rangeText = injectRangeText();
  const translate = inject(TranslateService);
  return (week) => {
    const { key, values } = rangeText(week);
    return translate.instant(key, values);
  };
}
