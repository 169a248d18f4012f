/*
 * Builds the sports data of the demo around the present day: teams, rival clubs, stadiums, scoring
 * rules, competitions and games. The tables at the top say who plays what; createSport turns them
 * into rows, with dates set relative to this week's Monday. Leagues are built first, then cups,
 * and last a few games are changed into deferred, unscheduled or no-show ones, which requires that
 * the games already exist. Strengths and scores draw on one random source in turn, so a new plan
 * shifts the results of the games built after it.
 */
import { apiUrl } from '../settings.ts';
import { seasonIds } from './clubs.ts';
import { randomFrom } from './random.ts';

/** A team of a demo club, or of one of the clubs that they play against. */
export interface Team {
  /**
   * Demo teams have ids of two or three digits and rivals of four; the strength given to a team
   * depends on that length.
   */
  id: string;
  clubId: string;
  seasonId: string;
  /** The section of its demo club; teams of other clubs have none. */
  sectionId: string | null;
  name: string;
  /**
   * The full name, with anything after the middle dot that `name` leaves out. Empty for rivals.
   */
  editableName: string;
  febName: string | null;
  description: string;
  imageId: string | null;
  isFeatured: boolean;
  visibility: boolean;
  shieldUrl: string | null;
  /** In the club's calendar. */
  color: string | null;
  /** HTML that the coach writes about the season. */
  report: string | null;
}

/** A club that is no customer of the platform: it is only known from competitions. */
export interface OtherClub {
  /**
   * Four digits, so it cannot coincide with a section id where both serve as keys for home
   * stadiums.
   */
  id: string;
  name: string;
  sportId: string;
}

export interface Stadium {
  id: string;
  clubId: string;
  name: string;
  address: string;
  latitude: number;
  longitude: number;
}

export interface ScoringRule {
  id: string;
  organizationId: string;
  name: string;
  winPoints: number;
  drawPoints: number;
  losePoints: number;
  notShowedPoints: number;
  showedScore: number;
  notShowedScore: number;
}

export interface Organization {
  id: string;
  name: string;
  url?: string;
  type: 'community' | 'private' | 'zaldek';
  ownerClubId: string;
  countryId: string;
  regionId: string;
  townId: string;
  sportId: string;
  showClassification: boolean;
  /** Seasons that the owner keeps out of its public standings. */
  hiddenSeasons: string[];
}

export interface Competition {
  id: string;
  organizationId: string;
  name: string;
  seasonId: string;
  gender: 'male' | 'female' | 'mixed';
  /**
   * Both ages are set or both are absent.
   */
  minAge?: number;
  maxAge?: number;
  ruleId: string;
  showClassification: boolean;
  scraperName?: string;
  /**
   * The teams of all its groups together, kept up to date as groups are added.
   */
  teamIds: string[];
}

export interface Phase {
  id: string;
  competitionId: string;
  title: string;
  type: 'league' | 'playoff';
  /**
   * Counts from 1 within the competition.
   */
  order: number;
  scraperName?: string;
}

export interface Group {
  id: string;
  phaseId: string;
  title: string;
  order: number;
  /**
   * Repeated here so that a game's sport can be told from its group without going up to the
   * organization.
   */
  sportId: string;
  scraperName?: string;
  teamIds: string[];
}

export interface Game {
  id: string;
  /** Local midnight: no time has been set. */
  date: string;
  /**
   * Follows from the clock when the game is made, except for the few games that are changed at the
   * end.
   */
  status: 'pending' | 'playing' | 'finished' | 'deferred' | 'teamNotShowed';
  localTeamId: string;
  visitorTeamId: string;
  /**
   * Null while the game is pending, and for deferred games and no-shows. While it is being played
   * this is half of the final score.
   */
  localScore: number | null;
  visitorScore: number | null;
  localNotShowed: boolean;
  visitorNotShowed: boolean;
  /**
   * Counts from 1; a cup uses it for the first and second game of a tie.
   */
  round: number | null;
  stadiumId: string | null;
  statistics: string | null;
  groupId: string;
}

/**
 * The path needs its leading slash, as it is put straight after the origin.
 */
const address = (path: string) => apiUrl.origin + path;

/**
 * The first digit of the section is the club, and an id of three digits marks a team of last
 * season: 111 belongs to section 101 of club 1.
 */
