/*
 * Runs LateTexts as the handler of a real translate service, to see that one missing key brings in
 * the remaining texts for this language and the next.
 */
import { TestBed } from '@angular/core/testing';
import { provideMissingTranslationHandler, provideTranslateService, TranslateService } from '@ngx-translate/core';
import { LateTexts } from './late-texts';
import { TranslationService } from './services/translation.service';

it('fetches the texts that visitors do not need when a page asks for one, in each language', async () => {
  const missingTranslationHandler = provideMissingTranslationHandler(LateTexts);
  TestBed.configureTestingModule({ providers: [provideTranslateService({ missingTranslationHandler })] });
  const translation = TestBed.inject(TranslationService);
  const translate = TestBed.inject(TranslateService);
  await translation.loadTranslations();
  await translation.changeLanguage('ca-ES');
  const texts = () =>
    ['global.common.teams', 'global.navigation.transactions', 'A title'].map((key) => translate.instant(key));

  // The missing key gives an empty text and starts the fetch; a text without the global or module
  // prefix comes back unchanged.
  expect(texts()).toEqual(['Equips', '', 'A title']);
  // The handler does not hand out its promise, so the test asks again until the text is there.
  await vi.waitFor(() => expect(texts()).toEqual(['Equips', 'Moviments', 'A title']));
  await translation.changeLanguage('fr-FR');
  expect(texts()).toEqual(['Équipes', 'Opérations', 'A title']);
  expect(translate.instant('global.no_such_text')).toBe('global.no_such_text');
});
