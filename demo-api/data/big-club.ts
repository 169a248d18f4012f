/*
 * Fills club 1 with generated records on top of the existing demo data. `growClub` runs the steps
 * in a fixed order and hands the leagues from `addTeams` to most of them. `addSquads` must follow
 * `addTeams` and precede the movements and requests, which read the squads. Seasons and teams are
 * matched by position throughout: index 0 is the running season, and a letter has the same index
 * in every season. New ids continue from the existing records or start at fixed numbers.
 */
import { foldText, nextId } from '../core/records.ts';
import { categoryIds, savingIds } from './accounting.ts';
import { addDays, dayOf } from './calendars.ts';
import { positions } from './catalogues.ts';
import { section, seasonIds } from './clubs.ts';
import type { Season } from './clubs.ts';
import { gameSchedule } from './games.ts';
import { blankMovement, dayStamp } from './movements.ts';
import { blankPerson, clubPart, giveRole, names } from './people.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';
import { officeIds } from './requests.ts';
import { addRivalTeam, blankTeam } from './teams.ts';
import type { Team } from './teams.ts';
import type { World } from './world.ts';

const clubId = '1';
const years = 10;
const teamSize = 12;
const tagCount = 500;
const postCount = 4000;
const memberCount = 500;
/**
 * Three sections, eight age groups, two genders and four letters make 192 teams a season.
 */
const sectionIds = ['101', '102', '104'];

/**
 * Both ages belong to the group.
 */
const ageGroups: [name: string, from: number, to: number][] = [
  ['Prebenjamín', 6, 7],
  ['Benjamín', 8, 9],
  ['Alevín', 10, 11],
  ['Infantil', 12, 13],
  ['Cadete', 14, 15],
  ['Júnior', 16, 17],
  ['Sub-22', 18, 21],
  ['Sénior', 22, 35],
];
/**
 * Read when the module loads, so the catalogue must hold at least one position of type "COA".
 */
const headCoach = positions.find(({ type }) => type === 'COA')!.id;
const genders = { male: 'Masculino', female: 'Femenino' } as const;
/** The first team of each kind has no letter, so every section has an "Infantil Masculino". */
const letters = ['', ' B', ' C', ' D'];

/**
 * Makes club 1 as large as the largest clubs: about 5,000 people, 200 teams in each of ten seasons, 60,000 movements
 * and 4,000 posts. It changes the records in place, and nothing the second time.
 */
export function growClub(today: Date, records: World): void {
  const club = records.clubs.find(({ id }) => id === clubId)!;
  const handball = section('104', '19', 'Balonmano', 'balonmano', 3);
  // The handball section doubles as the mark that the club has already grown, so it is tested
  // before it is added.
  if (club.record.section.some(({ id }) => id === handball.id)) return;
  club.record.section.push(handball);
  const seasons = addSeasons(records.seasons);
  const leagues = addTeams(records, seasons);
  for (const league of leagues) addSquads(today, records, league);
  addMembers(today, records);
  addGames(today, records, leagues);
  addTrainings(today, records, leagues);
  addMovements(today, records, seasons, leagues);
  addRequests(today, records, leagues);
  addPosts(today, records, club.languages[0].id);
  addTags(records);
}

/** The teams of one section, age group and gender. */
interface League {
  name: string;
  sectionId: string;
  gender: keyof typeof genders;
  /**
   * Both ends are included.
   */
  ages: [from: number, to: number];
  /** The teams of each season, the running one first. */
  teams: Team[][];
}

/** Adds the older seasons, and returns the last ten, the running one first. */
function addSeasons(all: Season[]): Season[] {
  const [running, last] = [seasonIds.running, seasonIds.last].map((id) => all.find((season) => season.id === id)!);
  // Relies on titles that begin with a four-digit year. If the last season is "2024/25", the eight
  // older ones run from "2023/24" with id 50 back to "2016/17" with id 57.
  const firstYear = Number(last.title.slice(0, 4));
  const older = Array.from({ length: years - 2 }, (_, place): Season => {
    const year = firstYear - place - 1;
    return {
      ...{ id: String(50 + place), title: `${year}/${String(year + 1).slice(2)}`, type: last.type },
      ...{ start: `${year}-09-01T00:00:00.000Z`, end: `${year + 1}-07-01T00:00:00.000Z` },
    };
  });
  all.push(...older);
  // `addTeams` and `addMovements` both go by this order, and a squad's earlier seasons are the
  // entries right after the first.
  return [running, last, ...older];
}

