/*
 * Checks, with the application's own German texts, that `SportNamePipe` translates a sport by its
 * code and otherwise falls back to the name it is given.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import de from '../../../assets/i18n/de-DE.json';
import { SportNamePipe } from './sport-name.pipe';

it('names a sport in the language in use, and one without a translation as the platform does', () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService(), SportNamePipe] });
  const translate = TestBed.inject(TranslateService);
  translate.setTranslation('de-DE', de);
  translate.use('de-DE');
  const names = TestBed.inject(SportNamePipe);
  expect(names.transform({ code: 'BLM', name: 'Balonmano' })).toBe('Handball');
  // This code has no German text, so the name is shown unchanged.
  expect(names.transform({ code: 'NEW', name: 'Tiro con arco' })).toBe('Tiro con arco');
});
