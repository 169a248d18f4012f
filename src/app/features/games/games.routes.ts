/*
 * Routes for the list of games and for a single game with its tabs. Components are imported only
 * when their route is opened. Tabs are built by `tab`, so they share one guard and one rule for
 * running it again.
 */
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

/**
 * Photos, album and videos share one component, which is told them apart by `type` in the route
 * data.
 */
const mediaTab = (type: GameTab) =>
  tab(type, () => import('@features/publications/shared/media/category-media.component'), { type, filter: 'game' });

export default [
  {
    path: '',
    pathMatch: 'full',
    // The imported module has the component as its default export, which the router unwraps
    // itself.
    loadComponent: () => import('./list/games-games.component'),
  },
  {
    path: ':gameId',
    // Stays in place while its tabs change. The router runs the guards of a parent before those of
    // its children, so `gameTabGuard` comes after `SequentialGuard`.
    loadComponent: () => import('./match/game.component'),
    canActivate: [SequentialGuard],
    runGuardsAndResolvers: unlessHeld('gameId', () => inject(GameService).getGame()?.id),
    data: { guards: [RouteParamsGuard, NavSchemeGuard] },
    children: [
      // A redirect would be decided before the game is loaded.
      { path: '', pathMatch: 'full', canActivate: [gameTabGuard], children: [] },
      tab('stadistics', () => import('./match/game-stadistics.component')),
      tab('competition', () => import('./match/game-competition.component')),
      tab('map', () => import('./match/game-field-map.component')),
      tab('publications', () => import('./match/game-publications.component')),
      mediaTab('photos'),
      mediaTab('album'),
      mediaTab('videos'),
    ],
  },
] satisfies Routes;
