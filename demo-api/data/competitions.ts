/*
 * Expands the demo plans into linked competitions, phases, groups and games, dated relative to a
 * given day. The helpers inside createCompetitions append to shared arrays and take each id from
 * the array's length, so the order of calls fixes the ids. A competition has to exist before its
 * phases, and a phase before its groups, since each record refers to its parent. Leagues come
 * first, then cups, then a tournament without games, and rival teams join the caller's list on the
 * way.
 */
import type { CompetitionPhaseRecord, ScoringRuleRecord } from '../../src/app/core/records/games.ts';
import { seasonIds } from './clubs.ts';
import { cups, organizations, plans, points } from './competition-plans.ts';
import type { Plan } from './competition-plans.ts';
import { gameSchedule } from './games.ts';
import type { Stadium } from './stadiums.ts';
import { addRivalTeam } from './teams.ts';
import type { OtherClub, Team } from './teams.ts';

export type ScoringRule = Omit<ScoringRuleRecord, 'deleteable'>;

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
  /** No logo is drawn for it; it has one only after an upload. */
  lacksLogo?: true;
}

export interface Competition {
  id: string;
  organizationId: string;
  name: string;
  seasonId: string;
  /** Old records may lack it. */
  gender?: 'male' | 'female' | 'mixed';
  minAge?: number;
  maxAge?: number;
  ruleId: string;
  showClassification: boolean;
  scraperName?: string;
  /**
   * Union of the teams of its groups, kept up to date by addGroup.
   */
  teamIds: string[];
}

export type Phase = CompetitionPhaseRecord;

export interface Group {
  id: string;
  phaseId: string;
  title: string;
  order: number;
  sportId: string;
  scraperName?: string;
  teamIds: string[];
}

/** Returns a double round robin as pairs of team indexes. */
function rounds(count: number): [number, number][][] {
  // The last team stays fixed while the others rotate by one place a round, so all meet once in
  // count - 1 rounds. With 4 teams, round 0 has the circle [0, 1, 2] and pairs 0 with 3 and 1 with
  // 2. The count must be even.
  const half = Array.from({ length: count - 1 }, (_, round) => {
    const circle = Array.from({ length: count - 1 }, (_, place) => (place + round) % (count - 1));
    return Array.from({ length: count / 2 }, (_, pair): [number, number] => {
      const [one, other] = [circle[pair], pair === 0 ? count - 1 : circle[count - 1 - pair]];
      // Pair 0 holds the fixed team, so its sides alternate by round; the other pairs alternate by
      // position. With 4 teams, round 0 gives [3, 0] and [1, 2], and round 1 gives [1, 3] and [2,
      // 0].
      return (pair || round) % 2 ? [one, other] : [other, one];
    });
  });
  return [...half, ...half.map((round) => round.map(([local, visitor]): [number, number] => [visitor, local]))];
}

