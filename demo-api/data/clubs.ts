/*
 * Creates the demo's first four clubs and its seasons from the current date. `blankClub` returns a
 * complete club with defaults, and `createClubs` spreads or assigns the particulars of each club
 * over it. Small helpers turn short argument lists into sections, languages, images, modules and
 * permissions, and derive ids from the club's id. The seasons come first, because one club's
 * configuration refers to the running season. Other code builds further clubs on the same helpers.
 */
import type {
  ClubLanguageRecord,
  ClubRecord,
  ClubStylesRecord,
  ContentSiteCredentials,
  LegalConfig,
  LopdData,
  SportSectionRecord,
  UrlRedirection,
} from '../../src/app/core/records/clubs.ts';
import type { PermissionCode, RolePermissions } from '../../src/app/core/records/users.ts';
import { currencies, languages, seasonTypes } from './catalogues.ts';
import type { Language } from './catalogues.ts';

/**
 * `start` and `end` are ISO timestamps at midnight UTC. `end` is the first day after the season:
 * one that runs to June ends on 1 July.
 */
export interface Season {
  id: string;
  title: string;
  start: string;
  end: string;
  /** Code of its season type. */
  type: string;
}

/** Ids of the seasons of type SAP, which every demo club follows. */
export const seasonIds = { last: '1', running: '2', next: '3' };

export type Section = Omit<SportSectionRecord, 'deleteable' | 'numTeams'>;

/**
 * `clubModules` walks this list, so a name added here turns up as active in each club that does
 * not block it.
 */
export const moduleNames = [
  'publications',
  'achievements',
  'accounting',
  'calendar',
  'sponsorship',
  'competition',
  'injuries',
  'inscriptions',
] as const;
export type ModuleName = (typeof moduleNames)[number];

/**
 * The position of a name determines its image id in `clubImages`. Add new names at the end, or the
 * ids of the later ones shift.
 */
export const imageNames = [
  'navbar',
  'navbarTitle',
  'navbarApp',
  'clubTransparent',
  'splash',
  'favicon',
  'background',
  'player',
  'coach',
  'user',
  'team',
  'teamHeader',
  'teamBackground',
  'gameBackground',
] as const;
export type ImageName = (typeof imageNames)[number];

/** The public club record. The routes add the computed fields of its sections. */
export interface PublicClub extends Omit<ClubRecord, 'section'> {
  section: Section[];
}

export interface ClubLanguage extends ClubLanguageRecord {
  language: Language;
}

export type PermittedRole = keyof RolePermissions[PermissionCode];

/** A club's public record, together with the data that has its own endpoints. */
export interface DemoClub {
  id: string;
  /**
   * What the club's public record holds. The fields below it are kept apart and are not part of
   * `record`.
   */
  record: PublicClub;
  styles: ClubStylesRecord;
  languages: ClubLanguage[];
  /**
   * Settings exist only for some modules, so a reader has to expect a missing key.
   */
  moduleSettings: Partial<Record<ModuleName, Record<string, unknown>>>;
  permissions: RolePermissions;
  legal: LegalConfig;
  legalOwner: LopdData | null;
  redirections: UrlRedirection[];
  contentSite: ContentSiteCredentials;
}

/**
 * Months count from 0, and values outside 0 to 11 roll over into the neighbouring year: month -1
 * of 2025 is December 2024. `createSeasons` relies on this when it adds and subtracts months.
 */
const utc = (year: number, month: number, day = 1) => new Date(Date.UTC(year, month, day));

/**
 * Last, running and next season. They run from September to June; the running one is stretched where today would
 * otherwise lie outside it or near its edge, so that the demo is in mid-season all year.
 */
