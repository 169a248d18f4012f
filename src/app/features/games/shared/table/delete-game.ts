import type { Injector } from '@angular/core';
import { ApiGameService } from '@communications/api-game.service';
import type { GameRecord } from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { GameService } from '@core/services/game.service';
import { TeamService } from '@core/services/team.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';

/** Asks, deletes the game and refreshes any standings on screen. Returns whether the game is gone. */
export async function confirmAndDeleteGame(injector: Injector, game: GameRecord): Promise<boolean> {
  const names = [game.localTeam, game.visitorTeam].map((team) => injector.get(TeamService).getTeamGameName(team, true));
  if (!(await openConfirmDialog(injector, { type: 'delete-game', subject: names.join(' - ') }))) return false;
  if (!(await attempt(injector, injector.get(ApiGameService).deleteGame(game.id)))) return false;
  // The guard does not fetch a game that is held, so its page would still open.
  const gameService = injector.get(GameService);
  if (gameService.getGameId() === game.id) gameService.setGame(null);
  injector.get(CompetitionService).broadcast('refresh');
  return true;
}
