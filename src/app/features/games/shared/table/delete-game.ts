import type { Injector } from '@angular/core';
import { ApiGameService } from '@communications/api-game.service';
import type { GameRecord } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';

export async function confirmAndDeleteGame(injector: Injector, game: GameRecord): Promise<void> {
  const names = [game.localTeam, game.visitorTeam].map((team) => injector.get(TeamService).getTeamGameName(team, true));
  if (!(await openConfirmDialog(injector, { type: 'delete-game', subject: names.join(' - ') }))) return;
  await attempt(injector, injector.get(ApiGameService).deleteGame(game.id));
}
