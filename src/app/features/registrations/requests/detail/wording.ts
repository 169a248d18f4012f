/*
 * Supplies the `Wording` with which a request's answers are turned into text. The services are
 * injected once, while each call of the returned function builds a new object with its own lists
 * of names.
 */
import { inject, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DateService } from '@core/services/date.service';
import { injectDecimalMark, measureText } from '@shared/forms/typed-amount/amount-text';
import { answerNames } from './answer-names';
import type { Wording } from './request-tree';

/** Returns a function whose every result loads the names of places and positions anew. */
export function injectWording(): () => Wording {
  // `inject` works only in an injection context, so the services are fetched here and the returned
  // function can be called later from anywhere.
  const dateService = inject(DateService);
  const decimalMark = injectDecimalMark();
  const injector = inject(Injector);
  const translateService = inject(TranslateService);
  return () => ({
    nameOf: answerNames(injector),
    longDay: (day) => dateService.getLocalDate(day, 'string', 'LL'),
    measure: (value, unit) => measureText(value, unit, decimalMark),
    // Translated at the time of the call, in the language then in use.
    text: (key) => translateService.instant(key),
  });
}
