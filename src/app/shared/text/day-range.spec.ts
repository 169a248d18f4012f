/*
 * Runs injectRangeText with the application's own catalogues and month names, so each row covers
 * the choice of the key, its values and the finished sentence. A row holds the language, the two
 * days, then the long and the short wording.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { InitializeMomentService } from '@core/services/initialize-moment.service';
import ca from '../../../assets/i18n/ca-ES.json';
import de from '../../../assets/i18n/de-DE.json';
import es from '../../../assets/i18n/es-ES.json';
import { injectRangeText } from './day-range';

const catalogues = { 'ca-ES': ca, 'de-DE': de, 'es-ES': es };

// From 28 December 2026 to 3 January 2027 the years differ: the long form names both, the short
// one neither. A single day reads the same in both forms, as its key and its full month name
// ignore the form.
it.each([
  ['es-ES', '2026-07-06', '2026-07-12', 'Del 6 al 12 de julio de 2026', '6 al 12 de jul'],
  ['es-ES', '2026-06-29', '2026-07-05', 'Del 29 de junio al 5 de julio de 2026', '29 de jun al 5 de jul'],
  ['es-ES', '2026-12-28', '2027-01-03', 'Del 28 de diciembre de 2026 al 3 de enero de 2027', '28 de dic al 3 de ene'],
  ['es-ES', '2026-07-05', '2026-07-05', '5 de julio de 2026', '5 de julio de 2026'],
  ['ca-ES', '2026-03-30', '2026-04-05', "30 de març – 5 d'abril de 2026", "30 de març – 5 d'abr."],
  ['de-DE', '2026-03-30', '2026-04-05', '30. März bis 5. April 2026', '30. März bis 5. Apr.'],
] as const)('names the days in %s from %s to %s', async (language, first, last, ...written) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  await TestBed.inject(InitializeMomentService).loadLocale(language);
  const translate = TestBed.inject(TranslateService);
  translate.setTranslation(language, catalogues[language]);
  translate.use(language);

  // injectRangeText calls inject and needs this context; the function it returns does not.
  const rangeText = TestBed.runInInjectionContext(injectRangeText);
  const texts = (['long', 'short'] as const).map((form) => rangeText({ first, last }, form));
  expect(texts.map(({ key, values }) => translate.instant(key, values))).toEqual(written);
});
