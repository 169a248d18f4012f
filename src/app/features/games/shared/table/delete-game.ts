/*
 * Asks for confirmation and deletes the game only after a yes. The question is built from a game
 * that is read by its id, not just from the row, which may be out of date.
 */
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiGameService } from '@communications/api-game.service';
import type { GameRecord } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { attempt } from '@shared/feedback/attempt';
import { resultInWords } from '../game-status';

/** Names the result that goes with the game, also if somebody enters it while the question stands. */
export async function confirmAndDeleteGame(injector: Injector, game: GameRecord): Promise<void> {
  const api = injector.get(ApiGameService);
  const names = [game.localTeam, game.visitorTeam].map((team) => injector.get(TeamService).getTeamGameName(team, true));
  // If the read fails, the game from the list takes its place, so the question can still be asked.
  const read = () => firstValueFrom(api.getGameObservable(game.id)).catch(() => game);
  const questionOf = (present: GameRecord) => {
    // A game with an absent team counts as played too. Its warning holds only the name of the
    // status, since it has no score and no absent side is passed.
    const isPlayed = !['pending', 'deferred'].includes(present.status);
    const warning = isPlayed ? resultInWords(present, injector.get(TranslateService)) : undefined;
    return { type: 'delete-game', subject: names.join(' - '), warning } as const;
  };
  if (await confirmUntilKnown(injector, read, questionOf)) await attempt(injector, api.deleteGame(game.id));
}