function createSeasons(today: Date): Season[] {
  const september = 8;
  // The season is named after the year in which it begins. March 2025 gives 2024, and October 2025
  // gives 2025.
  const startYear = today.getUTCMonth() >= september ? today.getUTCFullYear() : today.getUTCFullYear() - 1;
  const earlier = (a: Date, b: Date) => (a < b ? a : b);
  const later = (a: Date, b: Date) => (a > b ? a : b);
  // Begins on 1 September or on the first of the month three months back, whichever is earlier. In
  // October 2025 that is 1 July 2025, and in March 2025 it stays 1 September 2024.
  const start = earlier(utc(startYear, september), utc(today.getUTCFullYear(), today.getUTCMonth() - 3));
  // Ends on 1 July or on the first of the month four months ahead, whichever is later. In August
  // 2025 the season of 2024 thus lasts until 1 December 2025.
  const end = later(utc(startYear + 1, 6), utc(today.getUTCFullYear(), today.getUTCMonth() + 4));
  // The title comes from the year and not from the dates, so a stretched season keeps its usual
  // name: 2024 gives '2024/25'.
  const school = (id: string, year: number, from: Date, to: Date): Season => ({
    id,
    title: `${year}/${String(year + 1).slice(2)}`,
    start: from.toISOString(),
    end: to.toISOString(),
    type: 'SAP',
  });
  const calendarYear = (id: string, year: number): Season => ({
    id,
    title: String(year),
    start: utc(year, 0).toISOString(),
    end: utc(year + 1, 0).toISOString(),
    type: 'NAT',
  });
  // The neighbours give way when the running season is stretched, so the three never overlap. In
  // October 2025 the last one ends on 1 July 2025, where the running one begins. In August 2025
  // the next one begins on 1 December instead of 1 September. The calendar years are not adjusted.
  return [
    school(seasonIds.last, startYear - 1, utc(startYear - 1, september), earlier(utc(startYear, 6), start)),
    school(seasonIds.running, startYear, start, end),
    school(seasonIds.next, startYear + 1, later(utc(startYear + 1, september), end), utc(startYear + 2, 6)),
    calendarYear('11', today.getUTCFullYear() - 1),
    calendarYear('12', today.getUTCFullYear()),
    calendarYear('13', today.getUTCFullYear() + 1),
  ];
}

/**
 * The club is read from the first character of the id, so '701' belongs to club '7'. This works
 * only for club ids of one character. `slug` carries the section's id in front, as in
 * '101-baloncesto', and `lastSlug` is the bare name.
 */
export const section = (id: string, sportId: string, name: string, slug: string, ord: number): Section => ({
  id,
  clubId: id.charAt(0),
  sportId,
  name,
  visibility: true,
  hasCompetition: true,
  ord,
  slug: `${id}-${slug}`,
  lastSlug: slug,
});

/** Finds a language by code and region ("EN-us"). A code alone returns its first variant. */
export function findLanguage(name: string): Language | undefined {
  // A missing region and an empty one are treated alike: 'ES' and 'ES-' both return the first
  // entry with that code. The comparison is case-sensitive, and an unknown name gives undefined.
  const [code, region] = name.split('-');
  return languages.find((language) => language.code === code && (!region || language.region === region));
}

/** The first language is the default. A leading "-" marks an inactive one. */
export const clubLanguages = (clubId: string, ...names: string[]): ClubLanguage[] =>
  names.map((name, index) => {
    // Strips only a leading hyphen, so the one in 'EN-us' survives. The assertion requires a name
    // from the catalogue, since any other would throw on `language.code`.
    const language = findLanguage(name.replace(/^-/, ''))!;
    // The id joins the club's id and the place counted from 1: '-FR', fourth in club 2, becomes
    // '24'. Inactive languages take a number too, so switching one on or off keeps the other ids.
    return {
      id: `${clubId}${index + 1}`,
      clubId,
      languageCode: language.code,
      default: index === 0,
      active: !name.startsWith('-'),
      language,
    };
  });

/**
 * Gives each image an id made of the club's id and its place in `imageNames` plus 10, so 'favicon'
 * of club 2 is '215'. Starting at 10 keeps that part at two digits. The names in `missing` are
 * left out entirely, without a null, and the others keep their ids because the index still counts
 * the full list.
 */
