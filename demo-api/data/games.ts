/*
 * Builds a list of games around the current week and invents their scores. gameSchedule hands its
 * caller an empty list and the functions that fill it: addGame places a game, at turns days from
 * this week's Monday into dates, and addIncidents then rewrites some games. That last step looks
 * games up without checking for a miss, so the weeks it touches must be filled first. The random
 * generator, the team strengths and the id counter are shared between calls, so the order of calls
 * decides ids and scores.
 */
import { clockIn } from '../../src/app/core/days/zone-clock.ts';
import { apiAddress, clubTimeZone } from '../settings.ts';
import { addDays } from './calendars.ts';
import type { Group } from './competitions.ts';
import { randomFrom } from './random.ts';
import { homeStadiumId, unplacedStadiumId } from './stadiums.ts';
import type { Stadium } from './stadiums.ts';
import type { Team } from './teams.ts';

export interface Game {
  id: string;
  /** Local midnight means that no time has been set. */
  date: string;
  status: 'pending' | 'playing' | 'finished' | 'deferred' | 'teamNotShowed';
  localTeamId: string;
  visitorTeamId: string;
  localScore: number | null;
  visitorScore: number | null;
  localNotShowed: boolean;
  visitorNotShowed: boolean;
  round: number | null;
  stadiumId: string | null;
  statistics: string | null;
  groupId: string;
}