function addTeams({ teams }: World, seasons: Season[]): League[] {
  // Raised before each use, so the first team is 10001. With 48 leagues, ten seasons and four
  // letters, the last is 11920.
  let id = 10_000;
  return sectionIds.flatMap((sectionId) =>
    ageGroups.flatMap(([group, ...ages]) =>
      (['male', 'female'] as const).map((gender): League => {
        const name = `${group} ${genders[gender]}`;
        const teamsOf = (season: Season) =>
          letters.map((letter) => blankTeam(String(++id), clubId, season.id, sectionId, name + letter));
        const league = { name, sectionId, gender, ages, teams: seasons.map(teamsOf) };
        // The league and the world hold the same team objects, so a change through one shows in
        // the other.
        teams.push(...league.teams.flat());
        return league;
      }),
    ),
  );
}

/** Returns a function that adds a person to the club, whose name and dates follow from the seed. */
function newcomers(today: Date, people: Person[], seed: number) {
  // The draws form one sequence, so an extra or reordered draw changes the people that follow.
  // Passing `lastName` skips the draw of its default.
  const random = randomFrom(seed);
  const surnames = names.es.surnames.split(' ');
  // Read once and then counted here. Anyone added to `people` by other means while the returned
  // function is in use could get the same id.
  let id = Number(nextId(people));
  return (gender: 'male' | 'female', age: number, lastName = random.pick(surnames)): Person => {
    const firstName = random.pick(names.es[gender].split(' '));
    const username = `${foldText(firstName)}_${foldText(lastName)}${id}`;
    // The username above has to be built before `id++`, so that it ends in this person's own id,
    // which also keeps it unique. The birth year lies `age` + 1 years back: the person is `age`
    // until this year's birthday and a year older after it.
    const person: Person = {
      ...blankPerson(String(id++)),
      ...{ username, firstName, lastName, secondSurname: random.pick(surnames), gender, password: 'demo' },
      ...{ email: `${username.replace('_', '.')}@correo.example`, dataProtection: true },
      ...{ registrationStatus: 3, lockedStatus: 2 },
      birthdate: `${today.getUTCFullYear() - age - 1}-0${random.whole(1, 9)}-${random.whole(10, 28)}`,
      lastLogin: new Date(today.getTime() - random.whole(1, 300_000) * 60_000).toISOString(),
    };
    people.push(person);
    return person;
  };
}

/**
 * The padded id makes a phone of nine digits, different for each person. `Object.assign` returns
 * the club part itself, so `addMembers` can go on to add fields to it.
 */
const register = (person: Person, verified: boolean) =>
  Object.assign(clubPart(person, clubId), { phone1: `6${person.id.padStart(8, '0')}`, verified });

/** Fills this season's teams, and puts part of each squad into the same team of up to three earlier seasons. */
function addSquads(today: Date, { people, squads }: World, { ages, gender, teams }: League): void {
  // The list has grown since the previous league, so each league gets another seed and other
  // names.
  const add = newcomers(today, people, people.length);
  // Squads of all ten seasons must exist before the loop, which also adds players to earlier ones.
  // Those further back than three seasons stay empty.
  for (const team of teams.flat()) squads[team.id] = { players: [], coaches: [], coordinators: [] };
  for (const letter of letters.keys()) {
    for (let place = 0; place < teamSize; place++) {
      // Cycles through the group's ages: 6, 7, 6, 7 for the youngest. The oldest group spans 14
      // ages but has 12 places, so its players are 22 to 33.
      const age = ages[0] + (place % (ages[1] - ages[0] + 1));
      const player = add(gender, age);
      // Place 0 plays only in the running season, and place 3 also in the three before it. Each
      // squad thus has 12 players now, and 9, 6 and 3 in the earlier seasons.
      for (const { id } of teams.slice(0, 1 + (place % 4)).map((season) => season[letter])) {
        giveRole(player, 'PLA', clubId, id);
        squads[id].players.push(player.id);
        player.playerIn[id] = {
          ...{ teamId: id, number: place + 4, numberSeasons: 1 + (place % 4), coachOpinion: '', imageId: null },
          ...{ position: null, secondPosition: null, thirdPosition: null, sportsName: null, licenseNumber: '' },
        };
      }
      // Places 0, 5 and 10 stay unverified, so each team has three such players.
      register(player, place % 5 > 0);
      // Adults need no guardian and do not get the supervised role.
      if (age >= 18) continue;
      // The guardian takes the player's surname, so that they look like a family.
      const guardian = add(place % 2 ? 'male' : 'female', 44, player.lastName);
      guardian.supervised.push(player.id);
      giveRole(player, 'SUP', clubId);
      giveRole(guardian, 'TUT', clubId);
      register(guardian, true);
    }
    // Only the running season gets a coach.
    const { id } = teams[0][letter];
    const coach = add(gender, 30);
    giveRole(coach, 'COA', clubId, id);
    register(coach, true);
    coach.coachIn[id] = { teamId: id, position: headCoach, numberSeasons: 1, imageId: null };
    squads[id].coaches.push(coach.id);
  }
}