/** Creates the competitions with their games, and adds the rivals' teams to `teams`. */
export function createCompetitions(
  today: Date,
  { teams, otherClubs, stadiums }: { teams: Team[]; otherClubs: OtherClub[]; stadiums: Stadium[] },
) {
  const { games, midnight, at, addGame, addIncidents } = gameSchedule(today, teams, stadiums);

  const rules: ScoringRule[] = organizations.flatMap(({ id, sportId }, index) => {
    // This organizer has just been created.
    if (id === '49') return [];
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
    // General has to stay first, because addCompetition takes the first rule it finds for an
    // organization.
    return [
      { ...rule, id: String(61 + index), name: 'General' },
      // No competition uses this rule, so it can be changed and deleted.
      ...(id === '43' ? [{ ...rule, id: '79', name: 'Minibasket', losePoints: 2 }] : []),
    ];
  });

  const competitions: Competition[] = [];
  const phases: Phase[] = [];
  const groups: Group[] = [];

  const addCompetition = (
    plan: Pick<Plan, 'organizationId' | 'name' | 'gender' | 'ages' | 'season' | 'hidden'>,
  ): Competition => {
    const [minAge, maxAge] = plan.ages ?? [];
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
    const order = phases.filter(({ competitionId }) => competitionId === competition.id).length + 1;
    phases.push({ id: String(301 + phases.length), competitionId: competition.id, title, type, order });
    return phases.at(-1)!;
  };
  const addGroup = (phase: Phase, title: string, sportId: string, teamIds: string[]): Group => {
    const order = groups.filter(({ phaseId }) => phaseId === phase.id).length + 1;
    groups.push({ id: String(501 + groups.length), phaseId: phase.id, title, order, sportId, teamIds });
    const competition = competitions.find(({ id }) => id === phase.competitionId)!;
    // A team may be in several groups, as the finalists of the spring tournament are, so the set
    // keeps each id once.
    competition.teamIds = [...new Set([...competition.teamIds, ...teamIds])];
    return groups.at(-1)!;
  };

  /** Every league has played this many rounds before the current week. */
  const played = 7;
  // Entries are [day, hour, minute], with days counted from Monday as in midweek: 4 is Friday, 5
  // Saturday and 6 Sunday.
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
    const catalan = plan.team?.startsWith('2');
    const competition = addCompetition(plan);
    const phase = addPhase(competition, catalan ? 'Lliga regular' : 'Liga regular', 'league');
    const young = !!plan.ages && plan.ages[0] < 12;
    const clubs = otherClubs.filter((club) => club.sportId === sportId);
    plan.groups.forEach((title, groupIndex) => {
      const own = groupIndex === 0 && plan.team ? [plan.team, ...(plan.also ?? [])] : [];
      // The starting club shifts by 3 per plan and by 5 per group, so leagues of one sport get
      // different mixes, and the modulo wraps at the end of the list. A sport with fewer clubs
      // than free places would repeat a club.
      const rivals = Array.from(
        { length: size - own.length },
        (_, place) => clubs[(index * 3 + groupIndex * 5 + place) % clubs.length],
      );
      const members = [...own, ...rivals.map((club) => addRivalTeam(teams, club, season).id)];
      const group = addGroup(phase, title, sportId, members);
      // With 7 rounds played, rounds 0 to 6 fall in weeks -7 to -1, round 7 in the current week 0
      // and round 8 in week 2. Last season starts in week -52.
      rounds(size).forEach((pairs, round) => {
        // Nobody plays next week, and last season is over.
        const week = season === seasonIds.last ? round - 52 : round - played + (round > played ? 1 : 0);
        pairs.forEach((places, pair) => {
          // Not every team plays at home on the same weekend.
          const [local, visitor] = index % 2 ? places : places.toReversed();
          // Steps of 3 through the 8 slots give the games of a round different times: plan 0 uses
          // slots 0, 3, 6 and 1 in round 0. Midweek games start at 19:30 or 20:30.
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
    // The four ties below need 8 members. The cup's own team goes first, which puts it in the live
    // tie.
    const members = [
      ...(cup.team ? [cup.team] : []),
      ...clubs.map((club) => addRivalTeam(teams, club, seasonIds.running).id),
    ].slice(0, 8);
    const group = addGroup(phase, cup.groups[0], cup.sportId, members);
    // Members pair up in order, 0 with 1 up to 6 with 7. The second of a pair is at home in the
    // first game and the first in the return game.
    for (let tie = 0; tie < 4; tie++) {
      const [one, other] = [members[tie * 2], members[tie * 2 + 1]];
      addGame(group, other, one, at(-5, 20, 30), false, { round: 1 });
      // The first tie is always live, also in the first minute of a day.
      const live = new Date(
        Math.min(today.getTime(), Math.max(midnight.getTime() + 60_000, today.getTime() - 40 * 60_000)),
      );
      // The live game began 40 minutes ago, but no earlier than a minute past midnight and never
      // in the future: at 15:00 it began at 14:20, at 00:10 it began at 00:01.
      addGame(group, one, other, tie === 0 ? live : at(16, 20, 30), false, { round: 2, statistics: null });
    }
  }

  // Runs once the league and cup games exist, and before the groups of the tournament without
  // games join the list.
  addIncidents(groups);

  // This tournament is still being set up: it has no games, and its groups have all sizes.
  const spring = addCompetition({ organizationId: '43', name: 'Torneo de Primavera', gender: undefined });
  const basketball = otherClubs.filter(({ sportId }) => sportId === '18');
  // The 23 teams fill a group of 22 and leave one for the reserve group. When the clubs run out,
  // the list starts over and the repeated clubs' teams are marked B.
  const guests = Array.from({ length: 23 }, (_, place) => {
    const team = addRivalTeam(teams, basketball[place % basketball.length], seasonIds.running);
    if (place >= basketball.length) team.name += ' B';
    return team.id;
  });
  const groupStage = addPhase(spring, 'Fase de grupos', 'league');
  addGroup(groupStage, 'Grupo Abierto', '18', guests.slice(0, 22));
  addGroup(groupStage, 'Grupo Reserva', '18', guests.slice(22));
  addGroup(groupStage, 'Grupo Nuevo', '18', []);
  addGroup(addPhase(spring, 'Finales', 'playoff'), 'Final', '18', guests.slice(0, 2));
  addPhase(spring, 'Consolación', undefined);

  // The place pair is split into region and town and left out of the result. Each organization
  // gets its own hiddenSeasons array, so changing one leaves the others alone.
  return {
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
