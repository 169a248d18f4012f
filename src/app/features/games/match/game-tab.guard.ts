import { inject } from '@angular/core';
import { createUrlTreeFromSnapshot } from '@angular/router';
import type { CanActivateFn } from '@angular/router';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { GameService } from '@core/services/game.service';
import { pickTab, statisticsOf } from './game-tabs';
import type { GameTab } from './game-tabs';

/** Picks the tab of the held game before anything is drawn, so that no tab flashes or forwards in a circle. */
export const gameTabGuard: CanActivateFn = async (route) => {
  const game = inject(GameService).getGame();
  if (!game) return false;
  const wanted = (route.routeConfig?.path || null) as GameTab | null;
  const facts = { hasStatistics: !!statisticsOf(game.statistics), hiddenIds: inject(AppService).getNavScheme() };

  // The competition is fetched only when the standings would be the tab.
  let tab = pickTab(wanted, { ...facts, showsStandings: true });
  if (tab === 'competition' && !(await showsStandings(game.competitionId))) {
    tab = pickTab(wanted, { ...facts, showsStandings: false });
  }
  return tab === wanted || createUrlTreeFromSnapshot(route.parent!, [tab], route.queryParams);
};

/** If the competition cannot be fetched, the standings are shown. */
async function showsStandings(competitionId: Id): Promise<boolean> {
  if (inject(ClubsService).getClubData()?.clubConfig?.fullCompetitionClassification) return true;
  return firstValueFrom(
    inject(ApiCompetitionsService)
      .getCompetition(competitionId)
      .pipe(
        map(({ showClassification }) => !!showClassification),
        catchError(() => of(true)),
      ),
  );
}
