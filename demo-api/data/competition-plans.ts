/*
 * Declares the demo's leagues, cups, organizers and scoring as plain data, without games or dates.
 * createCompetitions in competitions.ts turns each plan into a competition with one phase, a group
 * per title and a full set of games, and fills the places the demo club leaves free with rival
 * teams. Positions carry meaning, because record ids, the choice of rivals and kick-off times
 * derive from an entry's index. Only types are imported from competitions.ts, so the two files do
 * not depend on each other in a circle at run time.
 */
import { seasonIds } from './clubs.ts';
import type { Competition, Organization } from './competitions.ts';

/** A league or cup. `team` is the demo club's team in it; a federation's competitions have none. */
export interface Plan {
  /**
   * Must name an organization that gets a scoring rule, because addCompetition reads the id of the
   * rule it finds without a check. Organization 49 gets none, so a plan for it would throw.
   */
  organizationId: string;
  name: string;
  gender: Competition['gender'];
  /**
   * Copied to minAge and maxAge. A lower bound under 12 also marks the games as young: [10, 11]
   * does, [14, 15] does not.
   */
  ages?: [min: number, max: number];
  /**
   * Selects the clubs that rivals are drawn from. The points for a win or draw follow the
   * organization's own sportId instead.
   */
  sportId: string;
  /**
   * Takes the first place of the first group. An id starting with 2 also gives the phase its
   * Catalan title, so '21' yields Lliga regular and '11' or '111' Liga regular.
   */
  team?: string;
  /** More teams of the same club in the same group. */
  also?: string[];
  /**
   * Teams per group, own teams included. It must be even, since a round pairs off the whole group.
   * With 8 teams there are 14 rounds of 4 games, and one own team leaves 7 places for rivals.
   */
  size: number;
  /**
   * One group is created per title, and only the first holds the own teams. Grupo B of Primera
   * Femenina therefore consists of 8 rivals.
   */
  groups: string[];
  /**
   * Without it the plan belongs to the running season. With seasonIds.last its first round falls
   * 52 weeks back.
   */
  season?: string;
  /** Games are played in the evening, this many days after Monday, instead of at the weekend. */
  midweek?: number;
  /**
   * Stored inverted, as a false showClassification on the competition; the games are created as
   * usual.
   */
  hidden?: true;
}

/**
 * Here place is [regionId, townId], which createCompetitions splits into two fields. The position
 * sets the id of the general scoring rule, 61 plus the index: organization 41 gets 61 and 48 gets
 * 68. An entry inserted in the middle shifts the rule ids after it.
 */
export const organizations: (Omit<Organization, 'countryId' | 'regionId' | 'townId' | 'hiddenSeasons'> & {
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
    url: 'https://torneos.valmarin.example',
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
  {
    id: '49',
    name: 'Copas de Verano',
    type: 'private',
    ownerClubId: '1',
    sportId: '22',
    showClassification: true,
    lacksLogo: true,
    place: ['46', '46900'],
  },
];

/**
 * Competition ids count up from 201, so these 20 plans take 201 to 220 and the cups follow with
 * 221 and 222; adding a plan anywhere moves the cups. The index also decides which rivals,
 * kick-off times and home sides a plan gets.
 */
export const plans: Plan[] = [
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
export const cups: (Pick<Plan, 'organizationId' | 'name' | 'gender' | 'sportId' | 'team'> & {
  phase: string;
  /**
   * The first title names the one group that holds all four ties.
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

/** [win, draw, loss, no-show, walkover score of the team present, walkover score of the absent team] */
export const points: Record<string, [number, number, number, number, number, number]> = {
  18: [2, 1, 1, 0, 20, 0],
  19: [2, 1, 0, 0, 10, 0],
  22: [3, 1, 0, 0, 3, 0],
  23: [3, 1, 0, 0, 3, 0],
  31: [3, 0, 0, 0, 3, 0],
};