/** Collects the games that the competitions schedule, with believable scores for those already played. */
export function gameSchedule(today: Date, teams: Team[], stadiums: Stadium[]) {
  const random = randomFrom(7);
  const clock = clockIn(clubTimeZone);
  const weekday = new Date(clock.dayOf(today)).getUTCDay();
  // The remainder counts the days since Monday: Monday (1) gives 0, Wednesday (3) gives 2 and
  // Sunday (0) gives 6, so Sunday closes the week.
  const monday = addDays(clock.dayOf(today), -((weekday + 6) % 7));
  const midnight = clock.instantOf(clock.dayOf(today), '00:00');
  /** Returns a time of the club's clock, a number of days from this week's Monday. */
  const at = (days: number, hours = 0, minutes = 0) =>
    clock.instantOf(addDays(monday, days), `${hours}:${String(minutes).padStart(2, '0')}`);

  const games: Game[] = [];
  const strengths = new Map<string, number>();
  let lastGame = 20_000;

  // The local side comes first in the result. The sign of `lean` picks the winner and its size
  // sets the gap, while the random part lets the weaker team win at times.
  const score = (sportId: string, young: boolean, difference: number): [number, number] => {
    const lean = difference + random.next() - 0.5;
    switch (sportId) {
      case '18': {
        const loser = random.whole(young ? 22 : 51, young ? 44 : 74);
        // The margin is at least 1, so these games never end level. For adults a lean of 0.5 gives
        // 11, and a draw of 3 makes it 14: a loser on 60 meets a winner on 74.
        const margin = Math.max(1, Math.round(Math.abs(lean) * (young ? 16 : 22)) + random.whole(0, 5));
        return lean > 0 ? [loser + margin, loser] : [loser, loser + margin];
      }
      case '19': {
        const base = random.whole(21, 29);
        // Just the favoured side adds to `base`: a lean of 0.3 turns 25 into 28-25. A lean that
        // rounds to 0 leaves a draw.
        return [base + Math.max(0, Math.round(lean * 9)), base + Math.max(0, Math.round(-lean * 9))];
      }
      case '31': {
        // The winner always has three sets, and a closer game gives the loser more: a lean of 0.4
        // ends 3-1.
        const sets = Math.abs(lean) > 0.55 ? 0 : Math.abs(lean) > 0.25 ? 1 : 2;
        return lean > 0 ? [3, sets] : [sets, 3];
      }
      default: {
        const base = random.whole(0, sportId === '22' ? 3 : 1);
        return [base + Math.max(0, Math.round(lean * 3.4)), base + Math.max(0, Math.round(-lean * 3.4))];
      }
    }
  };

  /** Adds a game that is finished, live or pending according to its date. */
  const addGame = (
    group: Group,
    localTeamId: string,
    visitorTeamId: string,
    date: Date,
    young: boolean,
    more: Partial<Game> = {},
  ) => {
    const [local, visitor] = [localTeamId, visitorTeamId].map((id) => teams.find((team) => team.id === id)!);
    const minutes = (today.getTime() - date.getTime()) / 60_000;
    // Both limits count as playing: a game that starts at this instant, and one that started
    // exactly 110 minutes ago.
    const status = minutes > 110 ? 'finished' : minutes >= 0 ? 'playing' : 'pending';
    // A strength is drawn at a team's first game and then kept, so the team stays equally good in
    // all its games.
    const strength = (id: string) => {
      // The demo clubs win a little more than they lose.
      if (!strengths.has(id)) strengths.set(id, id.length < 4 ? 0.45 + random.next() / 2 : random.next());
      return strengths.get(id)!;
    };
    // The score is drawn for pending games too, so a game's status doesn't shift the random
    // numbers of later ones. The 0.08 favours the local team.
    const result = score(group.sportId, young, strength(localTeamId) - strength(visitorTeamId) + 0.08);
    const scored =
      status === 'pending'
        ? [null, null]
        : status === 'finished'
          ? result
          : result.map((goals) => Math.floor(goals / 2));
    // `id` must stay above `statistics`: it raises the counter that the address then reads. `more`
    // comes last so that it can replace any field.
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
      stadiumId: homeStadiumId(stadiums, local),
      statistics:
        status === 'finished' && group.sportId === '18' && !young && (local.sectionId || visitor.sectionId)
          ? apiAddress(`/assets/statistics/${lastGame}`)
          : null,
      groupId: group.id,
      ...more,
    });
    return games.at(-1)!;
  };

  /** Gives this week and the last their special cases: deferred games, a game without a time, no-shows. */
  const addIncidents = (groups: Group[]) => {
    const gameOf = (teamId: string, week: number) =>
      games.find(({ localTeamId, visitorTeamId, date }) => {
        const day = new Date(date);
        // The next Monday's midnight is excluded, so a game belongs to one week only.
        return [localTeamId, visitorTeamId].includes(teamId) && day >= at(week * 7) && day < at(week * 7 + 7);
      })!;
    const unplayed = { localScore: null, visitorScore: null, statistics: null };
    // This team has a cup game today, so its league game moves to another day.
    const league = gameOf('12', 0);
    games.splice(games.indexOf(league), 1);
    // From Monday to Friday the game moves to Sunday at 19:00, and at weekends back to Wednesday.
    // Adding it anew gives it a status and a score that fit the new date.
    addGame(
      groups.find(({ id }) => id === league.groupId)!,
      league.localTeamId,
      league.visitorTeamId,
      at(weekday % 6 ? 6 : 2, 19),
      false,
      { round: league.round },
    );
    Object.assign(gameOf('13', 0), { ...unplayed, status: 'deferred' });
    Object.assign(gameOf('24', 0), { ...unplayed, status: 'deferred' });
    Object.assign(gameOf('15', 0), { ...unplayed, status: 'pending', date: at(6).toISOString(), stadiumId: null });
    for (const teamId of ['17', '27']) {
      const game = gameOf(teamId, -1);
      // The opponent is the absent one: if team 17 plays at home, the visitor did not show.
      const absent = game.localTeamId === teamId ? 'visitorNotShowed' : 'localNotShowed';
      Object.assign(game, { ...unplayed, status: 'teamNotShowed', [absent]: true });
    }
    // Earlier weeks hold the rarer cases.
    Object.assign(gameOf('16', -2), { localScore: 0, visitorScore: 0 });
    Object.assign(gameOf('17', -3), {
      ...unplayed,
      status: 'teamNotShowed',
      localNotShowed: true,
      visitorNotShowed: true,
    });
    gameOf('15', -2).stadiumId = unplacedStadiumId;
    gameOf('12', -3).statistics = 'https://estadisticas.example/partidos/4471';
    gameOf('13', -3).statistics = 'javascript:alert(1)';
    // Last season's league has a rival whose name looks like HTML.
    const { teamIds } = groups.find((group) => group.teamIds.includes('113'))!;
    teams.find(({ id }) => id === teamIds.at(-1))!.name = '<b>Sénior</b> & Co';
  };

  return { games, midnight, at, addGame, addIncidents };
}
