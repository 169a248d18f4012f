/*
 * Puts the lazily imported feature modules under one parent route that renders
 * GeneralLayoutComponent. For a child address the parent's clubHasLoaded decides first, then
 * ModuleGuard where the child names it, and the first answer other than true settles the
 * navigation. A feature's code is requested when the router first matches its path.
 */
import { inject, NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { CanActivateChildFn, Routes } from '@angular/router';
import { ModuleGuard } from '../guards/module.guard';
import { Refusal } from '../guards/refusal.service';
import { GeneralLayoutComponent } from './general-layout.component';

/** The home, which then shows the sign-in form, and the pages that work without a club or offer to load it again. */
const worksWithoutClub = /^\/[^/?#]*(\/auth\/(login|logout|redirect|select-club|unavailable))?\/?([?#]|$)/;

/**
 * The pattern is tried first, so Refusal is injected only for addresses that need a club.
 * '/es/auth/login?x=1' passes at once, while '/es/team/5' does not, because 'team' is none of the
 * listed auth pages. A null or undefined answer from unavailable() lets the page open, and any
 * other value becomes the guard's result.
 */
const clubHasLoaded: CanActivateChildFn = (_, { url }) =>
  worksWithoutClub.test(url) || (inject(Refusal).unavailable() ?? true);

const routes: Routes = [
  {
    path: '',
    component: GeneralLayoutComponent,
    canActivateChild: [clubHasLoaded],
    children: [
      {
        path: '',
        pathMatch: 'full',
        // Needs the full match above: as a prefix, the empty path fits any address, so the router
        // would load the home module before trying the routes below.
        loadChildren: () => import('@features/publications/club-home.module').then((m) => m.ClubHomeModule),
      },
      {
        path: 'club',
        loadChildren: () => import('@features/club/club-main.module').then((m) => m.ClubMainModule),
      },
      { path: 'auth', loadChildren: () => import('@features/auth/auth.module').then((m) => m.AuthModule) },
      { path: 'admin', loadChildren: () => import('@features/admin/admin.module').then((m) => m.AdminModule) },
      {
        path: 'games',
        canActivate: [ModuleGuard],
        // ModuleGuard does not hold back this download. The router loads child routes while it
        // matches the address, and runs canActivate afterwards.
        loadChildren: () => import('@features/games/games.module').then((m) => m.GamesModule),
      },
      {
        path: 'messages',
        loadChildren: () => import('@features/messages/messages.module').then((m) => m.MessagesModule),
      },
      {
        path: 'competitions',
        canActivate: [ModuleGuard],
        loadChildren: () =>
          import('@features/games/standings-page/competitions.module').then((m) => m.CompetitionsModule),
      },
      { path: 'team', loadChildren: () => import('@features/teams/team.module').then((m) => m.TeamModule) },
      {
        path: 'publication',
        loadChildren: () => import('@features/publications/page/publication.module').then((m) => m.PublicationModule),
      },
      {
        path: 'media',
        loadChildren: () => import('@features/publications/media/club-media.module').then((m) => m.ClubMediaModule),
      },
      {
        path: 'category',
        loadChildren: () => import('@features/publications/media/category.module').then((m) => m.CategoryModule),
      },
      {
        path: 'content',
        loadChildren: () => import('@features/content/wordpress.module').then((m) => m.WordpressModule),
      },
      { path: 'user', loadChildren: () => import('@features/users/user.module').then((m) => m.UserModule) },
      {
        path: 'registrations',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/registrations/registrations.module').then((m) => m.RegistrationsModule),
      },
      {
        path: 'payments',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/payments/payments.module').then((m) => m.PaymentsModule),
      },
      {
        path: 'store',
        loadChildren: () => import('@features/store/store-public.module').then((m) => m.StorePublicModule),
      },
      {
        path: 'static',
        loadChildren: () => import('@features/club/legal-pages/static-pages.module').then((m) => m.StaticPagesModule),
      },
      {
        path: 'more',
        loadChildren: () => import('../club-navigation/club-navigation.module').then((m) => m.ClubNavigationModule),
      },
    ],
  },
];

/**
 * forChild only adds routes to the router that the application already has, whereas forRoot would
 * also provide the router's own services again.
 */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class GeneralLayoutModule {}