export const clubImages = (clubId: string, ...missing: ImageName[]) =>
  Object.fromEntries(
    imageNames.flatMap((name, index) => (missing.includes(name) ? [] : [[name, `${clubId}${index + 10}`]])),
  ) as Partial<Record<ImageName, string>>;

/**
 * Lists each module with an explicit state, so a reader never has to interpret a missing key.
 */
const clubModules = (...blocked: ModuleName[]) =>
  Object.fromEntries(
    moduleNames.map((name) => [name, blocked.includes(name) ? 'blocked' : 'active']),
  ) as PublicClub['clubModules'];

/**
 * Roles that are not passed get an explicit false instead of being left out.
 */
const grants = (...allowed: PermittedRole[]): Record<PermittedRole, boolean> => {
  // This list has to match `PermittedRole` by hand. The cast on the result hides a forgotten role
  // from the type checker, and that role would then read as undefined.
  const all: PermittedRole[] = ['ACC', 'EDI', 'COA', 'COO', 'TUT', 'PLA', 'MEM', 'FAN'];
  return Object.fromEntries(all.map((code) => [code, allowed.includes(code)])) as Record<PermittedRole, boolean>;
};

/** Returns a new club with all modules on, neutral colours and no sections. */
export function blankClub(id: string, name: string, languageName: string): DemoClub {
  // An unknown language name falls back to the first catalogue entry instead of failing.
  // `clubConfig` and `languages` are both filled from this one value, so they agree in a new club.
  const language = findLanguage(languageName) ?? languages[0];
  // The record, styles and lists are new objects on each call, so clubs can be changed
  // independently. The currency and the season type are not copied: clubs with the same one share
  // the catalogue's object, which should not be modified in place.
  return {
    id,
    record: {
      id,
      name,
      editableName: name,
      febName: null,
      type: 'CLB',
      clubOwnerId: null,
      clubUrl: null,
      project: null,
      appStatus: false,
      appUrlIos: null,
      appUrlAndroid: null,
      countryId: '724',
      regionId: '',
      townId: '',
      postalCode: '',
      jerseys: [],
      contact: { name: '', phone: '', email: '', address: '' },
      facebookUrl: '',
      twitterUrl: '',
      wordpressUrl: null,
      instagramUrl: '',
      youtubeUrl: '',
      clubConfig: {
        coin: currencies[0],
        season: null,
        seasonTypes: seasonTypes[0],
        languageCode: language.code,
        languageRegion: language.region,
        roleRequestPermission: true,
        registrationPermission: true,
        hideClubPubUser: false,
        gamesWidgetActivation: true,
        gamesMenuActivation: true,
        fullCompetitionClassification: true,
        facebookPageId: null,
        twitterToken: null,
        instagramId: null,
        calendar: { attendance: true, attendanceTeams: true, notifyAttendance: false },
      },
      clubModules: clubModules(),
      clubSeo: {
        titleHome: null,
        descriptionHome: null,
        separator: null,
        pageEnd: null,
        index: true,
        image: null,
      },
      clubImages: {},
      section: [],
      sponsorsConfig: { displayType: 'stack', visibility: true, showCategory: true },
    },
    styles: {
      fontMain: 2,
      fontGeneral: 9,
      primaryZaldek: '0,0,0',
      primaryZaldekText: '#ffffff',
      secondaryZaldek: '0,0,0',
      secondaryZaldekText: '#ffffff',
      navbarMenuBg: '0,0,0',
      navbarMenuText: '#ffffff',
      navbarSubmenuBg: '0,0,0',
      navbarSubmenuText: '#ffffff',
      linkColor: '0,0,0',
      linkSecondaryColor: '0,0,0',
    },
    languages: clubLanguages(id, `${language.code}-${language.region ?? ''}`),
    moduleSettings: { publications: { prev: true, post: true } },
    permissions: {
      PUB: grants('EDI', 'COA', 'COO'),
      COM: grants('EDI', 'COA', 'COO', 'TUT', 'PLA', 'MEM'),
      NTF: grants('EDI', 'COA', 'COO'),
    },
    legal: {
      legalNoticePol: false,
      legalNoticeText: '',
      privacyPol: false,
      privacyText: '',
      cookiesPol: false,
      cookiesText: '',
    },
    legalOwner: null,
    redirections: [],
    contentSite: { url: '', username: '', postImportUrl: null, hasPassword: false },
  };
}

