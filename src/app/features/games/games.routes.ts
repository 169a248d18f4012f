import { inject } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { GameService } from '@core/services/game.service';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { unlessHeld } from '@layout/guards/route-parameters';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { gameTabGuard } from './match/game-tab.guard';
import type { GameTab } from './match/game-tabs';

/** The guard runs again after an edit, which may take a tab's content away. */
const tab = (path: GameTab, loadComponent: Route['loadComponent'], data?: Route['data']): Route => ({
  path,
  loadComponent,
  data,
  canActivate: [gameTabGuard],
  runGuardsAndResolvers: 'always',
});

const mediaTab = (type: GameTab) =>
  tab(
    type,
    async () => (await import('@features/publications/shared/media/category-media.component')).CategoryMediaComponent,
    { type, filter: 'game' },
  );

export default [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: async () => (await import('./list/games-games.component')).GamesGamesComponent,
  },
  {
    path: ':gameId',
    loadComponent: async () => (await import('./match/game.component')).GameComponent,
    canActivate: [SequentialGuard],
    runGuardsAndResolvers: unlessHeld('gameId', () => inject(GameService).getGame()?.id),
    data: { guards: [RouteParamsGuard, NavSchemeGuard] },
    children: [
      // A redirect would be decided before the game is loaded.
      { path: '', pathMatch: 'full', canActivate: [gameTabGuard], children: [] },
      tab('stadistics', async () => (await import('./match/game-stadistics.component')).GameStadisticsComponent),
      tab('competition', async () => (await import('./match/game-competition.component')).GameCompetitionComponent),
      tab('map', async () => (await import('./match/game-field-map.component')).GameFieldMapComponent),
      tab('publications', async () => (await import('./match/game-publications.component')).GamePublicationsComponent),
      mediaTab('photos'),
      mediaTab('album'),
      mediaTab('videos'),
    ],
  },
] satisfies Routes;
