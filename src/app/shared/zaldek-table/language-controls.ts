import type { Id } from '@core/records';
import type { ClubLanguage } from '@core/services/clubs.service';
import type { TableButton, TableRowConfig } from './table-settings';

export const languageName = ({ codeRegion }: ClubLanguage): string => `global.languages.${codeRegion}`;

/** Returns the toolbar select (key "language") of a list that shows one of the club's languages at a time. */
export const languageSelector = (languages: readonly ClubLanguage[], selected: () => Id | undefined): TableButton => ({
  type: 'selector',
  placeholder: 'global.placeholder.select_language',
  broadcastKey: 'language',
  condition: () => languages.length > 1,
  options: languages.map((language) => ({ name: languageName(language), value: language.id })),
  // A getter, because a list may return to the language in use by itself.
  get default() {
    return selected();
  },
});

/** Language codes keep the columns narrow. The region is added only to tell two variants of a language apart. */
function languageHeading({ languageCode, codeRegion }: ClubLanguage, all: readonly ClubLanguage[]): string {
  const hasVariants = all.filter((other) => other.languageCode === languageCode).length > 1;
  return (hasVariants ? codeRegion : languageCode).toUpperCase();
}

/** Returns one column for each language, whose cell shows the row's translation. */
export function languageColumns<Row extends object>(
  languages: readonly ClubLanguage[],
  renderComponent: TableRowConfig<Row>['renderComponent'],
): Record<string, TableRowConfig<Row>> {
  const columnOf = (language: ClubLanguage): TableRowConfig<Row> => ({
    title: languageHeading(language, languages),
    dontTranslateTitle: true,
    type: 'custom',
    class: 'column-button',
    languageId: language.id,
    renderComponent,
  });
  return Object.fromEntries(languages.map((language) => [`language_${language.id}`, columnOf(language)]));
}