export function createClubs(today: Date): { clubs: DemoClub[]; seasons: Season[] } {
  // The same season objects go to the caller and into the configuration of club 2, so a change to
  // the running season shows in both places.
  const seasons = createSeasons(today);
  const newValmarin = blankClub('1', 'Club Deportivo Valmarín', 'ES');
  // Object spread is shallow. `record` has to spread the blank record again inside, or the fields
  // not named here would be lost, and the same goes for `legal`. Nested objects written out in
  // full, such as `contact` and `styles`, replace the default whole and need all their keys. The
  // first name given to `clubLanguages` should be the language passed to `blankClub`, because the
  // default flag comes from the former and `languageCode` from the latter.
  const valmarin: DemoClub = {
    ...newValmarin,
    record: {
      ...newValmarin.record,
      editableName: 'CD Valmarín',
      febName: 'C.D. VALMARIN',
      clubUrl: 'http://localhost',
      appStatus: true,
      regionId: '46',
      townId: '46900',
      postalCode: '46991',
      contact: {
        name: 'Secretaría del club',
        phone: '960000141',
        email: 'hola@valmarin.example',
        address: 'Pabellón Municipal, avenida del Faro 14, Valmarín',
      },
      facebookUrl: 'https://social.example/cdvalmarin',
      twitterUrl: 'https://social.example/cdvalmarin',
      wordpressUrl: 'https://contenidos.valmarin.example',
      instagramUrl: 'https://social.example/cdvalmarin',
      youtubeUrl: 'https://social.example/cdvalmarin',
      clubSeo: {
        titleHome: null,
        descriptionHome:
          'Noticias, partidos, equipos e inscripciones del Club Deportivo Valmarín: baloncesto y fútbol sala para todas las edades, a dos pasos del mar.',
        separator: '|',
        pageEnd: 'Baloncesto y fútbol sala en Valmarín',
        index: true,
        image: null,
      },
      clubImages: clubImages('1'),
      section: [
        section('101', '18', 'Baloncesto', 'baloncesto', 0),
        section('102', '22', 'Fútbol sala', 'futbol-sala', 1),
        { ...section('103', '28', 'Pádel', 'padel', 2), visibility: false, hasCompetition: false },
      ],
      sponsorsConfig: { displayType: 'swipe', visibility: true, showCategory: true },
    },
    styles: {
      fontMain: 21,
      fontGeneral: 8,
      primaryZaldek: '214,84,36',
      primaryZaldekText: '#ffffff',
      secondaryZaldek: '38,96,54',
      secondaryZaldekText: '#1b2333',
      navbarMenuBg: '217,72,20',
      navbarMenuText: '#ffffff',
      navbarSubmenuBg: '215,76,28',
      navbarSubmenuText: '#ffffff',
      linkColor: '214,84,36',
      linkSecondaryColor: '18,88,40',
    },
    languages: clubLanguages('1', 'ES', 'EN', 'CA', 'IT'),
    legal: {
      ...newValmarin.legal,
      privacyPol: true,
      privacyText:
        '<h2>Tus datos en el CD Valmarín</h2><p>Usamos tus datos para gestionar tu ficha, tus inscripciones y los avisos de tu equipo. No los cedemos a nadie más que a la federación que tramita tu licencia.</p><p>Puedes pedir que los corrijamos o los borremos en la secretaría del club.</p>',
    },
    legalOwner: {
      domainUrl: 'http://localhost',
      name: 'Club Deportivo Valmarín',
      comercialName: 'CD Valmarín',
      socialAddress: 'Avenida del Faro 14, 46991 Valmarín (Valencia)',
      nif: 'G00000141',
      phone: '960000141',
      email: 'privacidad@valmarin.example',
      expeditionDate: '1987-05-12T00:00:00.000Z',
      expeditionNumber: 'CV-1987-0141',
    },
    redirections: [
      { id: '1', oldUrl: '/antigua', newUrl: '/registrations/public/list' },
      { id: '2', oldUrl: '/equipos-viejos', newUrl: '/team/select' },
      { id: '4', oldUrl: '/index.php?page=3', newUrl: '/club/contact' },
    ],
    contentSite: {
      url: 'https://contenidos.valmarin.example',
      username: 'editor',
      postImportUrl: null,
      hasPassword: true,
    },
  };

  const newPuigserena = blankClub('2', 'Unió Esportiva Puigserena', 'CA');
  // Differs from club 1 in settings that pages may depend on: Catalan as the default, an inactive
  // language, two variants of English, three blocked modules and three missing images.
  // `clubConfig` is spread from the blank club because only some of its fields change. The
  // redirection has id 3, which club 1 skips, so these ids are unique across the clubs.
  const puigserena: DemoClub = {
    ...newPuigserena,
    record: {
      ...newPuigserena.record,
      editableName: 'UE Puigserena',
      clubUrl: 'http://club2.localhost',
      appStatus: true,
      appUrlIos: 'https://apps.example/ios/puigserena',
      appUrlAndroid: 'https://apps.example/android/puigserena',
      regionId: '17',
      townId: '17900',
      postalCode: '17991',
      contact: {
        name: 'Oficina de la Unió',
        phone: '972000268',
        email: 'hola@puigserena.example',
        address: 'Camp del Molí, carrer de la Resclosa 3, Puigserena',
      },
      instagramUrl: 'https://social.example/uepuigserena',
      clubConfig: {
        ...newPuigserena.record.clubConfig,
        // This currency has no decimals and another symbol, which exposes amounts formatted for club 1.
        coin: currencies.find(({ iso }) => iso === 'HUF')!,
        season: seasons.find(({ id }) => id === seasonIds.running)!,
        roleRequestPermission: false,
        fullCompetitionClassification: false,
      },
      clubModules: clubModules('accounting', 'achievements', 'injuries'),
      clubImages: clubImages('2', 'navbarTitle', 'navbarApp', 'teamBackground'),
      section: [section('201', '23', 'Futbol', 'futbol', 0), section('202', '19', 'Handbol', 'handbol', 1)],
      sponsorsConfig: { displayType: 'stack', visibility: true, showCategory: false },
    },
    styles: {
      fontMain: 4,
      fontGeneral: 3,
      primaryZaldek: '158,72,22',
      primaryZaldekText: '#ffffff',
      secondaryZaldek: '46,92,58',
      secondaryZaldekText: '#14251f',
      navbarMenuBg: '160,62,13',
      navbarMenuText: '#ffffff',
      navbarSubmenuBg: '158,60,19',
      navbarSubmenuText: '#ffffff',
      linkColor: '158,76,23',
      linkSecondaryColor: '342,72,38',
    },
    languages: clubLanguages('2', 'CA', 'ES', 'EN', '-FR', 'EN-us'),
    moduleSettings: { publications: { prev: true, post: false } },
    legalOwner: {
      domainUrl: 'http://club2.localhost',
      name: 'Unió Esportiva Puigserena',
      comercialName: 'UE Puigserena',
      socialAddress: 'Carrer de la Resclosa 3, 17991 Puigserena (Girona)',
      // Without a tax number the legal pages name the platform's operator.
      nif: '',
      phone: '972000268',
      email: 'dades@puigserena.example',
      expeditionDate: '1954-09-01T00:00:00.000Z',
      expeditionNumber: 'CAT-1954-0268',
    },
    redirections: [{ id: '3', oldUrl: '/noticies', newUrl: '/' }],
  };

  const newLitoral = blankClub('3', 'Federación de Voleibol del Litoral', 'ES');
  // A federation, type FED, with only the publications and competition modules active. Users can
  // neither register nor request roles here, and sponsors are hidden. Six of the fourteen images
  // are missing, so whatever displays them must cope without a background or a team header.
  // `clubSeo` sets `index` to false, unlike the other clubs.
  const litoral: DemoClub = {
    ...newLitoral,
    record: {
      ...newLitoral.record,
      editableName: 'Voleibol Litoral',
      type: 'FED',
      clubUrl: 'http://club3.localhost',
      regionId: '30',
      townId: '30016',
      postalCode: '30201',
      contact: {
        name: 'Comité de competición',
        phone: '968000373',
        email: 'competicion@voleilitoral.example',
        address: 'Casa del Deporte, calle de la Red 9, Cartagena',
      },
      youtubeUrl: 'https://social.example/voleilitoral',
      clubConfig: {
        ...newLitoral.record.clubConfig,
        roleRequestPermission: false,
        registrationPermission: false,
      },
      clubModules: clubModules('achievements', 'accounting', 'calendar', 'sponsorship', 'injuries', 'inscriptions'),
      clubSeo: {
        titleHome: 'Voleibol Litoral: resultados y clasificaciones',
        descriptionHome: 'Calendarios, resultados y clasificaciones de las ligas de voleibol del Litoral.',
        separator: '·',
        pageEnd: null,
        index: false,
        image: null,
      },
      clubImages: clubImages('3', 'navbarTitle', 'navbarApp', 'splash', 'background', 'teamBackground', 'teamHeader'),
      section: [section('301', '31', 'Voleibol', 'voleibol', 0)],
      sponsorsConfig: { displayType: 'list', visibility: false, showCategory: false },
    },
    styles: {
      fontMain: 15,
      fontGeneral: 35,
      primaryZaldek: '282,46,30',
      primaryZaldekText: '#ffffff',
      secondaryZaldek: '172,58,44',
      secondaryZaldekText: '#0e201e',
      navbarMenuBg: '282,50,18',
      navbarMenuText: '#ffffff',
      navbarSubmenuBg: '282,44,25',
      navbarSubmenuText: '#ffffff',
      linkColor: '282,52,34',
      linkSecondaryColor: '174,78,24',
    },
    languages: clubLanguages('3', 'ES', 'EN'),
    moduleSettings: { publications: { prev: false, post: true } },
    legal: {
      ...newLitoral.legal,
      cookiesPol: true,
      // The public page must show this text without running any of it.
      cookiesText:
        '<p>La Federación solo usa cookies <strong>técnicas</strong>.</p><script>document.title = "script"</script><p onclick="document.title = \'script\'">Puedes borrarlas desde tu navegador.</p>',
    },
    legalOwner: {
      domainUrl: 'http://club3.localhost',
      name: 'Federación de Voleibol del Litoral',
      comercialName: 'Voleibol Litoral',
      socialAddress: 'Calle de la Red 9, 30201 Cartagena (Murcia)',
      nif: 'G00000373',
      phone: '968000373',
      email: 'datos@voleilitoral.example',
      expeditionDate: '1979-02-20T00:00:00.000Z',
      expeditionNumber: '',
    },
  };

  // A club of this type lists federations where the others list sponsors.
  const circuit = blankClub('9', 'Circuito de Vóley Playa', 'ES');
  // Changes the blank club in place, which is enough when only a few fields of the record differ.
  // Colours, languages, permissions and legal texts stay at the defaults, so this club also shows
  // how an unconfigured one looks. `Object.assign` replaces `sponsorsConfig` as a whole, so all
  // three of its keys are given.
  Object.assign(circuit.record, {
    type: 'KVO',
    clubUrl: 'http://club9.localhost',
    sponsorsConfig: { displayType: 'list', visibility: true, showCategory: false },
  });

  // Clubs 7 and 8 are not among these. `createClubFamily` adds them to the records it is given,
  // and club 7 names club 1 from this list as its parent.
  return { clubs: [valmarin, puigserena, litoral, circuit], seasons };
}