function addMembers(today: Date, { people }: World): void {
  const add = newcomers(today, people, 1);
  for (let place = 0; place < memberCount; place++) {
    const person = add(place % 2 ? 'male' : 'female', 20 + (place % 60));
    giveRole(person, 'MEM', clubId);
    // The person's own id serves as member number, which keeps the numbers unique.
    Object.assign(register(person, place % 5 > 0), { member: true, memberNumber: person.id });
  }
}

/** Each team plays every weekend, at the same few hours as all others. */
function addGames(today: Date, records: World, leagues: League[]): void {
  const { teams, otherClubs, organizations, rules, competitions, phases, groups, games } = records;
  const { at, addGame } = gameSchedule(today, teams, []);
  const { section: sections } = records.clubs.find(({ id }) => id === clubId)!.record;
  leagues.forEach(({ name, sectionId, gender, ages, teams: [own] }, index) => {
    // Each section's sport needs an organization with a rule, since these lookups have no
    // fallback.
    const { sportId } = sections.find(({ id }) => id === sectionId)!;
    const organization = organizations.find((entry) => entry.sportId === sportId)!;
    // At most as many rivals as own teams. There must be at least one, or the modulo below yields
    // NaN and the lookup fails.
    const rivals = otherClubs
      .filter((club) => club.sportId === sportId)
      .slice(0, own.length)
      .map((club) => addRivalTeam(teams, club, seasonIds.running));
    // The competition, its only phase and its only group share this id, from 5001 to 5048.
    const id = String(5001 + index);
    const teamIds = [...own, ...rivals].map((team) => team.id);
    competitions.push({
      ...{ id, organizationId: organization.id, name: `Liga ${name}`, seasonId: seasonIds.running, gender },
      ...{ minAge: ages[0], maxAge: ages[1], showClassification: true, teamIds: [...teamIds] },
      ruleId: rules.find(({ organizationId }) => organizationId === organization.id)!.id,
    });
    phases.push({ id, competitionId: id, title: 'Liga regular', type: 'league', order: 1 });
    groups.push({ id, phaseId: id, title: 'Grupo Único', order: 1, sportId, teamIds });
    for (let round = 1; round <= 8; round++) {
      own.forEach((team, place) => {
        // The rival moves on by one each round, so with four rivals no two teams of the club meet
        // the same one in a round, and rounds 5 to 8 repeat the pairings of 1 to 4.
        const pair = [team.id, rivals[(place + round) % rivals.length].id];
        // The club's team is at home in odd rounds.
        const [local, visitor] = round % 2 ? pair : pair.toReversed();
        // The day offset goes from -23 in round 1 to 26 in round 8, and is one higher for every
        // second league. The hour runs from 10 to 13 by the team's letter.
        const date = at((round - 5) * 7 + 5 + (index % 2), 10 + place);
        // Round and place have one digit each, so joining them to the league's id stays
        // unambiguous. With ten or more rounds, ids could clash.
        const more = { id: `${id}${round}${place}`, round, stadiumId: null, statistics: null };
        games.push(addGame(groups.at(-1)!, local, visitor, date, ages[0] < 12, more));
      });
    }
  });
}

/** Two trainings a week for each of this season's teams. */
function addTrainings(today: Date, { trainings, teamCalendars }: World, leagues: League[]): void {
  const start = dayOf(today);
  leagues
    .flatMap(({ teams: [own] }) => own)
    .forEach(({ id, editableName }, index) => {
      teamCalendars.push(id);
      for (const shift of [0, 2]) {
        // The first trainings lie 42 to 38 days back. Twenty weekly repeats therefore reach about
        // three months ahead.
        const day = addDays(start, shift + (index % 3) - 42);
        const hour = 16 + (index % 6);
        trainings.push({
          ...{ id: `e${trainings.length + 1}`, teamId: id, summary: `Entrenamiento ${editableName}` },
          ...{ day, lastDay: day, times: [`${hour}:00`, `${hour + 1}:00`] },
          ...{ rule: 'RRULE:FREQ=WEEKLY;COUNT=20', exceptions: {} },
        });
      }
    });
}

