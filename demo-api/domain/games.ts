/*
 * Turns stored competition data into the records that callers receive, and computes league tables,
 * cup ties and the week around a date. Stored rows refer to each other by id, so a game reaches
 * its competition through its group and then its phase, and that path also leads to the scoring
 * rule. The outcome of one game for one side is the base of both the standings and the win counts
 * of ties. Nothing here assigns to the store.
 */
import type {
  CompetitionGroupRecord,
  CompetitionRecord,
  GameRecord,
  OrganizationRecord,
  PlayoffTieRecord,
  ScoringRuleRecord,
  StandingsRowRecord,
} from '../../src/app/core/records/games.ts';
import { findOr404 } from '../core/records.ts';
import { db } from '../core/store.ts';
import { sports } from '../data/catalogues.ts';
import type { Competition, Group, Organization, Phase } from '../data/competitions.ts';
import type { Game } from '../data/games.ts';
import type { Team } from '../data/teams.ts';
import { findTeam, firstPlacementOf, seasonBrief, teamRecord, teamWithClub } from './teams.ts';

export const findOrganization = (id: string): Organization => findOr404(db.organizations, id, 'EORGANIZATIONNOTEXISTS');
export const findCompetition = (id: string): Competition => findOr404(db.competitions, id, 'ECOMPETITIONNOTEXISTS');
export const findPhase = (id: string): Phase => findOr404(db.phases, id, 'EPHASENOTEXISTS');
export const findGroup = (id: string): Group => findOr404(db.groups, id, 'EGROUPNOTEXISTS');
export const findGame = (id: string): Game => findOr404(db.games, id, 'EGAMENOTEXISTS');

export const competitionOf = (group: Group): Competition => findCompetition(findPhase(group.phaseId).competitionId);
export const groupsOf = (competitionId: string): Group[] =>
  db.groups.filter(({ phaseId }) => findPhase(phaseId).competitionId === competitionId);
export const gamesOf = (group: Group): Game[] => db.games.filter(({ groupId }) => groupId === group.id);

export function organizationRecord(organization: Organization): OrganizationRecord {
  // Both fields are taken out so that they don't leak into the record: hiddenSeasons returns below
  // in another shape, and lacksLogo is dropped.
  const { hiddenSeasons, lacksLogo: _lacksLogo, ...shown } = organization;
  const sport = sports.find(({ id }) => id === organization.sportId);
  // Optional parts are spread conditionally. An unknown sport or an empty hiddenSeasons spreads a
  // falsy value, which adds no key at all.
  return {
    ...shown,
    ...(sport && { sport: { name: sport.name } }),
    ...(hiddenSeasons.length && { organizationSeasonClassification: hiddenSeasons.map((seasonId) => ({ seasonId })) }),
  };
}

export function ruleRecord(rule: (typeof db.rules)[number]): ScoringRuleRecord {
  // Derived on each call rather than stored: a rule stops being deleteable as soon as one
  // competition uses it.
  return { ...rule, deleteable: !db.competitions.some(({ ruleId }) => ruleId === rule.id) };
}

export function competitionRecord({ teamIds, ...competition }: Competition): CompetitionRecord {
  // The team ids leave the record as such. They come back as team_id objects, and only for teams
  // that have a first placement.
  return {
    ...competition,
    season: seasonBrief(competition.seasonId),
    organization: organizationRecord(findOrganization(competition.organizationId)),
    rule: ruleRecord(db.rules.find(({ id }) => id === competition.ruleId)!),
    competitionZaldekClubTeam: teamIds.filter((id) => firstPlacementOf(findTeam(id))).map((team_id) => ({ team_id })),
  };
}

export function groupRecord({ teamIds: _teamIds, ...group }: Group): CompetitionGroupRecord {
  // Here game is the number of games in the group, not a list of them.
  return { ...group, game: db.games.filter(({ groupId }) => groupId === group.id).length };
}

/** Returns a game with its two teams and the records that `expand` asks for. */
export function gameRecord(game: Game, expand = ''): GameRecord {
  // Names must match exactly, without spaces around the commas. The default '' gives a set holding
  // only '', which matches no part. Nested names don't imply their parent: 'group.phase' has an
  // effect only together with 'group'.
  const wants = new Set(expand.split(','));
  const group = findGroup(game.groupId);
  const phase = findPhase(group.phaseId);
  const competition = competitionOf(group);
  // Picks the function first and then calls it, so 'localTeam.club' adds the club to the home side
  // alone.
  const side = (id: string, name: string) => (wants.has(`${name}.club`) ? teamWithClub : teamRecord)(findTeam(id));
  return {
    ...game,
    organizationId: competition.organizationId,
    competitionId: competition.id,
    phaseId: phase.id,
    localTeam: side(game.localTeamId, 'localTeam'),
    visitorTeam: side(game.visitorTeamId, 'visitorTeam'),
    ...(wants.has('organization') && {
      organization: organizationRecord(findOrganization(competition.organizationId)),
    }),
    ...(wants.has('competition') && { competition: competitionRecord(competition) }),
    ...(wants.has('group') && { group: { ...groupRecord(group), ...(wants.has('group.phase') && { phase }) } }),
    ...(wants.has('stadium') && game.stadiumId && { stadium: db.stadiums.find(({ id }) => id === game.stadiumId) }),
  };
}

/** Finished games and no-shows count for the standings. */
export const isOver = ({ status }: Game): boolean => status === 'finished' || status === 'teamNotShowed';

