/*
 * Serves the game lists, single games and the statistics of club dashboards. Lists are narrowed by
 * the query first and cut to a date range by `inWindow` afterwards, so its fallback week is picked
 * from games that already match. The dashboards compute their figures from `db` on each call and
 * store nothing. Unless a season is asked for, the club figures use the running one.
 */
import { anyone, get, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { listOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import { seasonIds } from '../data/clubs.ts';
import type { Game } from '../data/games.ts';
import type { Team } from '../data/teams.ts';
import { concerns } from '../domain/competitions.ts';
import {
  competitionOf,
  concernsClub,
  findGame,
  findGroup,
  gameRecord,
  isOver,
  organizationRecord,
  outcome,
  weekOf,
} from '../domain/games.ts';
import { peopleOf } from '../domain/people.ts';
import { findTeam, placementOf } from '../domain/teams.ts';

/**
 * Treats "-1" like a missing id, so callers can test the result for truth to see whether a filter
 * was asked for.
 */
const given = (id: string | undefined) => (id && id !== '-1' ? id : undefined);
const isOf = (teamIds: string[]) => (game: Game) =>
  teamIds.includes(game.localTeamId) || teamIds.includes(game.visitorTeamId);

const weekLength = 7 * 24 * 3600_000;

/**
 * Returns the games of a date range. An empty first load falls back to the nearest week with games, later ones first.
 */
function inWindow(games: Game[], { from, to, firstLoad }: Call['query']) {
  // `toSorted` copies, which matters because the caller may pass `db.games` itself. The order lets
  // the fallback below take the first later game or the last one.
  const sorted = games.toSorted((a, b) => a.date.localeCompare(b.date));
  // Both ends are inclusive, and a null end leaves that side open.
  const cut = (start: Date | null, end: Date | null) =>
    sorted.filter(({ date }) => (!start || new Date(date) >= start) && (!end || new Date(date) <= end));
  const start = from ? new Date(from) : null;
  const end = to ? new Date(to) : null;
  const found = cut(start, end);
  // The fallback needs a start to measure from and at least one game to go to. Otherwise the range
  // is returned as it was asked, even when it holds nothing.
  if (found.length || firstLoad !== 'true' || !start || !sorted.length) return { games: found, from, to };
  // For an empty range from the 8th to the 14th, with games on the 3rd and the 24th, the 24th is
  // chosen. Without that later game the last one, on the 3rd, is taken. The list isn't empty here,
  // so `at(-1)!` holds.
  const nearest = sorted.find(({ date }) => new Date(date) > start) ?? sorted.at(-1)!;
  const week = weekOf(new Date(nearest.date));
  // The range that is returned is the week found, not the one asked for, so the client can tell
  // which days it shows.
  return { games: cut(week.from, week.to), from: week.from.toISOString(), to: week.to.toISOString() };
}

get('/games', anyone, ({ query }) => {
  const clubId = given(query['clubId']);
  const [teamId, groupId, competitionId] = ['teamId', 'groupId', 'competitionId'].map((key) => given(query[key]));
  const organizerId = given(query['organizerId']);
  const sections = listOf(query['sectionId']).filter((id) => id !== '-1');
  let games = db.games;
  if (groupId) games = games.filter((game) => game.groupId === groupId);
  if (clubId) games = games.filter((game) => concernsClub(game, clubId));
  if (teamId) games = games.filter(isOf([teamId]));
  // Compared with `undefined` and not tested for truth, so a `teams` key that is present filters
  // even when its value is empty.
  if (query['teams'] !== undefined) games = games.filter(isOf(listOf(query['teams'])));
  if (competitionId || organizerId) {
    games = games.filter(({ groupId: id }) => {
      const competition = competitionOf(findGroup(id));
      return (
        (!competitionId || competition.id === competitionId) &&
        (!organizerId || competition.organizationId === organizerId)
      );
    });
  }
  // Sections narrow neither the games of a chosen group nor those of a federation.
  const federation = db.clubs.find(({ id }) => id === clubId)?.record.type === 'FED';
  if (sections.length && !groupId && !federation) {
    // Takes the section in which the asked club, or else the team's own club, places the team, and
    // falls back to the section on the team itself. A game stays when either side is in one of the
    // sections.
    const sectionOf = (team: Team) => (placementOf(team, clubId ?? team.clubId) ?? team).sectionId ?? '';
    games = games.filter((game) =>
      [game.localTeamId, game.visitorTeamId].some((id) => sections.includes(sectionOf(findTeam(id)))),
    );
  }
  const found = inWindow(games, query);
  return { ...found, games: found.games.map((game) => gameRecord(game, query['expand'])) };
});

/** A single game never comes with its organizer or its venue. */
get('/games/:game', anyone, ({ params, query }) => {
  const expand = listOf(query['expand']).filter((name) => name !== 'organization' && name !== 'stadium');
  return gameRecord(findGame(params['game']), expand.join());
});

/** Helpers for the dashboard statistics. */
const clubGames = (clubId: string, seasonId: string = seasonIds.running) =>
  db.games.filter((game) => concernsClub(game, clubId) && competitionOf(findGroup(game.groupId)).seasonId === seasonId);

get('/clubs/:club/dashboard/competition', roles('ADM', 'EDI', 'COA', 'COO'), ({ club }) => {
  const games = clubGames(club.id);
  // When both teams belong to the club, both ids are returned and the game counts once for each.
  const own = (game: Game) => {
    const sides = [game.localTeamId, game.visitorTeamId].filter((id) => findTeam(id).clubId === club.id);
    // A federation or an organizer counts a game of other clubs once, from the home side.
    return sides.length ? sides : [game.localTeamId];
  };
  // These are results per team, not games. A match between two teams of the club adds a win and a
  // loss, or two ties, and so 2 to the total.
  const results = games.filter(isOver).flatMap((game) => own(game).map((id) => outcome(game, id).result));
  const count = (result: string) => results.filter((entry) => entry === result).length;
  const week = (offset: number) => {
    const { from, to } = weekOf(new Date(Date.now() + offset * weekLength));
    const of = games.filter(({ date }) => new Date(date) >= from && new Date(date) <= to);
    // Counts the games in which the club's side, as `own` sees it, plays in the given position. A
    // match between two of its teams adds 1 to `local` and 1 to `visitor`. With a result,
    // unfinished games are left out.
    const side = (key: 'localTeamId' | 'visitorTeamId', result?: string) =>
      of.filter(
        (game) =>
          own(game).includes(game[key]) && (!result || (isOver(game) && outcome(game, game[key]).result === result)),
      ).length;
    return {
      local: side('localTeamId'),
      visitor: side('visitorTeamId'),
      localWon: side('localTeamId', 'won'),
      localLost: side('localTeamId', 'lost'),
      visitorWon: side('visitorTeamId', 'won'),
      visitorLost: side('visitorTeamId', 'lost'),
    };
  };
  return {
    total: results.length,
    victory: count('won'),
    defeat: count('lost'),
    tie: count('drawn'),
    previousWeek: week(-1),
    actualWeek: week(0),
    nextWeek: week(1),
  };
});

get('/clubs/:club/stats', roles('ADM', 'EDI', 'ACC', 'COA', 'COO'), ({ club, query }) => {
  // Billing profiles, clients and providers are no users.
  const people = peopleOf(club.id).filter(({ type }) => type === 'NOR');
  if (query['type'] === 'users') {
    const verified = people.filter((person) => person.clubs.some((part) => part.clubId === club.id && part.verified));
    // `checked` and `pending` split the people on one status and add up to `totalUsers`.
    // `verified` is counted apart from them and looks at the entry for this club alone.
    return {
      totalUsers: people.length,
      checked: people.filter(({ registrationStatus }) => registrationStatus === 3).length,
      verified: verified.length,
      pending: people.filter(({ registrationStatus }) => registrationStatus !== 3).length,
    };
  }
  const season = (seasonId: string) => {
    // A team without a squad leaves `undefined` in this list. It still counts as a team but adds
    // no people.
    const squads = db.teams
      .filter((team) => placementOf(team, club.id) && team.seasonId === seasonId)
      .map(({ id }) => db.squads[id]);
    // The set counts a player of two teams once. It also serves the tutors below, where somebody
    // supervising three players is one tutor.
    const players = new Set(squads.flatMap((squad) => squad?.players ?? []));
    return {
      teams: squads.length,
      players: players.size,
      coaches: new Set(squads.flatMap((squad) => squad?.coaches ?? [])).size,
      tutors: people.filter(({ supervised }) => supervised.some((id) => players.has(id))).length,
    };
  };
  const seasonId = given(query['seasonId']) ?? seasonIds.running;
  const actualSeason = season(seasonId);
  // Relies on `db.seasons` running from the oldest to the newest. The first season looks up index
  // -1 and an unknown one index -2; both give `undefined`, and the answer then has no comparison.
  const before = db.seasons[db.seasons.findIndex(({ id }) => id === seasonId) - 1];
  if (!before) return { actualSeason };
  const earlier = season(before.id);
  // With 12 teams now and 10 the season before, the change is 2; a decline is negative.
  const change = (key: keyof typeof earlier) => actualSeason[key] - earlier[key];
  return {
    actualSeason,
    stats: { teams: change('teams'), players: change('players'), coaches: change('coaches'), tutors: change('tutors') },
  };
});

get('/clubs/:club/stats/organizer', roles('ADM', 'EDI'), ({ club, query }) => {
  // The client sends "-1" for an empty list; it matches no id.
  const [sports, sections, seasons] = ['sportIds', 'sectionIds', 'seasonIds'].map((key) => {
    // Null means that the key wasn't sent and filters nothing, while a list that matches nothing
    // excludes everything.
    const asked = query[key];
    return asked === undefined ? null : listOf(asked);
  });
  const { organizerId, competitionId, groupId } = query;
  const sectionSports = club.record.section.filter(({ id }) => sections?.includes(id)).map(({ sportId }) => sportId);
  // Uses `isInSeason`, which is declared on the next line. That works because the first call comes
  // later, from the filter over the organizations, so that filter has to stay below both.
  const playsIn = (organizer: string) =>
    db.competitions.some((one) => one.organizationId === organizer && isInSeason(one) && concerns(one, club.id));
  const isInSeason = ({ seasonId }: { seasonId: string }) => !seasons || seasons.includes(seasonId);
  // Sections are turned into their sports, since an organizer has a sport but no section. Asking
  // for a competition or a group lifts the condition that the club owns the organizer or plays in
  // its competitions.
  const organizers = db.organizations.filter(
    ({ id, sportId, ownerClubId }) =>
      (!sports || sports.includes(sportId)) &&
      (!sections || sectionSports.includes(sportId)) &&
      (!organizerId || organizerId === id) &&
      (competitionId || groupId || ownerClubId === club.id || playsIn(id)),
  );
  const games = db.games.filter((game) => {
    const competition = competitionOf(findGroup(game.groupId));
    // Season and organizer apply before a group or a competition is looked at, so asking for one
    // by id doesn't get around those filters.
    if (!isInSeason(competition) || !organizers.some(({ id }) => id === competition.organizationId)) return false;
    // A competition or a group shows the games of all its teams, not only the club's.
    if (groupId) return game.groupId === groupId;
    return competitionId ? competition.id === competitionId : concernsClub(game, club.id);
  });
  const now = weekOf(new Date());
  // Each end falls back to the current week by itself, so a query with `from` alone still ends
  // with this week.
  const window = { from: query['from'] ?? now.from.toISOString(), to: query['to'] ?? now.to.toISOString() };
  const found = inWindow(games, { ...window, firstLoad: query['firstLoad'] });
  return {
    organizers: organizers.map(organizationRecord),
    ...found,
    games: found.games.map((game) =>
      gameRecord(game, 'localTeam.club,visitorTeam.club,organization,competition,group,stadium'),
    ),
  };
});
