import { playedOn } from '@core/days/dates';
import type { Day, GameRecord, Id } from '@core/records';

export interface GameDay<Game> {
  day: Day;
  games: Game[];
}

/** Groups games by the calendar day on which they are played, earliest first. */
export function groupByDay<Game extends GameRecord>(games: readonly Game[]): GameDay<Game>[] {
  const days = new Map<Day, Game[]>();
  for (const game of [...games].sort((a, b) => Date.parse(a.date) - Date.parse(b.date))) {
    const { day } = playedOn(game.date);
    days.set(day, [...(days.get(day) ?? []), game]);
  }
  return [...days].map(([day, list]) => ({ day, games: list })).sort((a, b) => a.day.localeCompare(b.day));
}

/** Returns all games of these teams, each once. */
export function gamesOfTeams<Game extends GameRecord>(games: readonly Game[], teams: readonly Id[]): Game[] {
  return games.filter((game) => teams.includes(game.localTeamId) || teams.includes(game.visitorTeamId));
}
