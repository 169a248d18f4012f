/*
 * Extends a set of demo records that already exists with two related clubs, their accounts, teams,
 * leagues and games. The functions share one `Records` object and push into its lists, so what
 * they add is visible to whoever holds those lists. For each club the path is the same: the club,
 * its teams, a league that contains them, and then the rounds of that league. The basketball
 * clubs, the private organization and its rule that they build on must be in the records
 * beforehand.
 */
import { blankClub, clubImages, section, seasonIds } from './clubs.ts';
import type { DemoClub } from './clubs.ts';
import type { createCompetitions, Group } from './competitions.ts';
import { gameSchedule } from './games.ts';
import { demoAccount, giveRole } from './people.ts';
import type { Person, Squad } from './people.ts';
import type { TeamLink } from './team-links.ts';
import { addRivalTeam, blankTeam } from './teams.ts';
import type { OtherClub, Team } from './teams.ts';

export interface Records extends ReturnType<typeof createCompetitions> {
  clubs: DemoClub[];
  people: Person[];
  squads: Record<string, Squad>;
  teams: Team[];
  teamLinks: TeamLink[];
  otherClubs: OtherClub[];
}

const basketball = '18';

/** Adds club 7, a school whose parent is club 1, and club 8, the organizer (type ORG) whose parent is that school. */
export function createClubFamily(today: Date, records: Records) {
  addSchool(today, records);
  addOrganizerClub(today, records);
  return {};
}

/** Each of the school's teams plays twice this week, and one player is in three of them. */
function addSchool(today: Date, records: Records): void {
  const { clubs, teams, squads } = records;
  const school = blankClub('7', 'Escuela Deportiva del Marjal', 'ES');
  // Overwrites only the listed fields. The rest of the record keeps the defaults of `blankClub`.
  Object.assign(school.record, {
    clubParent: '1',
    clubUrl: 'http://club7.localhost',
    clubImages: clubImages('7'),
    // The first section has no competitions, and the next two are not listed in their order.
    section: [
      { ...section('701', '28', 'Iniciación', 'iniciacion', 0), hasCompetition: false },
      section('702', basketball, 'Minibasket', 'minibasket', 2),
      section('703', basketball, 'Baloncesto', 'baloncesto', 1),
      { ...section('704', basketball, 'Campus', 'campus', 3), visibility: false },
    ],
  });
  clubs.push(school);

  const own = [
    blankTeam('71', '7', seasonIds.running, '703', 'Cadete Marjal'),
    blankTeam('72', '7', seasonIds.running, '703', 'Infantil Marjal'),
    blankTeam('73', '7', seasonIds.running, '702', 'Alevín Marjal'),
    blankTeam('74', '7', seasonIds.running, '702', 'Benjamín Marjal'),
  ];
  // The teams go into the records before `addRounds`, which hands `records.teams` to the game
  // schedule.
  teams.push(...own);
  const player = addAccount(records, 'pla7', 'Olmo', 'Sanchis');
  for (const { id } of own) {
    // Team 74 gets a squad with empty lists rather than no squad, so a lookup by team id still
    // finds one.
    const plays = id !== '74';
    squads[id] = { players: plays ? [player.id] : [], coaches: [], coordinators: [] };
    if (plays) giveRole(player, 'PLA', '7', id);
  }

  const rivals = addRivals(records, own.length);
  const group = addLeague(records, '7', 'Torneos del Marjal', 'Liga del Marjal', [...own, ...rivals]);
  // Pairs each own team with the rival at the same place. This needs as many rivals as own teams,
  // since a missing one would throw on `id`.
  const pairs = own.map(({ id }, place): Pair => [id, rivals[place].id]);
  // Day 1 is Tuesday and day 5 is Saturday. The school's teams are local in the first leg and
  // visitors in the second.
  addRounds(today, records, group, pairs, [1, 5]);
}

