/*
 * Maps the addresses of the teams area to pages that are mostly loaded on demand. The first branch
 * holds the selection, the second a team's page with its tabs, galleries and attendance sheets.
 * Guards on `:teamId` run before those of its children, so `edit` and the attendance pages add
 * their own conditions to a team that has already been let through.
 */
import { inject } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { TeamService } from '@core/services/team.service';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { unlessHeld } from '@layout/guards/route-parameters';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { StateCleanupGuard } from '@layout/guards/state-cleanup.guard';
import { ofThisTeam } from './page/of-this-team.guard';
import { TeamIdComponent } from './page/team-id.component';
import { RosterReads } from './roster/roster-reads.service';
import { TeamComponent } from './selector/team.component';
import { editPage, gamesPage, standingsPage } from './tabs/team-pages';

/**
 * The type serves as both path and data, so photos, videos and albums share one component and
 * differ only in `data.type`.
 */
const gallery = (type: string): Route => ({
  path: type,
  data: { type, filter: 'team' },
  // The router takes the default export of an imported module, so a page loaded this way must have
  // one.
  loadComponent: () => import('@features/publications/shared/media/category-media.component'),
});

/**
 * Creating and editing share this component and ask the guard with `players: false`, whereas
 * viewing asks with `players: true`.
 */
const attendanceSheet = (path: string): Route => ({
  path,
  canActivate: [ofThisTeam({ players: false })],
  loadComponent: () => import('@features/calendar/shared/attendance/team-attendance-create.component'),
});

/**
 * Order matters, as the router takes the first match: `select` is tried in the first branch, and
 * only what fails there is read as a `teamId`.
 */
export default [
  {
    path: '',
    component: TeamComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: () => 'select' },
      { path: 'select', loadComponent: () => import('./selector/team-select.component') },
    ],
  },
  {
    path: ':teamId',
    component: TeamIdComponent,
    canActivate: [SequentialGuard],
    canDeactivate: [StateCleanupGuard],
    runGuardsAndResolvers: unlessHeld('teamId', () => inject(TeamService).getData()?.id),
    // Posts link to hidden teams, too, because they do not know which teams are hidden.
    data: { guards: [RouteParamsGuard, NavSchemeGuard, RosterReads], absence: 'module.teams.no_public_page' },
    children: [
      { path: '', pathMatch: 'full', redirectTo: () => 'roster' },
      // The platform's rows of users link to a team's home.
      { path: 'home', redirectTo: () => 'roster' },
      { path: 'roster', loadComponent: () => import('./roster/team-home.component') },
      {
        path: 'edit',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM'),
        children: [
          {
            path: '',
            pathMatch: 'full',
            // Opens for `edit` alone, while `edit/basics` goes to its own page. The role check
            // sits on the parent and therefore covers both.
            loadComponent: () => import('./page/team-edit.component'),
          },
          { path: 'basics', ...editPage },
        ],
      },
      { path: 'games', data: { table: false }, ...gamesPage },
      { path: 'standings', ...standingsPage },
      { path: 'publications', loadComponent: () => import('./page/team-publications.component') },
      gallery('photos'),
      gallery('videos'),
      gallery('album'),
      { path: 'calendar', loadComponent: () => import('@features/calendar/team-calendar/team-calendar.component') },
      {
        path: 'attendance/:eventId',
        // Stays in place as the parent of the three sheets. An address that ends with the event,
        // such as `attendance/12`, is sent on to `attendance/12/view`.
        loadComponent: () => import('./page/team-attendance.component'),
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'view' },
          attendanceSheet('create'),
          attendanceSheet('edit'),
          {
            path: 'view',
            canActivate: [ofThisTeam({ players: true })],
            loadComponent: () => import('@features/calendar/shared/attendance/team-attendance-view.component'),
          },
        ],
      },
    ],
  },
] satisfies Routes;