const ownTeams: [id: string, sectionId: string, name: string, febName: string | null, description: string][] = [
  [
    '11',
    '101',
    'Sénior Femenino',
    'C.D. VALMARIN SENIOR F',
    'El primer equipo femenino. Defensa intensa, contraataque y un pabellón que empuja.',
  ],
  [
    '12',
    '101',
    'Sénior Masculino',
    'C.D. VALMARIN SENIOR M',
    'Veteranos de la casa y juveniles que llaman a la puerta.',
  ],
  ['13', '101', 'Júnior Femenino', 'C.D. VALMARIN JUNIOR F', 'Segundo año juntas y la vista puesta en la fase final.'],
  ['14', '101', 'Cadete Masculino', null, 'Aprender a competir, partido a partido.'],
  [
    '15',
    '101',
    'Alevín Mixto · Escuela Municipal de Baloncesto del Faro',
    null,
    'Jugar, pasarla y pasarlo bien. Entrenan martes y jueves.',
  ],
  ['16', '102', 'Fútbol Sala Sénior', 'VALMARIN F.S.', 'Ritmo alto y portería a cero siempre que se puede.'],
  ['17', '102', 'Fútbol Sala Cadete', null, 'La cantera de la sala.'],
  ['18', '101', 'Veteranos', null, 'Los jueves a las diez, y después cena.'],
  ['21', '201', 'Primer Equip Masculí', 'PUIGSERENA U.E. "A"', 'El primer equip, al Camp del Molí des de 1954.'],
  ['22', '201', 'Primer Equip Femení', 'PUIGSERENA U.E. FEM', 'Ascendides la temporada passada.'],
  ['23', '201', 'Juvenil Masculí', null, 'El planter que ve.'],
  ['24', '201', 'Cadet Femení', null, ''],
  ['25', '201', 'Prebenjamí Mixt', null, 'Aquí tothom juga.'],
  ['26', '202', 'Handbol Sènior Femení', 'HANDBOL PUIGSERENA', ''],
  ['27', '202', 'Handbol Juvenil Masculí', null, ''],
  ['111', '101', 'Sénior Femenino', 'C.D. VALMARIN SENIOR F', 'Terceras de la liga y semifinalistas de copa.'],
  ['112', '101', 'Sénior Masculino', 'C.D. VALMARIN SENIOR M', ''],
  ['113', '101', 'Júnior Femenino', 'C.D. VALMARIN JUNIOR F', ''],
  ['114', '101', 'Cadete Masculino', null, ''],
];

/** Small children play here: the club keeps the roster off their pages. */
export const teamsWithoutRoster = ['15', '25'];

/**
 * Given out by position and started again after eight, so the ninth team, 21, has the colour of
 * the first.
 */
const teamColours = ['#1f5fbf', '#d9480f', '#2b8a3e', '#9c36b5', '#c2255c', '#0b7285', '#e67700', '#495057'];

/**
 * The position of a name decides its club id, so add new ones at the end of a list. A list must be
 * at least as long as the number of rivals a league takes from it, or a club would appear twice in
 * one group.
 */
const otherClubNames: Record<string, string> = {
  // Basketball and futsal around Valmarín.
  18: 'CB Benisolana|BC Torremarjal|Básquet Pinarmar|CB Vallserrada|CD Aguasbrunas|Basket Peñarisca|CB Marenosa|AB Solanera|CB Fontenebro|BC Cerroviento|Básquet Ribalmar|CB Almadrilla del Campo',
  22: 'Puertocobre FS|Barrancal Sala|AD Garrofera|Sala Naranjera|FS Cerroviento|Marenosa FS|CFS Torremarjal|Atlético Salobral FS',
  // Football and handball around Puigserena.
  23: 'CF Vallboira|UE Molinou|AE Riucendrós|CE Fontsorda|UE Pradoliva|CF Torrentviu|AE Masvermell|FC Pontvellut|UE Coll de Gebre|CE Rocadolça',
  19: 'Handbol Molinou|CH Fontsorda|Handbol Torrentviu|BM Masvermell|CH Pontvellut|Handbol Rocadolça|CH Vallboira|BM Riucendrós',
  // The clubs of the volleyball federation.
  31: 'CV Puntanegra|CV Salinas Altas|Voley Cabo Ocre|CV Arenal Menor|Voley Marjalejo|CV Faro de Lebeche|Voley Jaloque|CV Torre Lucía',
};

/** A league or cup. `team` is the demo club's team in it; a federation's competitions have none. */
interface Plan {
  organizationId: string;
  name: string;
  gender: Competition['gender'];
  ages?: [min: number, max: number];
  sportId: string;
  team?: string;
  /** More teams of the same club in the same group. */
  also?: string[];
  /**
   * Teams in each group, the club's own included. It must be even, because `rounds` pairs
   * everybody in every round.
   */
  size: number;
  /**
   * The club's own teams play in the first group; further groups hold only rivals.
   */
  groups: string[];
  season?: string;
  /** Plays on this day after Monday, in the evening, and not at the weekend. */
  midweek?: number;
  hidden?: true;
}

/**
 * The position sets the id of the general scoring rule: the first organization gets rule 61.
 * `place` holds region and town, which are split when the data is returned.
 */
