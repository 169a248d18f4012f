/*
 * Maps the competition URLs of the admin area to screens that are loaded on demand. A role check
 * at the root covers every route, and the outside data and the merging of teams ask for a role
 * check of their own. The router takes the first route that fits, so the fixed words stand before
 * the id paths. The canMatch guards make a URL that does not fit fall through to the next route.
 */
import type { CanMatchFn, Routes } from '@angular/router';
import { competitionRoles } from '@core/rights';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';

/** Keeps words, such as a bare "scraper", from being read as the id of an organizer. */
const areIds: CanMatchFn = (_route, segments) => segments.every(({ path }) => /^\d+$/.test(path));

/**
 * The first two have screens of their own, and the other four share the one under ":type".
 */
const outsidePages = ['optimal', 'federatio', 'competitions', 'phases', 'groups', 'teams'];
/**
 * The segments start with "scraper" itself, so the second one is the page. For a bare "scraper" it
 * is undefined, which is not in the list, and the route does not match.
 */
const isOutsidePage: CanMatchFn = (_route, [, page]) => outsidePages.includes(page?.path);

/** The admin area's organizers with their competitions, phases, groups and teams, and the outside data. */
export default [
  {
    path: '',
    canActivate: [RoleGuard],
    data: rolesAllowed(...competitionRoles),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
      { path: 'dashboard', loadComponent: () => import('./dashboard/competition-dashboard.component') },
      { path: 'config', loadComponent: () => import('./settings/competition-config.component') },
      { path: 'all', loadComponent: () => import('./dashboard/competition-all.component') },
      {
        path: 'games',
        data: { table: true, admin: true },
        loadComponent: () => import('./games/admin-games.component'),
      },
      {
        // Outside names and links hold for every club of the platform.
        path: 'scraper',
        canMatch: [isOutsidePage],
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM'),
        children: [
          { path: 'optimal', loadComponent: () => import('./outside/competition-scraper-ow.component') },
          { path: 'federatio', loadComponent: () => import('./outside/competition-scraper-federatio.component') },
          { path: ':type', loadComponent: () => import('./outside/competition-scraper.component') },
        ],
      },
      {
        path: 'mergeTeams',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM'),
        loadComponent: () => import('./outside/competition-team-merge-ow.component'),
      },
      {
        path: ':organizationId',
        canMatch: [areIds],
        canActivate: [RouteParamsGuard],
        // Reached only when the URL ends after the organizer's id. With "7/12" a segment is left
        // over that this route has no child for, so the router goes on to the next one.
        loadComponent: () => import('./organizer/competition-competition.component'),
      },
      {
        path: ':organizationId/:competitionId',
        canMatch: [areIds],
        canActivate: [RouteParamsGuard],
        children: [
          {
            path: '',
            canActivate: [RouteParamsGuard],
            loadComponent: () => import('./competition/competition-category.component'),
          },
          {
            path: ':groupId',
            canActivate: [RouteParamsGuard],
            data: { keepScreen: true },
            loadComponent: () => import('./group/competition-group.component'),
          },
        ],
      },
    ],
  },
] satisfies Routes;
