import type { Id, Instant } from './base';
import type { ClubRecord } from './clubs';
import type { SeasonRecord } from './platform';
import type { TeamRecord } from './teams';

/** `playedOn` reads its date, which is a midnight while its time is open. */
export type GameRecord = {
  id: Id;
  date: Instant;
  status: GameStatus;
  localTeamId: Id;
  visitorTeamId: Id;
  localTeam: TeamRecord;
  visitorTeam: TeamRecord;
  localScore: number | null;
  visitorScore: number | null;
  localNotShowed: boolean;
  visitorNotShowed: boolean;
  round: number | null;
  stadiumId: Id | null;
  stadium?: StadiumRecord;
  statistics: string | null;
  organizationId: Id;
  organization?: OrganizationRecord;
  competitionId: Id;
  competition?: CompetitionRecord;
  groupId: Id;
  group?: CompetitionGroupRecord;
  /** Only some responses have it. */
  phaseId?: Id;
};
export type GameStatus = 'pending' | 'playing' | 'finished' | 'deferred' | 'teamNotShowed';
/** What the match editor sends. The organizer and the group are sent only for a new game. */
export type GameBody = Pick<GameRecord, 'status' | 'date' | 'statistics'> & {
  organizationId?: Id;
  groupId?: Id;
  localTeamId?: Id;
  visitorTeamId?: Id;
  localScore?: number;
  visitorScore?: number;
  localNotShowed?: boolean;
  visitorNotShowed?: boolean;
  round?: number;
  stadiumId?: number;
};
export type StadiumRecord = { id: Id; name: string; address: string; latitude: number; longitude: number; clubId?: Id };
/** An organiser of competitions. The seasons that it lists are the hidden ones. */
export type OrganizationRecord = {
  id: Id;
  name: string;
  url?: string;
  type: 'community' | 'private' | 'zaldek';
  ownerClubId: Id;
  ownerClub?: ClubRecord;
  countryId: Id;
  regionId: Id;
  townId: Id;
  sportId: Id;
  sport?: { name: string };
  showClassification: boolean;
  organizationSeasonClassification?: { seasonId: Id }[];
};
export type CompetitionRecord = {
  id: Id;
  organizationId: Id;
  organization?: OrganizationRecord;
  name: string;
  seasonId: Id;
  season?: SeasonRecord;
  /** Old records may lack it. */
  gender?: 'male' | 'female' | 'mixed';
  minAge?: number;
  maxAge?: number;
  ruleId: Id;
  rule?: ScoringRuleRecord;
  showClassification: boolean;
  type?: string;
  scraperName?: string;
  competitionZaldekClubTeam?: { team_id: Id }[];
};
export type CompetitionPhaseRecord = {
  id: Id;
  competitionId: Id;
  title: string;
  /** Old records may lack it. */
  type?: 'league' | 'playoff';
  order: number;
  scraperName?: string;
};
/** A group of a competition phase. `game` is the number of games. */
export type CompetitionGroupRecord = {
  id: Id;
  phaseId: Id;
  phase?: CompetitionPhaseRecord;
  title: string;
  order: number;
  sportId: Id;
  game: number;
  scraperName?: string;
};
export type AssociatedTeamRecord = {
  teamId: Id;
  team?: TeamRecord;
  club?: { id: Id; name: string };
  clubId: Id;
  shieldUrl: string;
};
export type ScoringRuleRecord = {
  id: Id;
  organizationId: Id;
  name: string;
  winPoints: number;
  drawPoints: number;
  losePoints: number;
  notShowedPoints: number;
  showedScore: number;
  notShowedScore: number;
  deleteable: boolean;
};
/** A row of a league's standings, which the API returns as `{ standings }`. */
export type StandingsRowRecord = {
  teamId: Id;
  team: TeamRecord;
  gamesPlayed: number;
  gamesWon: number;
  gamesDrawn: number;
  gamesLost: number;
  pointsScored: number;
  pointsReceived: number;
  rankingPoints: number;
};
/** A tie of a playoff. The API returns a playoff as a record of ties. */
export type PlayoffTieRecord = {
  team1: { teamId: Id; team: TeamRecord; gamesWon: number };
  team2: { teamId: Id; team: TeamRecord; gamesWon: number };
  games: GameRecord[];
};
/** A team's summary. `rankingOrder` counts from 0. */
export type TeamInfoRecord = {
  numGames: number;
  results: { wins: number; ties: number; loses: number };
  competition?: { name: string };
  group?: { title: string };
  standing?: { rankingOrder: number };
  lastGames: GameRecord[];
  nextGames: GameRecord[];
};
