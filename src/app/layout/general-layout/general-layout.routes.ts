/*
 * Exports the route tree of the general layout, with a check for the club in front of its children
 * and an early banner request on some of them. The router matches an address and loads the child
 * routes, then runs clubHasLoaded, and after that the child's own guards. The banner request is
 * started and left running, so it never decides whether a page opens.
 */
import { inject, REQUEST } from '@angular/core';
import type { CanActivateChildFn, CanActivateFn, Routes } from '@angular/router';
import { ApiBannersService } from '@communications/api-banners.service';
import { sendNow } from '@communications/rest';
import { ModuleGuard } from '../guards/module.guard';
import { Refusal } from '../guards/refusal.service';
import { GeneralLayoutComponent } from './general-layout.component';

/** The home, which then shows the sign-in form, and the pages that work without a club or offer to load it again. */
const worksWithoutClub = /^\/[^/?#]*(\/auth\/(login|logout|redirect|select-club|unavailable))?\/?([?#]|$)/;

/**
 * inject works here because the guard runs synchronously in an injection context; after an await
 * it would throw. A null or undefined answer from withoutClub() becomes true, and anything else is
 * handed to the router as the decision.
 */
const clubHasLoaded: CanActivateChildFn = (_, { url }) =>
  worksWithoutClub.test(url) || (inject(Refusal).withoutClub() ?? true);

/** The rendering server reads the banners beside the record of the page. A browser finds them in the server's page. */
const bannersBegin: CanActivateFn = () => {
  // Without a server request REQUEST gives null and nothing is sent. The promise is deliberately
  // not awaited, so the guard returns true at once and the page's own reading can start meanwhile.
  if (inject(REQUEST, { optional: true })) void sendNow(inject(ApiBannersService).getClubBannersVisible());
  return true;
};

export default [
  {
    path: '',
    component: GeneralLayoutComponent,
    canActivateChild: [clubHasLoaded],
    children: [
      {
        path: '',
        pathMatch: 'full',
        // No then() is needed to pick the routes, because the router unwraps the default export of
        // a loaded file. A route file that is added here must therefore export its routes as
        // default.
        loadChildren: () => import('@features/publications/club-home.routes'),
      },
      { path: 'club', loadChildren: () => import('@features/club/club-main.routes') },
      // Passing through this route destroys the page. It has no component, and needs no script that a new version may replace.
      { path: 'auth/logout', children: [] },
      { path: 'auth', loadChildren: () => import('@features/auth/auth.routes') },
      { path: 'admin', loadChildren: () => import('@features/admin/admin.routes') },
      {
        path: 'games',
        canActivate: [ModuleGuard, bannersBegin],
        // Guards in one canActivate array are started together, so the banners can be requested
        // even when ModuleGuard goes on to refuse the page. The order in the array only ranks
        // their answers.
        loadChildren: () => import('@features/games/games.routes'),
      },
      { path: 'messages', loadChildren: () => import('@features/messages/messages.routes') },
      {
        path: 'competitions',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/games/standings-page/competitions.routes'),
      },
      { path: 'team', canActivate: [bannersBegin], loadChildren: () => import('@features/teams/team.routes') },
      {
        path: 'publication',
        canActivate: [bannersBegin],
        loadChildren: () => import('@features/publications/page/publication.routes'),
      },
      { path: 'media', loadChildren: () => import('@features/publications/media/club-media.routes') },
      { path: 'category', loadChildren: () => import('@features/publications/media/category.routes') },
      { path: 'content', loadChildren: () => import('@features/content/wordpress.routes') },
      { path: 'user', loadChildren: () => import('@features/users/user.routes') },
      {
        path: 'registrations',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/registrations/registrations.routes'),
      },
      {
        path: 'payments',
        canActivate: [ModuleGuard],
        loadChildren: () => import('@features/payments/payments.routes'),
      },
      { path: 'store', loadChildren: () => import('@features/store/store-public.routes') },
      { path: 'static', loadChildren: () => import('@features/club/legal-pages/static-pages.routes') },
      { path: 'more', loadChildren: () => import('../club-navigation/club-navigation.routes') },
    ],
  },
] satisfies Routes;
