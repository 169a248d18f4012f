/*
 * Translates the key that ForCountPipe picks for a count and compares the noun, using the
 * application's own catalogues.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import es from '../../../assets/i18n/es-ES.json';
import fr from '../../../assets/i18n/fr-FR.json';
import ru from '../../../assets/i18n/ru-RU.json';
import { ForCountPipe } from './for-count.pipe';

// The counts lie where the plural rules part: 0 takes the singular in French but not in Spanish,
// and in Russian 21 goes with 1 and 34 with 2, while 12 goes with 5.
it.each([
  ['es-ES', [0, 1, 2, 21], ['puntos', 'punto', 'puntos', 'puntos']],
  ['fr-FR', [0, 1, 2], ['point', 'point', 'points']],
  ['ru-RU', [0, 1, 2, 5, 12, 21, 34], ['очков', 'очко', 'очка', 'очков', 'очков', 'очко', 'очка']],
])('puts the noun after a count into the form that %s needs', (language, counts, nouns) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService({ fallbackLang: 'es-ES' }), ForCountPipe] });
  const translate = TestBed.inject(TranslateService);
  for (const [code, texts] of Object.entries({ 'es-ES': es, 'fr-FR': fr, 'ru-RU': ru })) {
    translate.setTranslation(code, texts);
  }
  translate.use(language);
  const forCount = TestBed.inject(ForCountPipe);
  const noun = (count: number) => translate.instant(forCount.transform('module.user.points', count));
  expect(counts.map(noun)).toEqual(nouns);
  // This key must come back unchanged for a count of 1 in each of the three languages.
  expect(forCount.transform('global.common.teams', 1)).toBe('global.common.teams');
});
