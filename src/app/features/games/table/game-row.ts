/*
 * Turns games into flat rows and describes the columns that show them. The column keys are matched
 * by name to the properties of a row, so a property renamed in `gameRow` has to be renamed in
 * `gameTableSettings` too. The row also carries the game itself, from which the state cell reads
 * the untranslated status and the table component gets the game to edit or delete.
 */
import { playedOn } from '@core/days/dates';
import type { TeamRecord } from '@core/records';
import { dateAndTime } from '@core/services/date.service';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import type { ListedGame } from '../browser/listed-games';
import { gameStatusKey, resultOf, sidesOf } from '../shared/game-status';
import { gameActionsColumn } from '../shared/table/game-actions-cell.component';
import { GameStateCellComponent } from './game-state-cell.component';

/**
 * Derived from the function, so a property added there is part of the type at once.
 */
export type GameRow = ReturnType<typeof gameRow>;

export function gameRow(
  game: ListedGame,
  nameOf: (team: TeamRecord) => string | undefined,
  translate: (key: string) => string,
) {
  // A round of 0 becomes "0", while a missing one stays undefined. A game without a status gets an
  // empty text, and no key is translated for it.
  return {
    id: game.id,
    game,
    date: playedOn(game.date).start,
    ...sidesOf(game, nameOf, translate),
    localTeamImage: { shieldUrl: game.localTeam.shieldUrl },
    result: resultOf(game),
    visitorTeamImage: { shieldUrl: game.visitorTeam.shieldUrl },
    round: game.round?.toString(),
    status: game.status ? translate(gameStatusKey(game.status)) : '',
    sectionName: game.sectionName,
  };
}

export function gameTableSettings(showsSection: boolean): TableConfigPrototype<GameRow> {
  // Columns spread this first and then override single settings: `date` keeps the filter and
  // sorting but replaces the type. `result` does not use it and so sets neither.
  const text = (title: string) => ({ title, type: 'text', filter: true, sort: true }) as const;
  // With `showsSection` false, the last spread adds nothing, so the section column is absent and
  // not merely empty.
  return {
    title: 'games',
    noDataMessage: 'no_game_competition',
    showTotalResults: false,
    rowClickEvent: true,
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    columns: {
      actions: gameActionsColumn(),
      date: {
        ...text('date'),
        type: 'date',
        role: 'line',
        dateFormat: dateAndTime,
        ignoreMidDay: true,
        filterType: { type: 'date' },
      },
      localTeam: { ...text('local'), role: 'name', class: 'short-name' },
      localTeamImage: { type: 'image', imageType: 'team', class: 'decoration' },
      result: { title: 'result', type: 'text', role: 'key', class: 'center column-xs' },
      visitorTeamImage: { type: 'image', imageType: 'team', class: 'decoration' },
      visitorTeam: { ...text('visitor'), role: 'name', class: 'long-text short-name versus' },
      round: text('game_day'),
      status: { ...text('state'), type: 'custom', role: 'line', renderComponent: GameStateCellComponent },
      ...(showsSection && { sectionName: text('section') }),
    },
  };
}
