import type { TranslateService } from '@ngx-translate/core';

const rules: Record<string, Intl.PluralRules> = {
  'fr-FR': new Intl.PluralRules('fr'),
  'ru-RU': new Intl.PluralRules('ru'),
};

/**
 * Names the form of a noun that a count needs. French counts 0 like 1. Russian counts 21 like 1, and has a form of its
 * own for 2 to 4. The other languages only set 1 apart.
 */
function pluralForm(count: number, language: string | null): Intl.LDMLPluralRule {
  const rule = language ? rules[language] : undefined;
  return rule?.select(count) ?? (count === 1 ? 'one' : 'other');
}

/**
 * Returns the key of the form in which a noun follows a count: `points_one` or `points_few` instead of `points`, where
 * the language in use has such a text.
 */
export function keyForCount(translate: TranslateService, key: string, count: number): string {
  const ownForm = `${key}_${pluralForm(count, translate.getCurrentLang())}`;
  return translate.hasTranslationKey(ownForm) ? ownForm : key;
}