/** The organizer has no teams of its own. It lists those of its league, which starts next week. */
function addOrganizerClub(today: Date, records: Records): void {
  const organizer = blankClub('8', 'Liga Social del Marjal', 'ES');
  Object.assign(organizer.record, {
    type: 'ORG',
    clubParent: '7',
    clubUrl: 'http://club8.localhost',
    clubImages: clubImages('8'),
    section: [section('801', basketball, 'Empresas', 'empresas', 0), section('802', basketball, 'Peñas', 'penas', 1)],
  });
  records.clubs.push(organizer);
  giveRole(addAccount(records, 'adm8', 'Elías', 'Montoliu'), 'ADM', '8');

  const entered = addRivals(records, 4);
  // These teams belong to other clubs, so a link for each ties them to section 801 of club 8.
  for (const team of entered) {
    team.editableName = team.name;
    records.teamLinks.push({ teamId: team.id, clubId: '8', sectionId: '801', visibility: true });
  }
  const group = addLeague(records, '8', 'Ligas Sociales', 'Liga de Empresas', entered);
  const [first, second, third, fourth] = entered.map(({ id }) => id);
  const pairs: Pair[] = [
    [first, second],
    [third, fourth],
  ];
  // Day 12 is the Saturday of next week and day 19 the one after.
  addRounds(today, records, group, pairs, [12, 19]);
}

export function addAccount(
  { people }: Records,
  username: string,
  firstName: string,
  lastName: string,
  id?: string,
): Person {
  // Without an `id`, the spread adds nothing and the id from `demoAccount` stays. The returned
  // object is the one in `people`, so later changes to it reach the records.
  const person = { ...demoAccount(username, firstName, lastName), ...(id && { id }) };
  people.push(person);
  return person;
}

/**
 * Takes the last clubs of the list. `count` must be at least 1, because `slice(-0)` would return
 * them all. Both callers ask for four and so draw on the same four clubs.
 */
export const addRivals = ({ teams, otherClubs }: Records, count: number): Team[] =>
  otherClubs
    .filter(({ sportId }) => sportId === basketball)
    .slice(-count)
    .map((club) => addRivalTeam(teams, club, seasonIds.running));

/** Adds a private organizer of the club with one league. All its records have the id "3" and the club's. */
export function addLeague(records: Records, clubId: string, organizer: string, name: string, members: Team[]): Group {
  // Club 7 gets '37' for all five records. The id depends on the club alone, so a second league
  // for the same club would repeat it.
  const id = `3${clubId}`;
  const teamIds = members.map((team) => team.id);
  // The new organization and rule are copies of existing ones with a few fields replaced. Both
  // lookups assert a match, so the records need a private basketball organization that has a rule.
  const model = records.organizations.find(({ type, sportId }) => type === 'private' && sportId === basketball)!;
  const rule = records.rules.find(({ organizationId }) => organizationId === model.id)!;
  records.organizations.push({ ...model, id, name: organizer, url: undefined, ownerClubId: clubId, hiddenSeasons: [] });
  records.rules.push({ ...rule, id, organizationId: id });
  // The competition gets its own copy of the team ids while the group keeps the first array, so a
  // change to one list leaves the other alone.
  records.competitions.push({
    ...{ id, organizationId: id, name, seasonId: seasonIds.running, gender: 'mixed', ruleId: id },
    ...{ showClassification: true, teamIds: [...teamIds] },
  });
  records.phases.push({ id, competitionId: id, title: 'Liga regular', type: 'league', order: 1 });
  records.groups.push({ id, phaseId: id, title: 'Grupo Único', order: 1, sportId: basketball, teamIds });
  return records.groups.at(-1)!;
}

export type Pair = [local: string, visitor: string];

/** Schedules a first and a second leg, each a number of days from this week's Monday. */
export function addRounds(today: Date, { teams, games }: Records, group: Group, pairs: Pair[], days: number[]): void {
  const { at, addGame } = gameSchedule(today, teams, []);
  days.forEach((day, leg) =>
    pairs.forEach((pair, place) => {
      // `toReversed` returns a new array. Reversing in place would also turn round the caller's
      // pairs.
      const [local, visitor] = leg ? pair.toReversed() : pair;
      // Leg 1 and place 2 in group 37 give '13712'. Ids stay unambiguous while both leg and place
      // have one digit.
      const more = { id: `1${group.id}${leg}${place}`, round: leg + 1, stadiumId: null, statistics: null };
      games.push(addGame(group, local, visitor, at(day, 17 + place), true, more));
    }),
  );
}
