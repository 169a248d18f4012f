/*
 * Declares the routes of team administration, from the common frame down to the pages of a single
 * team. The outermost route admits the team office roles, and some routes below add a guard of
 * their own, so a user has to pass both. The pages of one team hang below the list, in a route
 * that recordRoute builds from the team's id and the array of team pages.
 */
import type { Routes } from '@angular/router';
import { teamOfficeRoles } from '@core/rights';
import { ModuleGuard } from '@layout/guards/module.guard';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { recordRoute } from '@layout/table-tabs/record-route';
import { editPage, gamesPage, standingsPage } from '../tabs/team-pages';
import { OwnTeamGuard } from './own-team.guard';
import { TeamAdminComponent } from './team-admin.component';

/**
 * Two routes spread this and differ only in their data, from which the page decides whether to
 * show its title.
 */
const rosterPage = { loadComponent: () => import('./roster/team-members-edit.component') };

/**
 * These stand below "roster/add". The page for existing users is also reached directly from the
 * roster, without the choice at the empty path.
 */
const addMemberPages: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./roster/team-members-add.component'),
  },
  {
    path: 'user',
    data: { layout: 'admin' },
    loadComponent: () => import('./roster/team-members-add-user.component'),
  },
  {
    path: 'new',
    data: { layout: 'admin' },
    loadComponent: () => import('../shared/add-member/team-members-add-new-shared.component'),
  },
];

/**
 * The redirect needs the full match, because an empty path is a prefix of every address and would
 * otherwise send them all to the roster. Shared pages are spread last, so a property that they
 * define themselves, such as data, would win over the one written beside them.
 */
const teamPages: Routes = [
  { path: '', pathMatch: 'full', redirectTo: () => 'roster' },
  { path: 'edit', canActivate: [RoleGuard], data: rolesAllowed('SDM', 'ADM'), ...editPage },
  {
    path: 'roster',
    children: [
      { path: '', pathMatch: 'full', data: { layout: 'admin' }, ...rosterPage },
      { path: 'add', children: addMemberPages },
      { path: 'edit', ...rosterPage },
    ],
  },
  { path: 'games', data: { table: true }, ...gamesPage },
  { path: 'standings', data: { admin: true }, ...standingsPage },
  {
    path: 'calendar',
    data: { admin: true },
    loadComponent: () => import('@features/calendar/team-calendar/team-calendar.component'),
  },
  {
    path: 'attendance',
    canActivate: [RoleGuard],
    data: { isTeam: true, ...rolesAllowed('SDM', 'ADM', 'COO', 'COA') },
    loadComponent: () => import('@features/calendar/attendance/attendance-list-view.component'),
  },
  {
    path: 'injuries',
    canActivate: [ModuleGuard],
    data: { type: 'team' },
    loadComponent: () => import('@features/calendar/shared/injuries/general-injuries-view.component'),
  },
  {
    path: 'report',
    data: { type: 'team' },
    loadComponent: () => import('./report/team-report.component'),
  },
];

/**
 * The satisfies clause checks the array against Routes and keeps its own inferred type.
 */
export default [
  {
    path: '',
    component: TeamAdminComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed(...teamOfficeRoles),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'list' },
      {
        path: 'import',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM'),
        // This page has a role check of its own, in addition to the one on the outermost route.
        loadComponent: () => import('./import/team-import.component'),
      },
      {
        path: 'list',
        // The parameter has to be called teamId, because OwnTeamGuard reads it by that name. The
        // guard is handed to recordRoute through the data and not through canActivate.
        loadComponent: () => import('./team-database.component'),
        children: [recordRoute({ path: ':teamId', data: { guards: [OwnTeamGuard] }, children: teamPages })],
      },
      { path: 'add', loadComponent: () => import('./add/team-add.component') },
    ],
  },
] satisfies Routes;