const organizations: (Omit<Organization, 'countryId' | 'regionId' | 'townId' | 'hiddenSeasons'> & {
  place: [string, string];
})[] = [
  {
    id: '41',
    name: 'Liga de Baloncesto de Levante',
    url: 'https://ligalevante.example',
    type: 'zaldek',
    ownerClubId: '-1',
    sportId: '18',
    showClassification: true,
    place: ['46', '46900'],
  },
  {
    id: '42',
    name: 'Liga Comarcal de Fútbol Sala',
    type: 'community',
    ownerClubId: '1',
    sportId: '22',
    showClassification: true,
    place: ['46', '46900'],
  },
  {
    id: '43',
    name: 'Torneos del CD Valmarín',
    url: 'http://localhost/es/',
    type: 'private',
    ownerClubId: '1',
    sportId: '18',
    showClassification: true,
    place: ['46', '46900'],
  },
  {
    id: '44',
    name: 'Lliga de Futbol de les Valls',
    url: 'https://lligavalls.example',
    type: 'zaldek',
    ownerClubId: '-1',
    sportId: '23',
    showClassification: true,
    place: ['17', '17900'],
  },
  {
    id: '45',
    name: 'Handbol Territorial',
    type: 'community',
    ownerClubId: '-1',
    sportId: '19',
    showClassification: true,
    place: ['17', '17900'],
  },
  {
    id: '46',
    name: 'Amistosos de la Unió',
    type: 'private',
    ownerClubId: '2',
    sportId: '23',
    showClassification: false,
    place: ['17', '17900'],
  },
  {
    id: '47',
    name: 'Comité de Ligas',
    type: 'zaldek',
    ownerClubId: '3',
    sportId: '31',
    showClassification: true,
    place: ['30', '30016'],
  },
  {
    id: '48',
    name: 'Comité de Copa',
    type: 'zaldek',
    ownerClubId: '3',
    sportId: '31',
    showClassification: true,
    place: ['30', '30016'],
  },
];

/**
 * The position of a plan affects its rivals, its playing hours and who plays at home first, so
 * moving a plan changes its calendar. Team 21 is in two plans; the one with `midweek` keeps its
 * games off the weekend.
 */
const plans: Plan[] = [
  {
    organizationId: '41',
    name: 'Primera Femenina',
    gender: 'female',
    sportId: '18',
    team: '11',
    size: 8,
    groups: ['Grupo A', 'Grupo B'],
  },
  {
    organizationId: '41',
    name: 'Primera Masculina',
    gender: 'male',
    sportId: '18',
    team: '12',
    size: 8,
    groups: ['Grupo A'],
  },
  {
    organizationId: '41',
    name: 'Júnior Femenina',
    gender: 'female',
    ages: [16, 17],
    sportId: '18',
    team: '13',
    size: 8,
    groups: ['Grupo Único'],
  },
  {
    organizationId: '41',
    name: 'Cadete Masculina',
    gender: 'male',
    ages: [14, 15],
    sportId: '18',
    team: '14',
    size: 8,
    groups: ['Grupo C'],
  },
  {
    organizationId: '43',
    name: 'Liga Escolar del Faro',
    gender: 'mixed',
    ages: [10, 11],
    sportId: '18',
    team: '15',
    size: 6,
    groups: ['Grupo Gaviota'],
  },
  {
    organizationId: '42',
    name: 'División de Honor Comarcal',
    gender: 'male',
    sportId: '22',
    team: '16',
    size: 8,
    groups: ['Grupo Norte'],
    midweek: 2,
  },
  {
    organizationId: '42',
    name: 'Cadete Comarcal',
    gender: 'male',
    ages: [14, 15],
    sportId: '22',
    team: '17',
    size: 6,
    groups: ['Grupo 2'],
    midweek: 3,
  },
  {
    organizationId: '44',
    name: 'Segona Territorial',
    gender: 'male',
    sportId: '23',
    team: '21',
    size: 8,
    groups: ['Grup 7'],
  },
  {
    organizationId: '44',
    name: 'Preferent Femenina',
    gender: 'female',
    sportId: '23',
    team: '22',
    size: 8,
    groups: ['Grup 2'],
  },
  {
    organizationId: '44',
    name: 'Juvenil Territorial',
    gender: 'male',
    ages: [16, 18],
    sportId: '23',
    team: '23',
    size: 8,
    groups: ['Grup 4'],
  },
  {
    organizationId: '44',
    name: 'Cadet Femení',
    gender: 'female',
    ages: [14, 15],
    sportId: '23',
    team: '24',
    size: 6,
    groups: ['Grup 1'],
  },
  {
    organizationId: '45',
    name: 'Lliga Territorial Femenina',
    gender: 'female',
    sportId: '19',
    team: '26',
    size: 8,
    groups: ['Grup Est'],
    midweek: 1,
  },
  {
    organizationId: '45',
    name: 'Juvenil Territorial',
    gender: 'male',
    ages: [16, 18],
    sportId: '19',
    team: '27',
    size: 6,
    groups: ['Grup A'],
    hidden: true,
  },
  {
    organizationId: '46',
    name: 'Torneig de la Resclosa',
    gender: 'male',
    sportId: '23',
    team: '21',
    also: ['23'],
    size: 4,
    groups: ['Grup Únic'],
    midweek: 2,
    hidden: true,
  },
  {
    organizationId: '47',
    name: 'Liga Litoral Femenina',
    gender: 'female',
    sportId: '31',
    size: 8,
    groups: ['Grupo Mar'],
  },
  {
    organizationId: '47',
    name: 'Liga Litoral Masculina',
    gender: 'male',
    sportId: '31',
    size: 6,
    groups: ['Grupo Faro'],
  },
  {
    organizationId: '41',
    name: 'Primera Femenina',
    gender: 'female',
    sportId: '18',
    team: '111',
    size: 8,
    groups: ['Grupo A'],
    season: seasonIds.last,
  },
  {
    organizationId: '41',
    name: 'Primera Masculina',
    gender: 'male',
    sportId: '18',
    team: '112',
    size: 8,
    groups: ['Grupo B'],
    season: seasonIds.last,
  },
  {
    organizationId: '41',
    name: 'Júnior Femenina',
    gender: 'female',
    ages: [16, 17],
    sportId: '18',
    team: '113',
    size: 6,
    groups: ['Grupo Único'],
    season: seasonIds.last,
  },
  {
    organizationId: '41',
    name: 'Cadete Masculina',
    gender: 'male',
    ages: [14, 15],
    sportId: '18',
    team: '114',
    size: 6,
    groups: ['Grupo A'],
    season: seasonIds.last,
  },
];

