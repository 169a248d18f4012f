const rules: Record<string, Intl.PluralRules> = {
  'fr-FR': new Intl.PluralRules('fr'),
  'ru-RU': new Intl.PluralRules('ru'),
};

/**
 * Returns the form of a noun that a count needs. French counts 0 like 1. Russian counts 21 like 1, and has a form of
 * its own for 2 to 4. The other languages only set 1 apart.
 */
export function pluralForm(count: number, language: string | null): Intl.LDMLPluralRule {
  const rule = language ? rules[language] : undefined;
  return rule?.select(count) ?? (count === 1 ? 'one' : 'other');
}
