/*
 * Builds two route branches for managing users, both behind `RoleGuard` with `peopleOfficeRoles`.
 * Under `database`, a URL segment picks a list, and a user opens as a child route of that list.
 * The other branch wraps the edit, add and import pages in the settings shell, where the edit
 * shells check their person again for each page. Pages come from the factories in
 * `user-screens.routes`, which also fill the route data.
 */
import { inject } from '@angular/core';
import type { CanActivateFn, CanMatchFn, Route, Routes } from '@angular/router';
import { peopleOfficeRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ModuleGuard } from '@layout/guards/module.guard';
import { noPage } from '@layout/guards/no-page';
import { Refusal } from '@layout/guards/refusal.service';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { recordRoute } from '@layout/table-tabs/record-route';
import { UserDatabaseComponent } from './database/user-database.component';
import { advancedList, roleLists } from './list/role-lists';
import { StaffGuard } from './person/staff.guard';
import { firstPage, page, screens, userTabPages, withData } from './user-screens.routes';

/**
 * A failed `canMatch` makes the router try further routes, so an unknown list name counts as no
 * match and not as a refusal. `Object.hasOwn` keeps inherited names such as `toString` from
 * passing as lists.
 */
const isKnownList: CanMatchFn = (_route, [{ path }]) => path === advancedList || Object.hasOwn(roleLists, path);

/** The advanced table shows documents, bank accounts and medical data. */
const mayOpenList: CanActivateFn = ({ params }) =>
  params['tableType'] !== advancedList || inject(AuthService).isAdministrator() || inject(Refusal).forbidden();

/**
 * A function, because both branches mount this page and each gets its own route object.
 */
const categoryMembers = (): Route => ({
  path: 'category/:categoryId',
  loadComponent: () => import('./categories/user-category-view.component'),
});

/**
 * `database` alone redirects to `database/full`, and `full` must then pass `isKnownList` to show a
 * table. The router takes the first match, so the fixed paths stand before `:tableType`.
 */
const databasePages: Routes = [
  firstPage('full'),
  { path: 'categories', loadComponent: () => import('./categories/user-categories.component') },
  categoryMembers(),
  { path: 'requests', canActivate: [ModuleGuard], loadComponent: () => import('./requests/users-requests.component') },
  {
    path: ':tableType',
    canMatch: [isKnownList],
    canActivate: [mayOpenList],
    data: { keepScreen: true },
    loadComponent: () => import('./database/user-database-table.component'),
    children: [recordRoute({ path: 'user/:username', children: userTabPages() })],
  },
];

/** The guards run again for each tab, so the slot that a page reads always holds the person of the URL. */
const checkedForEachPage: Route = { canActivate: [SequentialGuard], runGuardsAndResolvers: 'always' };

/**
 * Angular does not wait for one guard of a `canActivate` array before it starts the next. The edit
 * shells therefore list only `SequentialGuard` there and name their guards in `data.guards`, with
 * the access check before `RouteParamsGuard`. The client pages repeat `client: true` because, by
 * default, a child does not inherit the data of a route that has a component.
 */
const shellPages: Routes = [
  categoryMembers(),
  {
    ...page('clients/:clientId', 'editAdminShell', {
      ...rolesAllowed('SDM', 'ADM', 'ACC'),
      client: true,
      guards: [RoleGuard, RouteParamsGuard],
    }),
    ...checkedForEachPage,
    children: withData({ page: 'admin', client: true }, [
      firstPage('transactions'),
      page('contact', 'basics', { type: 'contact' }),
      page('transactions', 'transactions'),
    ]),
  },
  {
    ...page('edit/:username', 'editAdminShell', { guards: [StaffGuard, RouteParamsGuard] }),
    ...checkedForEachPage,
    children: withData({ page: 'admin' }, [
      firstPage('personalData'),
      page('basics', 'basics', { type: 'userAccount' }),
      page('personalData', 'basics', { type: 'personalData' }),
      page('medical', 'medical', { type: 'user' }),
      page('contact', 'basics', { type: 'contact' }),
      page('club', 'club'),
      page('privacy', 'privacy'),
      page('registrations', 'registrations'),
      page('transactions', 'transactions'),
      page('payment', 'payment'),
      page('rol', 'rol'),
    ]),
  },
  { path: 'add/user', loadComponent: () => import('./database/user-list-add-user.component') },
  {
    path: 'add/new',
    loadComponent: () => import('./database/user-list-add-new.component'),
  },
  {
    path: 'import',
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM'),
    // The shell's own role check applies before this route's, so importing takes a role that
    // passes both.
    loadComponent: () => import('./import/user-import-page.component'),
  },
];

/** The administration of the club's users. */
export default [
  noPage,
  {
    path: 'database',
    component: UserDatabaseComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed(...peopleOfficeRoles),
    children: databasePages,
  },
  {
    path: '',
    ...screens.configShell,
    canActivate: [RoleGuard],
    data: rolesAllowed(...peopleOfficeRoles),
    children: shellPages,
  },
] satisfies Routes;