/** Cups are played in ties of two games. */
const cups: (Pick<Plan, 'organizationId' | 'name' | 'gender' | 'sportId' | 'team'> & {
  phase: string;
  /**
   * One group is made for each cup, from the first title.
   */
  groups: string[];
})[] = [
  {
    organizationId: '41',
    name: 'Copa de Levante',
    gender: 'male',
    sportId: '18',
    team: '12',
    phase: 'Eliminatorias',
    groups: ['Cuartos de final'],
  },
  {
    organizationId: '48',
    name: 'Copa del Litoral',
    gender: 'female',
    sportId: '31',
    phase: 'Fase final',
    groups: ['Cuartos de final'],
  },
];

/** [win, draw, loss, no-show, score for turning up, score for not turning up] */
const points: Record<string, [number, number, number, number, number, number]> = {
  18: [2, 1, 1, 0, 20, 0],
  19: [2, 1, 0, 0, 10, 0],
  22: [3, 1, 0, 0, 3, 0],
  23: [3, 1, 0, 0, 3, 0],
  31: [3, 0, 0, 0, 3, 0],
};

/** Every ordinary round, as pairs of places in the list of teams: each meets each at home and away. */
function rounds(count: number): [number, number][][] {
  // One place, the last, stays fixed while the others turn by one step each round, so nobody meets
  // twice in this half. With four places the rounds are 3-0 and 1-2, then 1-3 and 2-0, then 3-2
  // and 0-1.
  const half = Array.from({ length: count - 1 }, (_, round) => {
    const circle = Array.from({ length: count - 1 }, (_, place) => (place + round) % (count - 1));
    return Array.from({ length: count / 2 }, (_, pair): [number, number] => {
      const [one, other] = [circle[pair], pair === 0 ? count - 1 : circle[count - 1 - pair]];
      // The pair with the fixed place goes by the round, so that place alternates between home and
      // away. The other pairs go by their own number.
      return (pair || round) % 2 ? [one, other] : [other, one];
    });
  });
  // The second half repeats the first with the sides swapped: eight teams play 7 + 7 = 14 rounds.
  return [...half, ...half.map((round) => round.map(([local, visitor]): [number, number] => [visitor, local]))];
}

