import { playedOn } from '@core/dates';
import type { Day, GameRecord, Id } from '@core/records';

export interface GameDay {
  day: Day;
  games: GameRecord[];
}

/** Earliest first, under the calendar days on which they are played. */
export function groupByDay(games: readonly GameRecord[]): GameDay[] {
  const days = new Map<Day, GameRecord[]>();
  for (const game of [...games].sort((a, b) => Date.parse(a.date) - Date.parse(b.date))) {
    const { day } = playedOn(game.date);
    days.set(day, [...(days.get(day) ?? []), game]);
  }
  return [...days].map(([day, list]) => ({ day, games: list })).sort((a, b) => a.day.localeCompare(b.day));
}

/** For each team its first game of the list. Two teams that meet each other bring the same game twice. */
export function gamesOfTeams(games: readonly GameRecord[], teams: readonly Id[]): GameRecord[] {
  return teams.flatMap(
    (team) => games.find(({ localTeamId, visitorTeamId }) => localTeamId === team || visitorTeamId === team) ?? [],
  );
}