/** Every player pays each of ten months in the seasons that they have played. */
function addMovements(today: Date, { movements, squads }: World, seasons: Season[], leagues: League[]): void {
  const until = dayStamp(today);
  // Month 8 is September, and `Date.UTC` carries months above 11 into the next year, so the
  // instalments fall on the 5th from September to June. The outer index is the season's, as in
  // `teams`.
  const months = seasons.map(({ title }) =>
    Array.from({ length: 10 }, (_, place) => dayStamp(new Date(Date.UTC(Number(title.slice(0, 4)), 8 + place, 5)))),
  );
  let id = Number(nextId(movements));
  for (const { teams, sectionId } of leagues) {
    for (const [season, dates] of months.entries()) {
      for (const team of teams[season]) {
        for (const userId of squads[team.id].players) {
          for (const [place, date] of dates.entries()) {
            // An instalment with the same stamp as today still counts as pending.
            const isPaid = date < until;
            movements.push(
              blankMovement(String(id++), clubId, {
                ...{ concept: `Cuota ${place + 1} de 10`, value: 3500, date, savingId: savingIds.main, sectionId },
                ...{ seasonId: team.seasonId, teamId: team.id, categoryId: categoryIds.monthlyFees, userId },
                ...{ payUserId: userId, paymentStatus: isPaid ? 'PAID' : 'PENDING', paymentDate: isPaid ? date : null },
              }),
            );
          }
        }
      }
    }
  }
}

/** Every player asks for a place in a team. */
function addRequests(today: Date, { people, squads, inscriptionRequests }: World, leagues: League[]): void {
  // Avoids searching the list of thousands of people once for each player.
  const byId = new Map(people.map((person) => [person.id, person]));
  let id = Number(nextId(inscriptionRequests));
  for (const playerId of leagues.flatMap(({ teams: [own] }) => own.flatMap((team) => squads[team.id].players))) {
    const { firstName, lastName, secondSurname, email, birthdate, gender } = byId.get(playerId)!;
    inscriptionRequests.push({
      ...{ id: String(id), inscriptionId: officeIds.squad, status: 4, purchaseId: null, forTeam: true },
      ...{ userId: playerId, ownerId: playerId, inscriptionRelation: `order-${id}` },
      ...{
        inscriptionRelationIdentifier: String(id),
        createdAt: new Date(today.getTime() - id * 60_000).toISOString(),
      },
      userData: { firstName, lastName, secondSurname, email, birthdate, gender },
      ...{ data: {}, playerData: {}, auxForm: {}, tutorData: [] },
    });
    // Raised only after all fields have used the id. The creation time also depends on it, so a
    // higher id has an earlier time.
    id++;
  }
}

/** One post a day, back from a month ago. */
function addPosts(today: Date, { publications }: World, languageId: string): void {
  const longDate = new Intl.DateTimeFormat('es', { dateStyle: 'long' });
  const id = Number(nextId(publications));
  const masterId = Number(nextId(publications.map(({ publicationMasterId }) => publicationMasterId)));
  for (let place = 0; place < postCount; place++) {
    // Goes back one day per post: the first is 30 days old and the last, at place 3999, is 4,029
    // days old.
    const date = new Date(today.getTime() - (30 + place) * 86_400_000);
    publications.push({
      ...{ id: String(id + place), publicationMasterId: String(masterId + place), clubId, userId: null, languageId },
      ...{ date: date.toISOString(), title: `Agenda del ${longDate.format(date)}` },
      text: '<p>Horarios y pistas de los partidos y entrenamientos de hoy.</p>',
      ...{ isSet: false, isPrivate: false, active: true, informed: false },
      ...{ images: [], video: null, labels: [], likes: [] },
    });
  }
}

function addTags({ people, userCategories }: World): void {
  const id = Number(nextId(userCategories));
  for (let place = 0; place < tagCount; place++) {
    // Each tag takes ten people from the end of the list: the first tag the last ten, the second
    // the ten before them. Since members are added last, the first 50 tags hold the 500 members.
    // If the list runs out, `slice` starts at its beginning and the remaining tags repeat the
    // first ten people.
    userCategories.push({
      ...{ id: String(id + place), clubId, name: `Campus de verano, grupo ${place + 1}`, description: null },
      ...{
        active: true,
        parentId: null,
        users: people
          .slice(-10 * (place + 1))
          .slice(0, 10)
          .map((person) => person.id),
      },
    });
  }
}