export function createSport(today: Date) {
  // Shared by everything below. The order of the draws is part of the result, so an extra draw
  // anywhere changes what follows.
  const random = randomFrom(7);
  const midnight = new Date(today.getFullYear(), today.getMonth(), today.getDate());
  const monday = new Date(midnight);
  // getDay counts from Sunday as 0, so the shift turns it into days since Monday: Monday goes back
  // 0 days and Sunday 6.
  monday.setDate(monday.getDate() - ((monday.getDay() + 6) % 7));
  /** An instant so many days from this week's Monday, at a local time. */
  const at = (days: number, hours = 0, minutes = 0) =>
    new Date(monday.getFullYear(), monday.getMonth(), monday.getDate() + days, hours, minutes);

  const teams: Team[] = ownTeams.map(([id, sectionId, name, febName, description], index) => {
    // Section 201 belongs to club 2.
    const clubId = sectionId.charAt(0);
    const plainName = name.split(' · ')[0];
    return {
      id,
      clubId,
      seasonId: id.length === 3 ? seasonIds.last : seasonIds.running,
      sectionId,
      name: plainName,
      editableName: name,
      febName,
      description: description && `<p>${description}</p>`,
      imageId: ['17', '24'].includes(id) ? null : `9${id}`,
      isFeatured: id === '12' || id === '22',
      visibility: id !== '18',
      shieldUrl: address(`/clubs/${clubId}/images/clubTransparent.png`),
      color: teamColours[index % teamColours.length],
      report:
        id === '11'
          ? '<h3>Primera vuelta</h3><p>Hemos crecido en defensa y en rebote. Queda pendiente <strong>cuidar el balón</strong> en los finales igualados.</p><ul><li>Asistencia media a entrenamientos: 91 %</li><li>Objetivo: terminar entre las cuatro primeras</li></ul>'
          : null,
    };
  });

  // Each sport has room for twenty ids: sport 18 starts at 9360 and sport 19 at 9380. Numeric keys
  // are visited in ascending order, not as written, and that order also sets the ids of the
  // stadiums below.
  const otherClubs: OtherClub[] = Object.entries(otherClubNames).flatMap(([sportId, names]) =>
    names.split('|').map((name, index) => ({ id: `${9000 + Number(sportId) * 20 + index}`, name, sportId })),
  );

  const stadiums: Stadium[] = [
    {
      id: '51',
      clubId: '1',
      name: 'Pabellón Municipal del Faro',
      address: 'Avenida del Faro 14, 46991 Valmarín',
      latitude: 39.4312,
      longitude: -0.3187,
    },
    {
      id: '52',
      clubId: '1',
      name: 'Pista cubierta del IES La Almadraba',
      address: 'Calle de las Redes 2, 46991 Valmarín',
      latitude: 39.4268,
      longitude: -0.3224,
    },
    {
      id: '53',
      clubId: '1',
      name: 'Polideportivo Poniente',
      address: 'Camino de la Marjal s/n, 46991 Valmarín',
      latitude: 39.4225,
      longitude: -0.3301,
    },
    {
      id: '54',
      clubId: '2',
      name: 'Camp del Molí',
      address: 'Carrer de la Resclosa 3, 17991 Puigserena',
      latitude: 42.1127,
      longitude: 2.7641,
    },
    {
      id: '55',
      clubId: '2',
      name: 'Pavelló de la Unió',
      address: 'Passeig dels Til·lers 21, 17991 Puigserena',
      latitude: 42.1153,
      longitude: 2.7688,
    },
    {
      id: '56',
      clubId: '3',
      name: 'Centro de Voleibol del Litoral',
      address: 'Calle de la Red 9, 30201 Cartagena',
      latitude: 37.6051,
      longitude: -0.9862,
    },
  ];
  // Where home games are played, by section for demo teams and by club for rivals. addGame looks
  // up the section first and then the club.
  const homeOf = new Map<string, string>([
    ['101', '51'],
    ['102', '53'],
    ['201', '54'],
    ['202', '55'],
  ]);
  for (const [index, club] of otherClubs.entries()) {
    // Takes the club words out of the name to leave the town: 'Marenosa FS' becomes 'Marenosa'.
    // The trim removes the space left when the word came last.
    const town = club.name
      .replace(/\b(CB|BC|CD|AB|AD|AE|CE|CF|FC|UE|FS|CFS|CH|BM|CV|Básquet|Basket|Sala|Handbol|Voley|Atlético)\b ?/g, '')
      .trim();
    // By sport, since the football and handball rivals are the ones around Puigserena.
    const catalan = club.sportId === '23' || club.sportId === '19';
    const grass = club.sportId === '23';
    // Starts at 100, clear of the stadiums 51 to 56 above.
    const id = String(100 + index);
    // The coordinates spread the stadiums around their region by up to 49/400, about 0.12 degrees.
    // As 37 and 23 share no factor with 50, the offsets do not repeat within fifty clubs, so no
    // two markers fall on one spot.
    stadiums.push({
      id,
      clubId: club.id,
      name: catalan ? `${grass ? 'Camp municipal' : 'Pavelló'} de ${town}` : `Pabellón de ${town}`,
      address: catalan ? `Carrer Major ${(index % 40) + 1}, ${town}` : `Calle Mayor ${(index % 40) + 1}, ${town}`,
      latitude: Number(((catalan ? 42.1 : club.sportId === '31' ? 37.6 : 39.4) + ((index * 37) % 50) / 400).toFixed(4)),
      longitude: Number(
        ((catalan ? 2.75 : club.sportId === '31' ? -0.99 : -0.4) - ((index * 23) % 50) / 400).toFixed(4),
      ),
    });
    homeOf.set(club.id, id);
  }

  const rules: ScoringRule[] = organizations.flatMap(({ id, sportId }, index) => {
    // Each sport used by an organization needs its entry in `points`, or this line throws.
    const [winPoints, drawPoints, losePoints, notShowedPoints, showedScore, notShowedScore] = points[sportId];
    const rule = {
      organizationId: id,
      winPoints,
      drawPoints,
      losePoints,
      notShowedPoints,
      showedScore,
      notShowedScore,
    };
    // The general rule has to come first: competitions take the first rule found for their
    // organization, which is what leaves the second one unused.
    return [
      { ...rule, id: String(61 + index), name: 'General' },
      // Nobody uses it, so it may be changed and deleted.
      ...(id === '43' ? [{ ...rule, id: '79', name: 'Minibasket', losePoints: 2 }] : []),
    ];
  });

  const competitions: Competition[] = [];
  const phases: Phase[] = [];
  const groups: Group[] = [];
  const games: Game[] = [];
  // Filled when a team first plays, so a team keeps one strength through all its games.
  const strengths = new Map<string, number>();
  // A counter of its own, because a game is removed further down; an id taken from the length of
  // the list would then be given twice.
  let lastGame = 20_000;

  // Makes a new team on each call, so a club that plays in two competitions has two teams, each
  // with its own strength. Ids go on from the length of the list: after the 19 demo teams the
  // first rival is 3019.
  const rivalTeam = (club: OtherClub, seasonId: string): Team => {
    const id = String(3000 + teams.length);
    const team: Team = {
      id,
      clubId: club.id,
      seasonId,
      sectionId: null,
      name: club.name,
      editableName: '',
      febName: null,
      description: '',
      imageId: null,
      isFeatured: false,
      visibility: true,
      // Some clubs never sent their shield.
      shieldUrl: Number(club.id) % 11 === 3 ? null : address(`/assets/images/shields/${club.id}.png`),
      color: null,
      report: null,
    };
    teams.push(team);
    return team;
  };

  // `difference` is above zero when the home side is the stronger. The result is given as home
  // score, then visitor score.
  const score = (sportId: string, young: boolean, difference: number): [number, number] => {
    // Chance is added to the difference, so the weaker side can win too. A lean above zero favours
    // the home side.
    const lean = difference + random.next() - 0.5;
    switch (sportId) {
      case '18': {
        const loser = random.whole(young ? 22 : 51, young ? 44 : 74);
        // At least one point, so basketball has no draws. For adults a lean of 0.3 gives
        // round(6.6) = 7, plus a random extra.
        const margin = Math.max(1, Math.round(Math.abs(lean) * (young ? 16 : 22)) + random.whole(0, 5));
        return lean > 0 ? [loser + margin, loser] : [loser, loser + margin];
      }
      case '19': {
        // Both sides start from the same base and the one favoured adds to it: a lean of 0.3 gives
        // the home side round(2.7) = 3 more. A lean close to zero rounds to nothing and leaves a
        // draw.
        const base = random.whole(21, 29);
        return [base + Math.max(0, Math.round(lean * 9)), base + Math.max(0, Math.round(-lean * 9))];
      }
      case '31': {
        // The winner has three sets, and the closer the game, the more the loser gets: a lean of
        // 0.3 ends 3-1 and one of 0.1 ends 3-2.
        const sets = Math.abs(lean) > 0.55 ? 0 : Math.abs(lean) > 0.25 ? 1 : 2;
        return lean > 0 ? [3, sets] : [sets, 3];
      }
      default: {
        // Works as in handball with fewer goals: a lean of 0.3 is round(1.02) = 1 goal, and one of
        // 0.1 rounds to 0, a draw.
        const base = random.whole(0, sportId === '22' ? 3 : 1);
        return [base + Math.max(0, Math.round(lean * 3.4)), base + Math.max(0, Math.round(-lean * 3.4))];
      }
    }
  };

  /** A game whose state follows from the hour: played, being played or still to come. */
  const addGame = (
    group: Group,
    localTeamId: string,
    visitorTeamId: string,
    date: Date,
    young: boolean,
    more: Partial<Game> = {},
  ) => {
    // Both teams must already be in the list, so rivals are created before their games.
    const [local, visitor] = [localTeamId, visitorTeamId].map((id) => teams.find((team) => team.id === id)!);
    const minutes = (today.getTime() - date.getTime()) / 60_000;
    // A game counts as being played from its first minute up to minute 110, whatever the sport.
    const status = minutes > 110 ? 'finished' : minutes >= 0 ? 'playing' : 'pending';
    const strength = (id: string) => {
      // The demo clubs win a little more than they lose.
      if (!strengths.has(id)) strengths.set(id, id.length < 4 ? 0.45 + random.next() / 2 : random.next());
      return strengths.get(id)!;
    };
    // Worked out even for games still to come, so the number of random draws does not depend on
    // the hour and the other scores stay as they are. The 0.08 is the advantage of playing at
    // home.
    const result = score(group.sportId, young, strength(localTeamId) - strength(visitorTeamId) + 0.08);
    // Halves are rounded down: a final 61 shows as 30 during the game.
    const scored =
      status === 'pending'
        ? [null, null]
        : status === 'finished'
          ? result
          : result.map((goals) => Math.floor(goals / 2));
    // The id is raised first, so the statistics address below carries the same number. Statistics
    // exist for finished adult basketball games with a demo team in them. `more` comes last and
    // can replace any of these fields.
    games.push({
      id: String(++lastGame),
      date: date.toISOString(),
      status,
      localTeamId,
      visitorTeamId,
      localScore: scored[0],
      visitorScore: scored[1],
      localNotShowed: false,
      visitorNotShowed: false,
      round: null,
      stadiumId: homeOf.get(local.sectionId ?? local.clubId) ?? null,
      statistics:
        status === 'finished' && group.sportId === '18' && !young && (local.sectionId || visitor.sectionId)
          ? address(`/assets/statistics/${lastGame}`)
          : null,
      groupId: group.id,
      ...more,
    });
    return games.at(-1)!;
  };

  const addCompetition = (
    plan: Pick<Plan, 'organizationId' | 'name' | 'gender' | 'ages' | 'season' | 'hidden'>,
  ): Competition => {
    const [minAge, maxAge] = plan.ages ?? [];
    // Ids here and in the two helpers below come from the length of their lists, so nothing may be
    // removed from those lists while they are being built.
    const competition: Competition = {
      id: String(201 + competitions.length),
      organizationId: plan.organizationId,
      name: plan.name,
      seasonId: plan.season ?? seasonIds.running,
      gender: plan.gender,
      ...(plan.ages && { minAge, maxAge }),
      ruleId: rules.find((rule) => rule.organizationId === plan.organizationId)!.id,
      showClassification: !plan.hidden,
      teamIds: [],
    };
    competitions.push(competition);
    return competition;
  };
  const addPhase = (competition: Competition, title: string, type: Phase['type']): Phase => {
    // Counted before the new phase is pushed, so the first one gets 1.
    const order = phases.filter(({ competitionId }) => competitionId === competition.id).length + 1;
    phases.push({ id: String(301 + phases.length), competitionId: competition.id, title, type, order });
    return phases.at(-1)!;
  };
  // Takes the teams into the competition as well as into the group, so the two lists stay in step.
  const addGroup = (phase: Phase, title: string, sportId: string, teamIds: string[]): Group => {
    const order = groups.filter(({ phaseId }) => phaseId === phase.id).length + 1;
    groups.push({ id: String(501 + groups.length), phaseId: phase.id, title, order, sportId, teamIds });
    const competition = competitions.find(({ id }) => id === phase.competitionId)!;
    // The set keeps a team once if it is in more than one group.
    competition.teamIds = [...new Set([...competition.teamIds, ...teamIds])];
    return groups.at(-1)!;
  };

  /** So many rounds of every league have been played before this week's. */
  const played = 7;
  // Days after Monday, hour and minute: 4 is Friday, 5 Saturday and 6 Sunday.
  const hours = [
    [5, 18, 30],
    [6, 12, 0],
    [5, 10, 0],
    [6, 10, 30],
    [5, 17, 0],
    [4, 20, 45],
    [6, 18, 0],
    [5, 12, 15],
  ];

  for (const [index, plan] of plans.entries()) {
    const { sportId, size, season = seasonIds.running } = plan;
    // Demo teams of club 2 have ids starting with 2. A plan without a team gets the Spanish title.
    const catalan = plan.team?.startsWith('2');
    const competition = addCompetition(plan);
    const phase = addPhase(competition, catalan ? 'Lliga regular' : 'Liga regular', 'league');
    // True for the league of ages 10 and 11, which gets lower scores and no statistics.
    const young = !!plan.ages && plan.ages[0] < 12;
    const clubs = otherClubs.filter((club) => club.sportId === sportId);
    plan.groups.forEach((title, groupIndex) => {
      const own = groupIndex === 0 && plan.team ? [plan.team, ...(plan.also ?? [])] : [];
      // A run of neighbouring clubs that wraps around the list. For the first plan, group one
      // takes clubs 0 to 6 and group two starts at 5, taking 5 to 11 and then 0.
      const rivals = Array.from(
        { length: size - own.length },
        (_, place) => clubs[(index * 3 + groupIndex * 5 + place) % clubs.length],
      );
      // Places in this list are what `rounds` pairs up, with the demo team at 0.
      const members = [...own, ...rivals.map((club) => rivalTeam(club, season).id)];
      const group = addGroup(phase, title, sportId, members);
      // In the running season, counting from 0, round 6 falls in last week, round 7 in this week
      // and round 8 two weeks from now, leaving one week free. Last season's rounds start 52 weeks
      // back.
      rounds(size).forEach((pairs, round) => {
        // Nobody plays next week, and last season is over.
        const week = season === seasonIds.last ? round - 52 : round - played + (round > played ? 1 : 0);
        pairs.forEach((places, pair) => {
          // Not every team plays at home on the same weekend.
          const [local, visitor] = index % 2 ? places : places.toReversed();
          // Midweek games alternate between 19:30 and 20:30. At weekends a step of 3 through eight
          // slots gives the up to four games of a round different times.
          const [day, hour, minute] = plan.midweek
            ? [plan.midweek, 19 + (pair % 2), 30]
            : hours[(index + pair * 3 + round) % hours.length];
          addGame(group, members[local], members[visitor], at(week * 7 + day, hour, minute), young, {
            round: round + 1,
          });
        });
      });
    });
  }

  for (const cup of cups) {
    const competition = addCompetition(cup);
    const phase = addPhase(competition, cup.phase, 'playoff');
    const clubs = otherClubs.filter(({ sportId }) => sportId === cup.sportId);
    // The demo team, if there is one, comes first and so plays in the first tie. Four ties need
    // eight teams, hence the cut.
    const members = [
      ...(cup.team ? [cup.team] : []),
      ...clubs.map((club) => rivalTeam(club, seasonIds.running).id),
    ].slice(0, 8);
    const group = addGroup(phase, cup.groups[0], cup.sportId, members);
    for (let tie = 0; tie < 4; tie++) {
      // Neighbours in the list meet: places 0 and 1, then 2 and 3.
      const [one, other] = [members[tie * 2], members[tie * 2 + 1]];
      // Wednesday of last week, at the second team's home; the return game swaps the sides.
      addGame(group, other, one, at(-5, 20, 30), false, { round: 1 });
      // The first tie is always being decided while you look.
      const live = new Date(Math.max(midnight.getTime() + 60_000, today.getTime() - 40 * 60_000));
      // The first tie's game began 40 minutes ago, but not before 00:01 today, because exact
      // midnight would mean that no time is set. The other ties are decided on the Wednesday two
      // weeks after this one.
      addGame(group, one, other, tie === 0 ? live : at(16, 20, 30), false, { round: 2, statistics: null });
    }
  }

  // What is out of the ordinary this week and last. The cup's team does not play twice on one day.
  const gameOf = (teamId: string, week: number) =>
    games.find(({ localTeamId, visitorTeamId, date }) => {
      // The week runs from Monday up to, but not including, the next Monday. The first match in
      // the list is returned, so for a team that is also in a cup this is the league game, as
      // leagues were added first.
      const day = new Date(date);
      return [localTeamId, visitorTeamId].includes(teamId) && day >= at(week * 7) && day < at(week * 7 + 7);
    })!;
  // Clears what addGame may have filled in, since a game of this week can already have a score.
  const unplayed = { localScore: null, visitorScore: null, statistics: null };
  const league = gameOf('12', 0);
  // Removed and added again, not just moved, so that status and score are worked out for the new
  // date.
  games.splice(games.indexOf(league), 1);
  // From Monday to Friday the game goes to Sunday; on Saturday and Sunday, where getDay() % 6 is
  // 0, it goes to Wednesday. Either way it is not today, when the team's cup game is on.
  addGame(
    groups.find(({ id }) => id === league.groupId)!,
    league.localTeamId,
    league.visitorTeamId,
    at(today.getDay() % 6 ? 6 : 2, 19),
    false,
    { round: league.round },
  );
  Object.assign(gameOf('13', 0), { ...unplayed, status: 'deferred' });
  Object.assign(gameOf('24', 0), { ...unplayed, status: 'deferred' });
  // Sunday at local midnight, which stands for a date without a time; the stadium is open as well.
  Object.assign(gameOf('15', 0), { ...unplayed, status: 'pending', date: at(6).toISOString(), stadiumId: null });
  for (const teamId of ['17', '27']) {
    const game = gameOf(teamId, -1);
    // The rival is the one who stays away: if the demo team is at home, the visitor is marked. The
    // new status also keeps these games out of the reports, which take finished ones.
    const absent = game.localTeamId === teamId ? 'visitorNotShowed' : 'localNotShowed';
    Object.assign(game, { ...unplayed, status: 'teamNotShowed', [absent]: true });
  }

  // The place of each organization is split into its region and town here, and each one gets its
  // own empty list of hidden seasons, so filling one does not touch the others.
  return {
    teams,
    otherClubs,
    stadiums,
    organizations: organizations.map(({ place: [regionId, townId], ...organization }): Organization => ({
      ...organization,
      countryId: '724',
      regionId,
      townId,
      hiddenSeasons: [],
    })),
    rules,
    competitions,
    phases,
    groups,
    games,
  };
}