/** Returns one side's outcome of a finished game. */
export function outcome(game: Game, teamId: string) {
  const rule = db.rules.find(({ id }) => id === competitionOf(findGroup(game.groupId)).ruleId)!;
  const local = game.localTeamId === teamId;
  const absent = local ? game.localNotShowed : game.visitorNotShowed;
  const otherAbsent = local ? game.visitorNotShowed : game.localNotShowed;
  // In a no-show game the score comes from the rule, not from the stored scores: a side that was
  // missing gets notShowedScore, the other showedScore.
  const scoreOf = (missing: boolean) => (missing ? rule.notShowedScore : rule.showedScore);
  const [scored, received] =
    game.status === 'teamNotShowed'
      ? [scoreOf(absent), scoreOf(otherAbsent)]
      : local
        ? [game.localScore ?? 0, game.visitorScore ?? 0]
        : [game.visitorScore ?? 0, game.localScore ?? 0];
  // The test for absent matters when both sides stay away. Their scores are then equal, and
  // without it the game would count as drawn instead of lost for both.
  const result = scored > received ? 'won' : scored < received || absent ? 'lost' : 'drawn';
  const points = { won: rule.winPoints, drawn: rule.drawPoints, lost: rule.losePoints }[result];
  // An absent side gets notShowedPoints in place of the points for its result.
  return { scored, received, result, points: absent ? rule.notShowedPoints : points } as const;
}

export function standingsRow(team: Team, games: Game[]): StandingsRowRecord {
  // Games that are not over, or that other teams played, are left out here, so callers can pass
  // the whole group's list. A team without results gets a row of zeros.
  const results = games
    .filter((game) => isOver(game) && [game.localTeamId, game.visitorTeamId].includes(team.id))
    .map((game) => outcome(game, team.id));
  const count = (kind: string) => results.filter(({ result }) => result === kind).length;
  const sum = (key: 'scored' | 'received' | 'points') => results.reduce((total, entry) => total + entry[key], 0);
  return {
    teamId: team.id,
    team: teamWithClub(team),
    gamesPlayed: results.length,
    gamesWon: count('won'),
    gamesDrawn: count('drawn'),
    gamesLost: count('lost'),
    pointsScored: sum('scored'),
    pointsReceived: sum('received'),
    rankingPoints: sum('points'),
  };
}

/** Returns the standings of a league group, leader first. */
export function standings(group: Group) {
  // Fetched once and shared by all rows. Ties in the order fall through from ranking points to
  // score difference, then points scored, then name: two teams on 6 points with differences of +10
  // and +4 are ranked by the difference.
  const games = gamesOf(group);
  const difference = (row: StandingsRowRecord) => row.pointsScored - row.pointsReceived;
  return group.teamIds
    .map((id) => standingsRow(findTeam(id), games))
    .sort(
      (a, b) =>
        b.rankingPoints - a.rankingPoints ||
        difference(b) - difference(a) ||
        b.pointsScored - a.pointsScored ||
        a.team.name.localeCompare(b.team.name),
    );
}

/** Returns the ties of a cup group as an object, of which the client reads only the values. */
export function ties(group: Group): Record<string, PlayoffTieRecord> {
  // Sorting the two ids gives both legs the same key: 12 against 9 and 9 against 12 both land
  // under '9_12'. The ids must be numeric for this order to hold.
  const byPair = Map.groupBy(gamesOf(group), ({ localTeamId, visitorTeamId }) =>
    [localTeamId, visitorTeamId].sort((a, b) => Number(a) - Number(b)).join('_'),
  );
  return Object.fromEntries(
    [...byPair].map(([pair, games]) => {
      // Counts wins over all legs, whichever side was at home. Games still to be played stay in
      // the tie's list but add no win.
      const side = (teamId: string) => ({
        teamId,
        team: teamWithClub(findTeam(teamId)),
        gamesWon: games.filter((game) => isOver(game) && outcome(game, teamId).result === 'won').length,
      });
      // team1 is therefore the team with the lower id, not the home team of the first leg.
      const [one, other] = pair.split('_');
      return [pair, { team1: side(one), team2: side(other), games: games.map((game) => gameRecord(game)) }];
    }),
  );
}

/** A game belongs to a club through its teams, and to a federation or organizer through the organizers it owns. */
export function concernsClub(game: Game, clubId: string): boolean {
  const type = db.clubs.find(({ id }) => id === clubId)?.record.type;
  // Kept as a function so that the chain from group to organization is followed only for the club
  // types that need it.
  const organizes = () =>
    findOrganization(competitionOf(findGroup(game.groupId)).organizationId).ownerClubId === clubId;
  // A federation is judged by ownership alone, while an organizer that doesn't own the
  // organization can still match through its teams below.
  if (type === 'FED') return organizes();
  if (type === 'ORG' && organizes()) return true;
  return [game.localTeamId, game.visitorTeamId].some((id) => findTeam(id).clubId === clubId);
}

/** Returns the week of a date, Monday to Sunday, in the platform's time zone. */
export function weekOf(date: Date): { from: Date; to: Date } {
  // getDay starts at Sunday = 0, so (day + 6) % 7 is the number of days since Monday: 0 for
  // Monday, 6 for Sunday. A day below 1 rolls back into the previous month.
  const from = new Date(date.getFullYear(), date.getMonth(), date.getDate() - ((date.getDay() + 6) % 7));
  // Millisecond -1 of the next Monday is Sunday 23:59:59.999. Counting in calendar days keeps this
  // right in weeks when the clock changes.
  return { from, to: new Date(from.getFullYear(), from.getMonth(), from.getDate() + 7, 0, 0, 0, -1) };
}
