/*
 * Declares the routes of the teams area: a selection page, and a team's page whose tabs are all
 * placeholders for now. An empty path leads to `select`, and a team without a tab leads to its
 * `roster`. `select` stands before `:teamId`, since the first match wins and it would otherwise be
 * taken for an id.
 */
import { inject, NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { StateCleanupGuard } from '@layout/guards/state-cleanup.guard';
import { TeamIdComponent } from './team-id.component';
import { TeamSelectComponent } from './team-select.component';
import { TeamTabComponent } from './team-tab.component';

/**
 * The path doubles as the meta name unless one is given: `games` reports 'games', but `calendar`
 * reports 'home'.
 */
const tab = (path: string, meta = path) => ({ path, component: TeamTabComponent, data: { meta } });

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: () => 'select' },
  {
    path: 'select',
    component: TeamSelectComponent,
    resolve: {
      // A failed request becomes undefined, because a rejected resolver would cancel the
      // navigation.
      season: () =>
        inject(ApiSeasonsService)
          .getCurrentSeason()
          .catch(() => undefined),
    },
  },
  {
    path: ':teamId',
    component: TeamIdComponent,
    canActivate: [SequentialGuard],
    canDeactivate: [StateCleanupGuard],
    data: { guards: [RouteParamsGuard, NavSchemeGuard] },
    children: [
      { path: '', pathMatch: 'full', redirectTo: () => 'roster' },
      tab('roster', 'home'),
      tab('games'),
      tab('standings'),
      tab('publications'),
      tab('photos'),
      tab('album'),
      tab('videos'),
      tab('calendar', 'home'),
      tab('edit/basics', 'home'),
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TeamModule {}
