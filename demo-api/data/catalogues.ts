/** The platform's catalogues, shared by all clubs: languages, currencies, sports, positions and roles. */

import type { Currency, RoleCode, SeasonTypeRecord } from '../../src/app/core/records/platform.ts';

export interface Role {
  id: string;
  code: RoleCode;
  description: string;
}

/**
 * The id is passed as a number but stored as text, so lookups have to compare it with strings such
 * as '5'.
 */
const role = (id: number, code: RoleCode, description: string): Role => ({ id: String(id), code, description });

export const roleCatalogue: Role[] = [
  role(1, 'SDM', 'Superadministrador'),
  role(2, 'ADM', 'Administrador'),
  role(3, 'FAN', 'Fan'),
  role(4, 'COO', 'Coordinador'),
  role(5, 'COA', 'Entrenador'),
  role(6, 'TUT', 'Tutor'),
  role(7, 'PLA', 'Jugador'),
  role(8, 'SUP', 'Tutelado'),
  role(9, 'EDI', 'Editor'),
  role(10, 'MEM', 'Socio'),
  role(11, 'ACC', 'Contable'),
  role(12, 'TFN', 'Equipos favoritos'),
  role(13, 'SFN', 'Secciones favoritas'),
];

export interface Language {
  code: string;
  region: string | null;
  name: string;
  active: boolean;
}

const language = (code: string, region: string, name: string): Language => ({ code, region, name, active: true });

/**
 * The order counts. `findLanguage` returns the first match, so 'EN' means the GB entry, and
 * `blankClub` falls back to the first entry of all. Regions are compared exactly: 'EN-us' finds
 * the second English entry, while 'EN-US' finds nothing.
 */
export const languages: Language[] = [
  language('ES', 'ES', 'Español'),
  language('CA', 'ES', 'Català'),
  language('VA', 'ES', 'Valencià'),
  language('GL', 'ES', 'Galego'),
  language('EU', 'ES', 'Euskara'),
  language('EN', 'GB', 'English'),
  language('EN', 'us', 'English (US)'),
  language('FR', 'FR', 'Français'),
  language('DE', 'DE', 'Deutsch'),
  language('IT', 'IT', 'Italiano'),
  language('PT', 'PT', 'Português'),
  language('EL', 'GR', 'Ελληνικά'),
  language('FI', 'FI', 'Suomi'),
  language('NN', 'NO', 'Nynorsk'),
  language('RU', 'RU', 'Русский'),
  language('SV', 'SE', 'Svenska'),
];

/**
 * Most parameters are plain strings, so two swapped arguments would still compile. The numeric
 * code comes second, before the symbol.
 */
const currency = (
  iso: string,
  currencyCode: string,
  symbol: string,
  decimals: number,
  unitName: string,
  minorUnitName: string,
): Currency => ({ iso, symbol, decimals, currencyCode, unitName, minorUnitName });

/**
 * `blankClub` gives new clubs the first entry, so the euro has to stay on top. A currency with 0
 * decimals has an empty minor unit name.
 */
export const currencies: Currency[] = [
  currency('EUR', '978', '€', 2, 'Euro', 'Céntimo'),
  currency('USD', '840', '$', 2, 'Dólar estadounidense', 'Centavo'),
  currency('GBP', '826', '£', 2, 'Libra esterlina', 'Penique'),
  currency('CHF', '756', 'CHF', 2, 'Franco suizo', 'Céntimo'),
  currency('HUF', '348', 'Ft', 0, 'Forinto húngaro', ''),
  currency('JPY', '392', '¥', 0, 'Yen japonés', ''),
  currency('MXN', '484', '$', 2, 'Peso mexicano', 'Centavo'),
];

/**
 * New clubs get the first entry. The codes are the values that `Season.type` holds.
 */
export const seasonTypes: SeasonTypeRecord[] = [
  {
    code: 'SAP',
    name: 'Septiembre a junio',
    description: 'El curso deportivo: empieza en septiembre y acaba en junio',
  },
  { code: 'NAT', name: 'Año natural', description: 'De enero a diciembre' },
];

export interface Sport {
  id: string;
  code: string;
  name: string;
  competition: boolean;
}

/**
 * A sport has competitions unless the call says otherwise, as it does for GIR, KAR and OTR.
 */
const sport = (id: number, code: string, name: string, competition = true): Sport => ({
  id: String(id),
  code,
  name,
  competition,
});

