/*
 * Answers questions about a club's teams, such as lists, rosters, standings and games, and makes
 * small edits to reports, colors and favourites. The main lists go through teamsOf, which applies
 * the filters of the query, and the handlers then reshape its result. The squads in the store link
 * people to teams, and isCoached, isCoordinated and isPlayed read them for filters and rights
 * alike. Single-team routes use findTeam where a team of another club is acceptable, and teamOf
 * where it must be placed in the club of the path. Edits are written straight to the shared store
 * objects.
 */
import { anyone, del, get, post, roles, signedIn } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { listOf, notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import { seasonIds } from '../data/clubs.ts';
import type { Team } from '../data/teams.ts';
import {
  competitionOf,
  findPhase,
  gameRecord,
  gamesOf,
  isOver,
  outcome,
  standings,
  standingsRow,
} from '../domain/games.ts';
import { findPerson } from '../domain/people.ts';
import {
  clubBrief,
  findTeam,
  memberRecord,
  membersOf,
  placementOf,
  teamEntry,
  teamRecord,
  teamWithClub,
} from '../domain/teams.ts';
import type { MemberKind } from '../domain/teams.ts';

const managers = ['ADM', 'ACC', 'EDI', 'COO', 'COA'];
/**
 * Answers with a boolean instead of throwing, so that an open route can show managers more. A
 * caller who is not signed in gives false.
 */
const manages = ({ me, club }: Call) =>
  !!me && rolesIn(me, club.id).some((code) => ['SDM', ...managers].includes(code));

const isCoached = (team: Team, personId: string) => db.squads[team.id]?.coaches.includes(personId);
const isCoordinated = (team: Team, personId: string) => db.squads[team.id]?.coordinators.includes(personId);
const isPlayed = (team: Team, personId: string) => db.squads[team.id]?.players.includes(personId);

/** Returns the teams that a query asks for. Only team managers see hidden ones. */
function teamsOf(call: Call, clubId = call.club.id): Team[] {
  const { query } = call;
  const { seasonId, userId, byCoach, visibility = 'all' } = query;
  // The value -1 is dropped, so a query for section -1 alone leaves no section filter here, and
  // the handler of the team list narrows the result itself.
  const sections = listOf(query['sectionId']).filter((id) => id !== '-1');
  const known = (id: string | undefined) => !!id && id !== '-1';
  // Others get 'true' whatever they ask for, so visibility=all does not show them hidden teams.
  const shown = manages(call) ? visibility : 'true';
  const user = userId ?? '';
  const isStaff = (team: Team) => isCoached(team, user) || isCoordinated(team, user);
  const concernsUser = (team: Team) => {
    if (byCoach !== undefined) return byCoach === 'true' ? isStaff(team) : isPlayed(team, user);
    // With userTeamFirst=true the other teams must stay in the result, because the handler sorts
    // the user's teams to the front and keeps the rest behind them.
    return !user || query['userTeamFirst'] === 'true' || isStaff(team) || isPlayed(team, user);
  };
  return db.teams.filter((team) => {
    // Section and visibility belong to the placement in the asked club, not to the team itself. A
    // team without a placement there drops out.
    const placement = placementOf(team, clubId);
    return (
      placement &&
      (!known(seasonId) || team.seasonId === seasonId) &&
      (!sections.length || sections.includes(placement.sectionId ?? '')) &&
      (shown === 'all' || String(placement.visibility) === shown) &&
      concernsUser(team)
    );
  });
}

get('/clubs/:club/teams', anyone, (call) => {
  // Section -1 stands for the teams that belong to no section.
  const teams = teamsOf(call).filter(
    (team) => call.query['sectionId'] !== '-1' || !placementOf(team, call.club.id)?.sectionId,
  );
  const user = call.query['userId'] ?? '';
  const foreign = (team: Team) => !(isPlayed(team, user) || isCoached(team, user) || isCoordinated(team, user));
  const first = call.query['userTeamFirst'];
  // Here false counts as 0 and true as 1, so the user's teams come first, and the stable sort
  // keeps the order within both groups. It works on a filtered copy and leaves db.teams as it is.
  if (first === 'true') teams.sort((a, b) => Number(foreign(a)) - Number(foreign(b)));
  // Asked for a user without putting their teams first, the list holds only those.
  return teams
    .filter((team) => first !== 'false' || !user || !foreign(team))
    .map((team) => teamEntry(team, call.club.id));
});

get('/clubs/:club/teamsForTable', roles(...managers), (call) =>
  teamsOf(call).map((team) => {
    const [players, coaches] = (['players', 'coaches'] as const).map((kind) => membersOf(team.id, kind));
    const user = ({ id, username, firstName, lastName, secondSurname }: (typeof players)[number]) => ({
      ...{ id, username, firstName, lastName, secondSurname },
    });
    const entry = teamEntry(team, call.club.id);
    return {
      ...entry,
      team: {
        ...entry.team,
        numPlayers: players.length,
        numCoaches: coaches.length,
        players: players.map((person) => ({ number: person.playerIn[team.id]?.number ?? null, user: user(person) })),
        coaches: coaches.map((person) => ({ user: user(person) })),
        report: team.report,
      },
    };
  }),
);

/** Teams of any club that may enter a competition, rivals included. */
get('/clubs/:club/teams/competition', anyone, (call) => {
  const { clubId = call.club.id } = call.query;
  // A rival has no sections, and its teams share its name, so their competitions tell them apart.
  const isRival = db.otherClubs.some(({ id }) => id === clubId);
  // A team Azul in the competition Liga becomes 'Azul Liga'. Without a competition, join turns
  // undefined into an empty string, and trim removes the space left behind.
  const nameOf = ({ id, name }: Team) =>
    [name, db.competitions.find(({ teamIds }) => teamIds.includes(id))?.name].join(' ').trim();
  // For a rival, sectionId is removed from a copy of the call, since a filter by section would
  // leave none of its teams. The caller's own query is not changed.
  return teamsOf(isRival ? { ...call, query: { ...call.query, sectionId: undefined } } : call, clubId).map((team) => ({
    team: { ...teamWithClub(team), editableName: team.editableName || nameOf(team) },
    // Only an organizer club links the teams of others to its own sections.
    owner: team.clubId === call.club.id || call.club.record.type !== 'ORG',
  }));
});

post('/clubs/:club/teams/all', anyone, ({ body }) => {
  const ids: string[] = Array.isArray(body.teams) ? body.teams.map(String) : [];
  return db.teams.filter(({ id }) => ids.includes(id)).map(teamRecord);
});

/**
 * Builds a handler that tells whether the manager leads the user in a team of this club. Both
 * tests must hold for the same team: coaching team 11 does not count for a player of team 14.
 */
const holds =
  (leads: (team: Team, personId: string) => boolean | undefined, isLed: typeof isPlayed) =>
  ({ club, params, query }: Call): boolean => {
    const managerId = query['managerId'] ?? '-1';
    const user = findPerson(params['user']);
    if (!user) return false;
    // With `tutor`, the people in the user's care count as the user.
    const people = query['tutor'] === 'true' ? [user.id, ...user.supervised] : [user.id];
    return db.teams.some(
      (team) => team.clubId === club.id && leads(team, managerId) && people.some((id) => isLed(team, id)),
    );
  };
get('/clubs/:club/teams/iscoach/:user', signedIn, holds(isCoached, isPlayed));
get(
  '/clubs/:club/teams/iscoordinator/:user',
  signedIn,
  holds(isCoordinated, (team, id) => isPlayed(team, id) || isCoached(team, id)),
);

get('/clubs/:club/teams/colors', anyone, ({ club, query }) => {
  const ids = listOf(query['teams']);
  const teams = db.teams.filter(({ id, clubId }) => clubId === club.id && ids.includes(id));
  return Object.fromEntries(teams.map(({ id, color }) => [id, { color }]));
});

/** Finds a team of the club named in the path. */
const teamOf = ({ club, params }: Call): Team => {
  const team = findTeam(params['team']);
  if (!placementOf(team, club.id)) throw notFound('ETEAMNOTEXISTS');
  return team;
};

/** Allows the team's own staff and the club's managers. */
const runsTeam: Right = (call) => {
  // Must come first, because the checks below read call.me without testing it.
  signedIn(call);
  const team = teamOf(call);
  if (!isCoached(team, call.me!.id) && !isCoordinated(team, call.me!.id)) roles('ADM', 'ACC', 'EDI')(call);
};

// Any club may read any team, because public competition pages link to rivals.
get('/clubs/:club/teams/:team', anyone, (call) => {
  const team = findTeam(call.params['team']);
  const entry = teamEntry(team, call.club.id);
  if (!entry.visibility && !manages(call)) throw notFound('ETEAMNOTEXISTS');
  return { ...entry, team: { ...entry.team, club: clubBrief(team.clubId) }, id: team.id };
});

get('/clubs/:club/teams/:team/standings', anyone, ({ params }) => {
  const team = findTeam(params['team']);
  const groups = db.groups.filter((group) => group.teamIds.includes(team.id));
  // Gives one row for each group of the team, except where it has not played yet: a count of 0 is
  // falsy and filters the row out.
  return groups.map((group) => standingsRow(team, gamesOf(group))).filter(({ gamesPlayed }) => gamesPlayed);
});

get('/clubs/:club/teams/:team/report', runsTeam, (call) => teamOf(call).report ?? '');
post('/clubs/:club/teams/:team/report', runsTeam, (call) => {
  const team = teamOf(call);
  // An empty or missing report is stored as null, and the route above turns null back into an
  // empty string.
  team.report = String(call.body.report ?? '') || null;
  return team.report;
});

post('/clubs/:club/teams/:team/colors', roles('ADM', 'EDI', 'COO'), (call) => {
  const team = teamOf(call);
  team.color = String(call.body.color ?? '') || null;
  return { color: team.color };
});

post('/clubs/:club/teams/:team/fans', signedIn, ({ me, params }) => {
  const { id } = findTeam(params['team']);
  me!.favouriteTeams = [...new Set([...me!.favouriteTeams, id])];
  return me!.favouriteTeams;
});
del('/clubs/:club/teams/:team/fans', signedIn, ({ me, params }) => {
  // The id is not looked up, so removing a team that is not among the favourites leaves the list
  // as it was.
  me!.favouriteTeams = me!.favouriteTeams.filter((id) => id !== params['team']);
  return me!.favouriteTeams;
});

for (const kind of ['players', 'coaches', 'coordinators'] as MemberKind[]) {
  get(`/clubs/:club/teams/:team/${kind}`, anyone, ({ me, params }) =>
    membersOf(findTeam(params['team']).id, kind).map((person) => memberRecord(person, params['team'], me)),
  );
}
get('/clubs/:club/teams/:team/players/:user', anyone, ({ me, params }) =>
  membersOf(findTeam(params['team']).id, 'players')
    .filter((person) => person === findPerson(params['user']))
    .map((person) => memberRecord(person, params['team'], me)),
);

get('/clubs/:club/players', signedIn, ({ club, me }) => {
  const teams = db.teams.filter(({ clubId, seasonId }) => clubId === club.id && seasonId === seasonIds.running);
  // The Map keeps each person once. Somebody who plays in teams 11 and 14 is set twice, and the
  // team that comes later in db.teams supplies the id.
  const players = new Map(teams.flatMap(({ id }) => membersOf(id, 'players').map((person) => [person, id] as const)));
  return [...players].map(([person, teamId]) => memberRecord(person, teamId, me));
});
/** The players whom a person coaches or supervises. */
get('/clubs/:club/user/:user/players', signedIn, ({ club, me, params }) => {
  const user = findPerson(params['user']);
  const teams = db.teams.filter(
    (team) => team.clubId === club.id && team.seasonId === seasonIds.running && user && isCoached(team, user.id),
  );
  const own = teams.flatMap(({ id }) => membersOf(id, 'players').map((person) => [person, id] as const));
  // People in care are shown with one team, the first key of playerIn. Keys that are whole numbers
  // come in ascending order, so 11 precedes 14. Somebody who plays in no team yields nothing and
  // drops out.
  const cared = db.people
    .filter(({ id }) => user?.supervised.includes(id))
    .flatMap((person) =>
      Object.keys(person.playerIn)
        .slice(0, 1)
        .map((teamId) => [person, teamId] as const),
    );
  // The order matters: a person in both lists keeps the place from cared but gets the team that
  // the user coaches, since later Map entries overwrite earlier ones.
  return [...new Map([...cared, ...own])].map(([person, teamId]) => memberRecord(person, teamId, me));
});

get('/teams/:team/competition', anyone, ({ params, query }) => {
  const team = findTeam(params['team']);
  return db.groups
    .filter((group) => group.teamIds.includes(team.id))
    .flatMap((group) => {
      const phase = findPhase(group.phaseId);
      const competition = competitionOf(group);
      const organization = db.organizations.find(({ id }) => id === competition.organizationId)!;
      const club = db.clubs.find(({ id }) => id === team.clubId);
      // Either setting is enough, that of the competition or that of the team's own club. Where
      // both are off, a query for classifications skips the group.
      const open = competition.showClassification || club?.record.clubConfig.fullCompetitionClassification;
      if (query['classification'] === 'true' && !open) return [];
      const { id, organizationId, name } = competition;
      return {
        group: {
          id: group.id,
          title: group.title,
          phaseId: phase.id,
          phase: { ...phase, competition: { id, organizationId, name } },
        },
        organization: { id: organization.id, name: organization.name },
      };
    });
});

get('/teams/:team/teamInfo', anyone, ({ params }) => {
  const team = findTeam(params['team']);
  // A team in several groups is described by the first one found. Without a group, the answer
  // lacks competition, group and standing.
  const group = db.groups.find(({ teamIds }) => teamIds.includes(team.id));
  // The filter returns a new array, so the sort leaves db.games alone. The last and next games
  // below rely on this ascending order by date.
  const games = db.games
    .filter(({ localTeamId, visitorTeamId }) => [localTeamId, visitorTeamId].includes(team.id))
    .sort((a, b) => a.date.localeCompare(b.date));
  const over = games.filter(isOver);
  const count = (result: string) => over.filter((game) => outcome(game, team.id).result === result).length;
  const full = (game: (typeof games)[number]) => gameRecord(game, 'localTeam.club,visitorTeam.club,competition');
  // The rankingOrder is an index, so the first row of the standings gives 0, and a team without a
  // row gives -1. Of five finished games, lastGames holds the fifth, fourth and third, in that
  // order.
  return {
    numGames: over.length,
    results: { wins: count('won'), ties: count('drawn'), loses: count('lost') },
    ...(group && {
      competition: { name: competitionOf(group).name },
      group: { title: group.title },
      standing: { rankingOrder: standings(group).findIndex(({ teamId }) => teamId === team.id) },
    }),
    lastGames: over.slice(-3).reverse().map(full),
    nextGames: games
      .filter(({ status }) => status === 'pending' || status === 'playing')
      .slice(0, 3)
      .map(full),
  };
});
