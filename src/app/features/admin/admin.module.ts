/*
 * Maps the addresses of the admin area to their pages and decides which roles may open them. The
 * pages are children of one AdminComponent route, so its role check comes first and a child can
 * only narrow the audience further, with a RoleGuard and role list of its own. The shell and the
 * menu page are bundled with this module, while the other pages and feature modules are fetched on
 * demand. Each dynamic import picks the exported class by name, because the router needs the class
 * and not the module object around it.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { ModuleGuard } from '@layout/guards/module.guard';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
// The root component needs the menu as soon as the admin area opens, so it is bundled with this chunk.
import '@layout/navigation/admin-navigation-model';
import { AdminComponent } from './admin.component';
import { MenuAdminComponent } from './menu-admin.component';

/**
 * Used by both stadium routes, which therefore open the same component from the same chunk. They
 * differ in who gets in: the plain list leaves out ACC, and the 'sadmin' one admits SDM alone. The
 * import starts when the router calls the function, not when the table is built.
 */
const stadiumList = () => import('@features/games/venues/stadium-list.component').then((m) => m.StadiumListComponent);

/**
 * The router takes the first route that matches. The redirects on an empty path need pathMatch
 * 'full', because an empty path is a prefix of every address and would otherwise catch the ones
 * meant for the routes below it.
 */
const routes: Routes = [
  {
    path: '',
    component: AdminComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI', 'ACC', 'COA', 'COO'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'home' },
      { path: 'menu', component: MenuAdminComponent },
      { path: 'home', loadComponent: () => import('./home/home-admin.component').then((m) => m.HomeAdminComponent) },
      {
        path: 'sadmin',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM'),
        // Of the six roles that the shell admits, only SDM gets past this second check.
        loadChildren: () => import('./clubs/clubs.module').then((m) => m.ClubsModule),
      },
      {
        path: 'social',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM', 'EDI'),
        // ACC, COA and COO pass the shell but are stopped here.
        loadComponent: () => import('./social/social-media-config.component').then((m) => m.SocialMediaConfigComponent),
      },
      {
        path: 'injuries',
        canActivate: [ModuleGuard],
        // There is no role list here, so the six roles of the shell apply, and ModuleGuard has to
        // agree as well.
        loadChildren: () => import('@features/calendar/injuries.module').then((m) => m.InjuriesModule),
      },
      {
        path: 'payment',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM'),
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'config' },
          {
            path: 'config',
            // The role check sits on the parent 'payment' route, so it also covers a page that is
            // later added beside 'config'. ACC is not in its list, although the component comes
            // from the accounting feature.
            loadComponent: () =>
              import('@features/accounting/payment-methods/card-keys.component').then(
                (m) => m.PaymentConfigAdminComponent,
              ),
          },
        ],
      },
      { path: 'users', loadChildren: () => import('@features/users/user-admin.module').then((m) => m.UserAdminModule) },
      {
        path: 'teams',
        // This entry adds no guard, so the check of the shell is the only one made at this level.
        loadChildren: () => import('@features/teams/admin/team-admin.module').then((m) => m.TeamAdminModule),
      },
      {
        path: 'publications',
        loadChildren: () =>
          import('@features/publications/admin/publication-admin.module').then((m) => m.PublicationAdminModule),
      },
      {
        path: 'content',
        loadChildren: () => import('@features/content/wordpress-admin.module').then((m) => m.WordpressAdminModule),
      },
      {
        path: 'messages',
        loadChildren: () => import('@features/messages/messages.module').then((m) => m.MessagesModule),
      },
      { path: 'edit', loadChildren: () => import('@features/club/edit/club.module').then((m) => m.ClubModule) },
      {
        path: 'accounting',
        canActivate: [ModuleGuard],
        // The router loads child routes in order to match the rest of the address, and that
        // happens before canActivate runs. The guard therefore keeps the page from being
        // activated, not the chunk from being fetched.
        loadChildren: () => import('@features/accounting/accounting.module').then((m) => m.AccountingModule),
      },
      {
        path: 'registrations',
        canActivate: [ModuleGuard],
        loadChildren: () =>
          import('@features/registrations/admin/registrations-admin.module').then((m) => m.RegistrationsAdminModule),
      },
      { path: 'banners', loadChildren: () => import('@features/banners/banners.module').then((m) => m.BannersModule) },
      {
        path: 'competitions',
        canActivate: [ModuleGuard],
        loadChildren: () =>
          import('@features/competitions/competition-admin.module').then((m) => m.CompetitionAdminModule),
      },
      {
        path: 'stadium',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM', 'EDI', 'COA', 'COO'),
        children: [
          { path: '', pathMatch: 'full', loadComponent: stadiumList },
          { path: 'sadmin', canActivate: [RoleGuard], data: rolesAllowed('SDM'), loadComponent: stadiumList },
        ],
      },
      {
        path: 'calendar',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/calendar/calendar.module').then((m) => m.CalendarModule),
      },
      {
        path: 'config',
        loadChildren: () => import('@features/club/config/club-config.module').then((m) => m.ClubConfigModule),
      },
      { path: 'sponsor', loadChildren: () => import('@features/sponsors/sponsor.module').then((m) => m.SponsorModule) },
      {
        path: 'store',
        loadChildren: () => import('@features/store/store-admin.module').then((m) => m.StoreAdminModule),
      },
      {
        path: 'attendance',
        loadChildren: () => import('@features/calendar/attendance.module').then((m) => m.AttendanceModule),
      },
    ],
  },
];

/**
 * With forChild the routes are added to the router that the application already has; forRoot would
 * try to set it up a second time.
 */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AdminModule {}
