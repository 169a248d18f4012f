import type { TranslateService } from '@ngx-translate/core';
import type { ClubLanguage } from '@core/services/clubs.service';

/**
 * Lists languages for a sentence, as in "Catalán, Inglés". The catalogue's names, such as "Catalán (España) - CA-ES", are
 * made for a select: of the country, only what tells two variants of a language apart is kept.
 */
export function languagesInWords(
  languages: readonly ClubLanguage[],
  all: readonly ClubLanguage[],
  translate: TranslateService,
): string {
  const nameOf = ({ codeRegion, languageCode }: ClubLanguage) => {
    const hasVariants = all.filter((other) => other.languageCode === languageCode).length > 1;
    const name: string = translate.instant(`global.languages.${codeRegion}`);
    return name.split(hasVariants ? ' - ' : ' (')[0];
  };
  return languages.map(nameOf).join(', ');
}
