import type { Hex, Hsl, Html, Id, Instant } from './base';
import type { Currency, LanguageRecord, SeasonRecord, SeasonTypeRecord } from './platform';

export type ClubRecord = {
  id: Id;
  name: string;
  editableName: string | null;
  febName: string | null;
  type: 'CLB' | 'ORG' | 'FED' | 'CMP' | 'KVO';
  clubOwnerId: Id | null;
  clubParent?: Id;
  clubUrl: string | null;
  project: string | null;
  appStatus: boolean;
  appUrlIos: string | null;
  appUrlAndroid: string | null;
  countryId: Id;
  regionId: Id;
  townId: Id;
  postalCode: string;
  jerseys: [];
  googleAnalytics?: string;
  googleTagManager?: string;
  /** Number of visible sponsor categories. */
  sponsorCategories?: number;
  contact: { name: string; phone: string; email: string; address: string };
  facebookUrl: string;
  twitterUrl: string;
  instagramUrl: string;
  youtubeUrl: string;
  /** The URL of the club's content site. */
  wordpressUrl?: string | null;
  clubConfig: ClubConfigRecord;
  clubModules: ClubModulesRecord;
  clubSeo: ClubSeoRecord;
  clubImages: ClubImagesRecord;
  section: SportSectionRecord[];
  sponsorsConfig: SponsorsConfig;
};
/** A club's settings. A write sends `currency` (the ISO code), `seasonId` and `seasonType` in place of the records. */
export type ClubConfigRecord = {
  coin: Currency;
  season: SeasonRecord | null;
  seasonTypes: SeasonTypeRecord;
  languageCode: string;
  languageRegion: string | null;
  roleRequestPermission: boolean;
  registrationPermission: boolean;
  hideClubPubUser: boolean;
  gamesWidgetActivation: boolean;
  gamesMenuActivation: boolean;
  fullCompetitionClassification: boolean;
  facebookPageId: string | null;
  twitterToken: string | null;
  instagramId: string | null;
  metricoolHash?: string;
  calendar: { attendance: boolean; attendanceTeams: boolean; notifyAttendance: boolean };
};
/** A club that has no currency counts in euros. */
export const coinOf = (config?: Partial<ClubConfigRecord> | null): Pick<Currency, 'iso' | 'symbol' | 'decimals'> =>
  config?.coin ?? { iso: 'EUR', symbol: '€', decimals: 2 };

export type ClubModulesRecord = Record<
  | 'publications'
  | 'achievements'
  | 'accounting'
  | 'calendar'
  | 'sponsorship'
  | 'competition'
  | 'injuries'
  | 'inscriptions',
  'active' | 'blocked'
>;
/** The club's modules. The response also has one `…Config` field per module. */
export type ModulesAnswer = { clubModules: ClubModulesRecord; publicationsConfig: { prev: boolean; post: boolean } };
/** A language of a club. Exactly one is the default. */
export type ClubLanguageRecord = {
  id: Id;
  clubId: Id;
  languageCode: string;
  default: boolean;
  active: boolean;
  language: LanguageRecord;
};
/** A club's theme. Fonts are numbered 1 to 46. A write also accepts the images declared below. */
export type ClubStylesRecord = {
  fontMain: number;
  fontGeneral: number;
  primaryZaldek: Hsl;
  primaryZaldekText: Hex;
  secondaryZaldek: Hsl;
  secondaryZaldekText: Hex;
  navbarMenuBg: Hsl;
  navbarMenuText: Hex;
  navbarSubmenuBg: Hsl;
  navbarSubmenuText: Hex;
  linkColor: Hsl;
  linkSecondaryColor: Hsl;
};
export type ClubImagesRecord = Partial<
  Record<
    | 'navbar'
    | 'navbarTitle'
    | 'navbarApp'
    | 'clubTransparent'
    | 'splash'
    | 'favicon'
    | 'background'
    | 'player'
    | 'coach'
    | 'user'
    | 'team'
    | 'teamHeader'
    | 'teamBackground'
    | 'gameBackground',
    Id
  >
>;
export type ClubSeoRecord = {
  titleHome: string | null;
  descriptionHome: string | null;
  separator: '|' | '-' | '*' | '/' | '#' | ':' | '·' | null;
  pageEnd: string | null;
  index: boolean;
  image: string | null;
};
/** Search engines may list a club until it objects. */
export const isIndexed = (seo?: Partial<ClubSeoRecord> | null): boolean => seo?.index ?? true;

/**
 * A club's legal texts. The public response has `legal_notice`, `privacy` and `cookies`, each only if its flag is set.
 */
export type LegalConfig = {
  legalNoticePol: boolean;
  legalNoticeText: Html;
  privacyPol: boolean;
  privacyText: Html;
  cookiesPol: boolean;
  cookiesText: Html;
};
export type LopdData = {
  domainUrl: string;
  name: string;
  comercialName: string;
  socialAddress: string;
  nif: string;
  phone: string;
  email: string;
  expeditionDate: Instant;
  expeditionNumber: string;
};
/** A platform may send the password itself in place of `hasPassword`. It must never reach the page. */
export type ContentSiteCredentials = {
  url: string;
  username: string;
  hasPassword?: boolean;
  password?: string;
  postImportUrl: string | null;
};
/** Both paths start with "/", and `newUrl` has no language segment. */
export type UrlRedirection = { id: Id; oldUrl: string; newUrl: string };
/** A sport section of a club. The API returns the list as `{ rows }`. */
export type SportSectionRecord = {
  id: Id;
  clubId: Id;
  sportId: Id;
  name: string;
  visibility: boolean;
  hasCompetition: boolean;
  ord: number;
  slug: string;
  lastSlug: string;
  deleteable: boolean;
  numTeams: number;
};
/** The linked social accounts. Each network is loaded by a request of its own. */
export type SocialLinks = {
  twitter: { oauth_token: string; twitter?: { userProfile: string } };
  facebook: { isVinculated: boolean; page?: string };
  instagram: { isVinculated: boolean; instagramUser?: { username: string } };
};
export type SponsorsConfig = { displayType: 'stack' | 'swipe' | 'list'; visibility: boolean; showCategory: boolean };
