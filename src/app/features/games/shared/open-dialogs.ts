import type { Injector } from '@angular/core';
import type { CompetitionGroupRecord, CompetitionRecord, GameRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { showSuccess } from '@shared/feedback/attempt';
import type { GameWindow } from './game-window';

/** Give `game` to edit it. For a new game give nothing, a competition, or a competition and one of its groups. */
export type MatchEditorData =
  | { game: Pick<GameRecord, 'id'>; competition?: undefined; group?: undefined }
  | {
      game?: undefined;
      competition: Pick<CompetitionRecord, 'id' | 'organizationId'>;
      group?: Pick<CompetitionGroupRecord, 'id' | 'phaseId'>;
    };

/** Resolves with the saved game. */
export const openMatchEditor = dialogOpener<MatchEditorData | undefined, GameRecord>(
  async () => (await import('../editor/add-competition-game-dialog.component')).AddCompetitionGameDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);

/** Adds or changes a game and leads to it, because it may belong to another team or time than those on screen. */
export async function saveMatch(injector: Injector, data?: MatchEditorData): Promise<boolean> {
  const game = await openMatchEditor(injector, data);
  const text = 'module.shared.dialog.info.sucess-saved-information';
  const linkText = 'module.competition.show_game';
  if (game) showSuccess(injector, { text, link: `/games/${game.id}/competition`, linkText });
  return !!game;
}

export const openGameDatesDialog = dialogOpener<GameWindow, GameWindow>(
  async () => (await import('../browser/games-filter-dates-dialog.component')).GamesFilterDatesDialogComponent,
  { size: 'modal-sm' },
);
