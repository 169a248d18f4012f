import spanishDates from 'dayjs/esm/locale/es';
import { local as spanishTexts } from '../../../assets/i18n/es-ES.visitors';

/** A language's texts: the catalogue's code and its tree of keys. */
export interface TranslationCatalogue {
  lang: string;
  data: Record<string, unknown>;
}

/** All texts of a language. */
export const CatalogueMap: Record<string, () => Promise<{ local: TranslationCatalogue }>> = {
  'ca-ES': () => import('../../../assets/i18n/ca-ES'),
  'de-DE': () => import('../../../assets/i18n/de-DE'),
  'el-GR': () => import('../../../assets/i18n/el-GR'),
  'en-GB': () => import('../../../assets/i18n/en-GB'),
  'en-us': () => import('../../../assets/i18n/en-us'),
  'es-ES': () => import('../../../assets/i18n/es-ES'),
  'eu-ES': () => import('../../../assets/i18n/eu-ES'),
  'fi-FI': () => import('../../../assets/i18n/fi-FI'),
  'fr-FR': () => import('../../../assets/i18n/fr-FR'),
  'gl-ES': () => import('../../../assets/i18n/gl-ES'),
  'it-IT': () => import('../../../assets/i18n/it-IT'),
  'nn-NO': () => import('../../../assets/i18n/nn-NO'),
  'pt-PT': () => import('../../../assets/i18n/pt-PT'),
  'ru-RU': () => import('../../../assets/i18n/ru-RU'),
  'sv-SE': () => import('../../../assets/i18n/sv-SE'),
  'va-ES': () => import('../../../assets/i18n/va-ES'),
};

/**
 * The texts of the pages that open without signing in, which `npm run generate` takes from the catalogues. Every start
 * needs the Spanish ones: they are part of the initial bundle, which saves the start a round trip.
 */
export const VisitorCatalogueMap: typeof CatalogueMap = {
  'ca-ES': () => import('../../../assets/i18n/ca-ES.visitors'),
  'de-DE': () => import('../../../assets/i18n/de-DE.visitors'),
  'el-GR': () => import('../../../assets/i18n/el-GR.visitors'),
  'en-GB': () => import('../../../assets/i18n/en-GB.visitors'),
  'en-us': () => import('../../../assets/i18n/en-us.visitors'),
  'es-ES': async () => ({ local: spanishTexts }),
  'eu-ES': () => import('../../../assets/i18n/eu-ES.visitors'),
  'fi-FI': () => import('../../../assets/i18n/fi-FI.visitors'),
  'fr-FR': () => import('../../../assets/i18n/fr-FR.visitors'),
  'gl-ES': () => import('../../../assets/i18n/gl-ES.visitors'),
  'it-IT': () => import('../../../assets/i18n/it-IT.visitors'),
  'nn-NO': () => import('../../../assets/i18n/nn-NO.visitors'),
  'pt-PT': () => import('../../../assets/i18n/pt-PT.visitors'),
  'ru-RU': () => import('../../../assets/i18n/ru-RU.visitors'),
  'sv-SE': () => import('../../../assets/i18n/sv-SE.visitors'),
  'va-ES': () => import('../../../assets/i18n/va-ES.visitors'),
};

/**
 * Date locales by catalogue code. They are listed because the bare language often formats dates otherwise ("en"). Write dates
 * through `DateService` and not with `Intl`, for which Chrome has no data in Basque or Galician.
 */
export const DateLocaleMap: Record<string, () => Promise<{ default: { name: string } }>> = {
  'ca-ES': () => import('./date-locales/ca'),
  'de-DE': () => import('dayjs/esm/locale/de'),
  'el-GR': () => import('./date-locales/el'),
  'en-GB': () => import('dayjs/esm/locale/en-gb'),
  'en-us': () => import('dayjs/esm/locale/en'),
  'es-ES': async () => ({ default: spanishDates }),
  'eu-ES': () => import('./date-locales/eu'),
  'fi-FI': () => import('./date-locales/fi'),
  'fr-FR': () => import('dayjs/esm/locale/fr'),
  'gl-ES': () => import('dayjs/esm/locale/gl'),
  'it-IT': () => import('dayjs/esm/locale/it'),
  'nn-NO': () => import('dayjs/esm/locale/nb'),
  'pt-PT': () => import('dayjs/esm/locale/pt'),
  'ru-RU': () => import('dayjs/esm/locale/ru'),
  'sv-SE': () => import('dayjs/esm/locale/sv'),
  'va-ES': () => import('./date-locales/ca'),
};
