/*
 * Maps the addresses of the admin area to their pages and guards, as a plain route array without
 * an NgModule. One AdminComponent route wraps the pages, so its role check comes first and
 * children can only narrow it. The shell and the menu page are bundled here, and the rest is
 * fetched on demand. The dynamic imports name no class, because the router unwraps a default
 * export, so each imported file must export its component or its routes as the default.
 */
import type { Routes } from '@angular/router';
import { ModuleGuard } from '@layout/guards/module.guard';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
// The root component needs the menu as soon as the admin area opens, so it is bundled with this chunk.
import '@layout/navigation/admin-navigation-model';
import { AdminComponent } from './admin.component';
import { MenuAdminComponent } from './menu-admin.component';

/**
 * An object instead of a bare function, so that both stadium routes can spread it in beside their
 * own path and guards.
 */
const stadiumList = { loadComponent: () => import('@features/games/venues/stadium-list.component') };

/**
 * The default export lets a parent route load this array with a bare import as well. The satisfies
 * check at the end reports a malformed route without widening the type of the array. In the list,
 * the empty paths that redirect need pathMatch 'full', or they would match every address before
 * its own route is tried.
 */
export default [
  {
    path: '',
    component: AdminComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI', 'ACC', 'COA', 'COO'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'home' },
      { path: 'menu', component: MenuAdminComponent },
      { path: 'home', loadComponent: () => import('./home/home-admin.component') },
      {
        path: 'sadmin',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM'),
        // SDM is the one role of the shell's six that passes here.
        loadChildren: () => import('./clubs/clubs.routes'),
      },
      {
        path: 'social',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM', 'EDI'),
        // Narrower than the shell: ACC, COA and COO are turned away.
        loadComponent: () => import('./social/social-media-config.component'),
      },
      {
        path: 'injuries',
        canActivate: [ModuleGuard],
        // ModuleGuard comes on top of the shell's role check and does not replace it.
        loadChildren: () => import('@features/calendar/injuries.routes'),
      },
      {
        path: 'payment',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM'),
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'config' },
          { path: 'config', loadComponent: () => import('@features/accounting/payment-methods/card-keys.component') },
        ],
      },
      { path: 'users', loadChildren: () => import('@features/users/user-admin.routes') },
      { path: 'teams', loadChildren: () => import('@features/teams/admin/team-admin.routes') },
      { path: 'publications', loadChildren: () => import('@features/publications/admin/publication-admin.routes') },
      { path: 'content', loadChildren: () => import('@features/content/wordpress-admin.routes') },
      { path: 'messages', loadChildren: () => import('@features/messages/messages.routes') },
      { path: 'edit', loadChildren: () => import('@features/club/edit/club.routes') },
      {
        path: 'accounting',
        canActivate: [ModuleGuard],
        // Matching the address needs the child routes, so they are loaded before canActivate is
        // asked. The guard decides on activation, not on the download.
        loadChildren: () => import('@features/accounting/accounting.routes'),
      },
      {
        path: 'registrations',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/registrations/admin/registrations-admin.routes'),
      },
      { path: 'banners', loadChildren: () => import('@features/banners/banners.routes') },
      {
        path: 'competitions',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/competitions/competition-admin.routes'),
      },
      {
        path: 'stadium',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM', 'EDI', 'COA', 'COO'),
        children: [
          { path: '', pathMatch: 'full', ...stadiumList },
          { path: 'sadmin', canActivate: [RoleGuard], data: rolesAllowed('SDM'), ...stadiumList },
        ],
      },
      {
        path: 'calendar',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/calendar/calendar.routes'),
      },
      { path: 'config', loadChildren: () => import('@features/club/config/club-config.routes') },
      { path: 'sponsor', loadChildren: () => import('@features/sponsors/sponsor.routes') },
      { path: 'store', loadChildren: () => import('@features/store/store-admin.routes') },
      { path: 'attendance', loadChildren: () => import('@features/calendar/attendance.routes') },
    ],
  },
] satisfies Routes;