/**
 * Club sections repeat these ids as literals, such as '18' for basketball, so renumbering a sport
 * would move those sections to another one.
 */
export const sports: Sport[] = [
  sport(18, 'BLC', 'Baloncesto'),
  sport(19, 'BLM', 'Balonmano'),
  sport(20, 'BLS', 'Béisbol'),
  sport(21, 'FTA', 'Fútbol americano'),
  sport(22, 'FTS', 'Fútbol sala'),
  sport(23, 'FUT', 'Fútbol'),
  sport(24, 'GIR', 'Gimnasia rítmica', false),
  sport(25, 'HKC', 'Hockey hierba'),
  sport(26, 'HKL', 'Hockey línea'),
  sport(27, 'KAR', 'Karate', false),
  sport(28, 'PAD', 'Pádel'),
  sport(29, 'RUG', 'Rugby'),
  sport(30, 'TEM', 'Tenis de mesa'),
  sport(31, 'VOL', 'Voleibol'),
  sport(32, 'OTR', 'Otras actividades', false),
];

export interface SportPosition {
  id: string;
  code: string;
  name: string;
  type: 'PLA' | 'COA';
  /** Without a sport, the position exists in every sport. */
  sportId: string | null;
}

/**
 * The keys are codes from `sports`. A position code is unique only within its sport: 'CEN' stands
 * under both FUT and VOL, so a lookup by code needs the sport as well.
 */
const playerPositions: Record<string, [code: string, name: string][]> = {
  BLC: [
    ['BAS', 'Base'],
    ['ESC', 'Escolta'],
    ['ALE', 'Alero'],
    ['ALP', 'Ala-pívot'],
    ['PIV', 'Pívot'],
  ],
  BLM: [
    ['POR', 'Portero'],
    ['EXT', 'Extremo'],
    ['LAT', 'Lateral'],
    ['CENB', 'Central'],
    ['PIV', 'Pivote'],
  ],
  FTS: [
    ['POR', 'Portero'],
    ['CIE', 'Cierre'],
    ['ALA', 'Ala'],
    ['PIV', 'Pívot'],
    ['UNI', 'Universal'],
  ],
  FUT: [
    ['POR', 'Portero'],
    ['LAD', 'Lateral derecho'],
    ['LAI', 'Lateral izquierdo'],
    ['CEN', 'Central'],
    ['MEC', 'Mediocentro'],
    ['MEP', 'Mediapunta'],
    ['EXD', 'Extremo derecho'],
    ['EXI', 'Extremo izquierdo'],
    ['DEL', 'Delantero'],
  ],
  PAD: [
    ['DRCH', 'Derecha'],
    ['REV', 'Revés'],
  ],
  VOL: [
    ['COL', 'Colocador'],
    ['OPU', 'Opuesto'],
    ['PUNT', 'Punta'],
    ['CEN', 'Central'],
    ['LIB', 'Líbero'],
  ],
};

/**
 * These ids are fixed by hand and do not depend on the order of the list. They stay clear of the
 * player positions, whose ids begin at 1800.
 */
const staffPositions: [id: number, code: string, name: string][] = [
  [45, 'ENP', 'Entrenador principal'],
  [44, 'ENA', 'Entrenador ayudante'],
  [42, 'DEL', 'Delegado de equipo'],
  [48, 'PRF', 'Preparador físico'],
  [43, 'DLC', 'Delegado de campo'],
  [46, 'FTP', 'Fisioterapeuta'],
  [47, 'MED', 'Médico'],
];

/**
 * Computed while the module loads, so `sports` and both position lists must be declared above it.
 */
export const positions: SportPosition[] = [
  ...Object.entries(playerPositions).flatMap(([code, list]) => {
    // The assertion holds while each key of `playerPositions` has its sport. A key without one
    // would throw here and stop the module from loading.
    const sportId = sports.find((entry) => entry.code === code)!.id;
    // The id is the sport's id times 100 plus the place in the list: 'Alero', third in sport 18,
    // becomes '1802'. A new entry in the middle renumbers those after it, and more than 100
    // entries would run into the next sport's range.
    return list.map(([position, name], index) => ({
      id: String(Number(sportId) * 100 + index),
      code: position,
      name,
      type: 'PLA' as const,
      sportId,
    }));
  }),
  ...staffPositions.map(([id, code, name]) => ({ id: String(id), code, name, type: 'COA' as const, sportId: null })),
];
