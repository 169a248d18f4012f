/*
 * Checks the table's wording against the real translation files, so an edit to those texts can
 * break these cases. Each case sets up its own language and then asks the service for a plural or
 * an empty-list sentence.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import en from '../../../assets/i18n/en-GB.json';
import es from '../../../assets/i18n/es-ES.json';
import fr from '../../../assets/i18n/fr-FR.json';
import ru from '../../../assets/i18n/ru-RU.json';
import { TableTexts } from './table-texts.service';

const catalogues = { 'en-GB': en, 'es-ES': es, 'fr-FR': fr, 'ru-RU': ru };

function setUp(language: keyof typeof catalogues): TableTexts {
  TestBed.configureTestingModule({ providers: [provideTranslateService({ fallbackLang: 'es-ES' })] });
  const translate = TestBed.inject(TranslateService);
  // Both catalogues are registered before `use`, so that switching the language finds its texts in
  // place without a loader.
  translate.setTranslation('es-ES', es);
  translate.setTranslation(language, catalogues[language]);
  translate.use(language);
  return TestBed.inject(TableTexts);
}

it.each([
  ['en-GB', '0 games, 1 game, 2 games, 21 games'],
  ['es-ES', '0 partidos, 1 partido, 2 partidos, 21 partidos'],
  ['fr-FR', '0 match, 1 match, 2 matchs, 21 matchs'],
  ['ru-RU', '0 матчей, 1 матч, 2 матча, 5 матчей, 12 матчей, 21 матч, 34 матча'],
] as const)('counts rows in %s', (language, written) => {
  const texts = setUp(language);
  // The expected text is also the input: "21 games" parses to 21, and the word returned for 21
  // must rebuild the same piece.
  const counted = written.split(', ').map((text) => `${parseInt(text)} ${texts.rowsName('games', parseInt(text))}`);
  expect(counted.join(', ')).toBe(written);
});

it.each([
  ['fr-FR', 'Rien pour le moment : les partenaires apparaîtront ici'],
  ['ru-RU', 'Пока нет спонсоров'],
] as const)('says in %s that a list is still empty', (language, text) => {
  // Non-breaking spaces become plain ones, so the expected sentences can be typed normally.
  expect(setUp(language).noneYet('sponsors').replaceAll('\u00a0', ' ')).toBe(text);
});
