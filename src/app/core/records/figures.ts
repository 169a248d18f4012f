/*
 * Types for summed-up figures of clubs, competitions and organisers, with `Counts` serving both
 * totals and changes, and `Week` repeated for three weeks.
 */
import type { Instant } from './base';
import type { GameRecord, OrganizationRecord } from './games';

/** The number of teams, players, coaches and tutors. In `stats` they are signed changes. */
export type Counts = { teams: number; players: number; coaches: number; tutors: number };
/**
 * `stats` may be absent, which differs from a change of 0. A `players` value of -3 there means
 * three fewer.
 */
export type ClubSeasonStats = { actualSeason: Counts; stats?: Counts };
export type ClubUserStats = { totalUsers: number; checked: number; verified: number; pending: number };
export type CompetitionDashboardStats = {
  total: number;
  victory: number;
  defeat: number;
  tie: number;
  previousWeek: Week;
  actualWeek: Week;
  nextWeek: Week;
};
export type Week = {
  local: number;
  visitor: number;
  localWon: number;
  localLost: number;
  visitorWon: number;
  visitorLost: number;
};
export type OrganizerStatsRecord = {
  organizers: OrganizationRecord[];
  games: GameRecord[];
  from: Instant;
  to: Instant;
};
