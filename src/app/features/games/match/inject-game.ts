import { inject, linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import type { GameRecord } from '@core/records';
import { GameService } from '@core/services/game.service';

/**
 * Returns the game that the route's guard has loaded, and follows its edits. It ignores any other game: the next
 * page's guard replaces the held one while this page is still on screen.
 */
export function injectGame(): Signal<GameRecord> {
  const gameService = inject(GameService);
  const opened = gameService.getGame()!;
  return linkedSignal<GameRecord | null, GameRecord>({
    source: () => gameService.getGame(),
    computation: (held, previous) => (held?.id === opened.id ? held : (previous?.value ?? opened)),
  });
}
