import { inject, RESPONSE_INIT } from '@angular/core';
import { createUrlTreeFromSnapshot, RedirectCommand } from '@angular/router';
import type { CanActivateFn } from '@angular/router';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { GameRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { GameService } from '@core/services/game.service';
import { injectStandingsRule } from '../shared/standings-rule';
import { pickTab, statisticsOf } from './game-tabs';
import type { GameTab } from './game-tabs';

/** Picks the tab of the held game before anything is drawn, so that no tab flashes or forwards in a circle. */
export const gameTabGuard: CanActivateFn = async (route) => {
  const game = inject(GameService).getGame();
  if (!game) return false;
  const appService = inject(AppService);
  // Unless it redirects anyway, the server draws the tab under the game's own address, to read everything only once.
  const response = inject(RESPONSE_INIT, { optional: true });
  const skipLocationChange = !!response && !response.status;
  const hiddenIds = appService.getNavScheme();
  const wanted = (route.routeConfig?.path || null) as GameTab | null;

  const showsStandings = await injectShowsStandings(game);
  // A tab of hidden standings would only lead to another tab.
  if (!showsStandings && !hiddenIds.includes('standings')) appService.setNavScheme([...hiddenIds, 'standings']);
  const tab = pickTab(wanted, { hasStatistics: !!statisticsOf(game.statistics), showsStandings, hiddenIds });
  const page = createUrlTreeFromSnapshot(route.parent!, [tab], route.queryParams);
  return tab === wanted || new RedirectCommand(page, { skipLocationChange });
};

/** If the competition cannot be fetched, the standings are shown. */
async function injectShowsStandings({ competition, competitionId }: GameRecord): Promise<boolean> {
  const isPublic = injectStandingsRule();
  // A club that shows all standings needs no request.
  if (isPublic({ showClassification: false })) return true;
  // The game comes with its competition, which may be a summary.
  if (competition?.showClassification !== undefined) return isPublic(competition);
  return firstValueFrom(
    inject(ApiCompetitionsService)
      .getCompetition(competitionId)
      .pipe(
        map(isPublic),
        catchError(() => of(true)),
      ),
  );
}
