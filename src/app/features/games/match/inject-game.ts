/*
 * Exposes the game held by `GameService` as a signal. It calls `inject`, so use it in an injection
 * context such as a field initializer.
 */
import { inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { heldRecord } from '@core/held-record';
import type { GameRecord } from '@core/records';
import { GameService } from '@core/services/game.service';

/** Returns the game that the page shows. */
export function injectGame(): Signal<GameRecord> {
  const gameService = inject(GameService);
  return heldRecord(() => gameService.getGame());
}
