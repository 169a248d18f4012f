import type { GameRecord, Id, SportSectionRecord } from '@core/records';
import { playedOn } from '@core/days/dates';
import { windowAround, windowBetween } from '../shared/game-window';
import type { GameWindow, WindowKind } from '../shared/game-window';

/** A game in the browser's lists, with the name of the club's section that plays it. */
export type ListedGame = GameRecord & { sectionName?: string };

/** The value of a filter's "show all". */
export const all: Id = '-1';

/** Keeps the games in which a team of one of these sections plays, and names the first such section. */
export function gamesOfSections(
  games: readonly GameRecord[],
  sections: readonly Pick<SportSectionRecord, 'id' | 'name'>[],
): ListedGame[] {
  return games.flatMap((game) => {
    const ids = [game.localTeam, game.visitorTeam].map((team) => team?.teamClub?.sectionId);
    const section = sections.find(({ id }) => ids.includes(id));
    return section ? { ...game, sectionName: section.name } : [];
  });
}

/**
 * Returns the window that a first load moves to: the one that holds its first game. `isCovered` is false if the
 * platform answered with other days than those asked for, and these are only a part of that window.
 */
export function firstWindow(
  asked: GameWindow,
  response: { from?: string; to?: string; games: readonly Pick<GameRecord, 'date'>[] },
  kind: WindowKind,
  firstWeekday: number,
): { window: GameWindow; isCovered: boolean } {
  const window = windowAround(playedOn(response.games[0].date).day, kind, firstWeekday);
  const given = windowBetween(response.from, response.to) ?? asked;
  const isAsAsked = given.first === asked.first && given.last === asked.last;
  return { window, isCovered: isAsAsked || (given.first <= window.first && window.last <= given.last) };
}
