/*
 * Builds a whole world at each of several moments and checks that its dates fit that moment. Each
 * moment gets its own test, which looks at the games of two clubs, then at the games of one
 * season, and finally at the news.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { createWorld } from './world.ts';

/** Covers all times of year, New Year, daylight saving changes, weekends and Mondays, and early and late hours. */
const moments = [
  '2026-01-01T00:00',
  '2026-02-28T23:59',
  '2026-03-29T02:30',
  '2026-05-11T08:00',
  '2026-07-19T12:00',
  '2026-08-31T23:30',
  '2026-09-01T09:00',
  '2026-10-25T02:30',
  '2026-12-31T20:15',
];

for (const moment of moments) {
  test(`the demo is in mid-season at ${moment}`, () => {
    const today = new Date(moment);
    const world = createWorld(today);
    // `getDay()` is 0 on Sunday, so adding 6 modulo 7 gives the days since Monday. Sunday 19 July
    // 2026 goes back 6 days to the 13th, and a Monday stays as it is.
    const monday = new Date(today.getFullYear(), today.getMonth(), today.getDate() - ((today.getDay() + 6) % 7));
    const midnight = new Date(today.getFullYear(), today.getMonth(), today.getDate());
    // Counting calendar days instead of milliseconds keeps the boundary at local midnight when the
    // clocks change. ISO strings in UTC sort by time, so they can be compared as text.
    const weekFrom = (weeks: number) =>
      new Date(monday.getFullYear(), monday.getMonth(), monday.getDate() + weeks * 7).toISOString();
    const teams = new Map(world.teams.map((team) => [team.id, team]));
    // The week includes its first instant but not its last, so no game counts in two weeks. Either
    // side may belong to the club.
    const gamesIn = (clubId: string, week: number) =>
      world.games.filter(
        ({ date, localTeamId, visitorTeamId }) =>
          date >= weekFrom(week) &&
          date < weekFrom(week + 1) &&
          [localTeamId, visitorTeamId].some((id) => teams.get(id)!.clubId === clubId),
      );

    for (const clubId of ['1', '2']) {
      assert.ok(gamesIn(clubId, 0).length >= 6, 'this week is rich');
      assert.equal(gamesIn(clubId, 1).length, 0, 'next week is empty');
    }
    // Last week is included because early on a Monday little of this week has been played.
    const states = new Set([...gamesIn('1', 0), ...gamesIn('1', -1)].map(({ status }) => status));
    for (const status of ['finished', 'deferred', 'teamNotShowed', 'pending'] as const)
      assert.ok(states.has(status), status);

    const seasons = new Map(world.seasons.map((season) => [season.id, season]));
    const season = seasons.get('2')!;
    for (const { date, localTeamId, status } of world.games) {
      if (teams.get(localTeamId)!.seasonId !== season.id) continue;
      assert.ok(date >= season.start && date < season.end, `a game of ${date} lies in its season`);
      // A pending game without a time may be dated today.
      if (status === 'pending') assert.ok(new Date(date) >= midnight, `pending at ${date}`);
      else if (status !== 'deferred') assert.ok(new Date(date) <= today, `${status} at ${date}`);
    }

    const feed = world.publications.filter(({ clubId, active, isPrivate }) => clubId === '1' && active && !isPrivate);
    // Publications that share a master id count once.
    assert.ok(new Set(feed.map(({ publicationMasterId }) => publicationMasterId)).size >= 25);
    const now = today.toISOString();
    assert.ok(
      [...world.publications, ...world.publicationComments].every(({ date }) => date <= now),
      'no news of tomorrow',
    );
  });
}
