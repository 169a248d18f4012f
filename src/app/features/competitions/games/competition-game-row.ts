/*
 * Prepares game records for the table of a competition list: one function picks the games of a
 * tab, another turns a game into a row, and a factory supplies the columns. The row type is
 * inferred from the row builder and the column settings are typed with it, so fields and columns
 * have to change together.
 */
import { playedOn } from '@core/days/dates';
import { scoresOf, stateOf } from '@core/game-state';
import type { GameRecord, Id, TeamRecord } from '@core/records';
import { dateAndTime } from '@core/services/date.service';
import { sidesOf } from '@features/games/shared/game-status';
import { gameActionsColumn } from '@features/games/shared/table/game-actions-cell.component';
import { clubIdOf } from '@features/games/shared/team-club';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';

/**
 * 'local' and 'visitor' also serve as keys of `clubs` in `gamesOfTab`, so the names must match
 * there.
 */
export type GameTab = 'all' | 'local' | 'visitor';
export type CompetitionGameRow = ReturnType<typeof generateRowGame>;

/** Returns the games that a tab lists. A game with a side of no known club is in none. */
export function gamesOfTab(games: readonly GameRecord[], tab: GameTab, clubId: Id): GameRecord[] {
  // The tab 'all' does not look at `clubId`. For club '1', a home game against club '9' is listed
  // under 'all' and 'local', but not under 'visitor'.
  return games.filter(({ localTeam, visitorTeam }) => {
    const clubs = { local: clubIdOf(localTeam), visitor: clubIdOf(visitorTeam) };
    return clubs.local && clubs.visitor && (tab === 'all' || clubs[tab] === clubId);
  });
}

/**
 * The name and text lookups are passed in, which keeps the function free of services. The row
 * keeps the whole `game`, because the list needs the record again to edit or delete it.
 */
export function generateRowGame(
  game: GameRecord,
  nameOf: (team: TeamRecord) => string | undefined,
  textOf: (key: string) => string,
) {
  const { id, date, localTeam, visitorTeam } = game;
  const state = stateOf(game);
  // Missing parts are filtered out before joining, so the separator appears only between two
  // parts. Scores of 39 and 33 with a state text give "39 - 33 · " and that text; with neither
  // part the text is empty and the row shows "-".
  const result = [scoresOf(game)?.join(' - '), state && textOf(state)].filter(Boolean).join(' · ');
  return {
    id,
    game,
    clubImage: { id: game.organizationId },
    date: playedOn(date).start,
    ...sidesOf(game, nameOf, textOf),
    localTeamImage: { id: clubIdOf(localTeam) },
    // The table has no column for the status.
    result: result || '-',
    visitorTeamImage: { id: clubIdOf(visitorTeam) },
  };
}

export const competitionGamesTable = (showsOrganizer: boolean): TableConfigPrototype<CompetitionGameRow> => ({
  title: 'games',
  noDataMessage: 'no_game_competition',
  showTotalResults: false,
  rowClickEvent: true,
  columns: {
    actions: gameActionsColumn(),
    clubImage: { type: 'image', imageType: 'organization', hidden: !showsOrganizer },
    date: { title: 'date', type: 'date', dateFormat: dateAndTime, ignoreMidDay: true, filterType: { type: 'date' } },
    localTeam: { title: 'local', role: 'name', class: 'short-name' },
    localTeamImage: { type: 'image', imageType: 'club', class: 'decoration' },
    result: { title: 'result', role: 'key', class: 'center column-xs' },
    visitorTeamImage: { type: 'image', imageType: 'club', class: 'decoration' },
    visitorTeam: { title: 'visitor', role: 'name', class: 'long-text short-name versus' },
  },
});
