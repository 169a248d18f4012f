import type { Routes } from '@angular/router';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';

/** The club's public pages other than its feed and its teams. */
export default [
  {
    path: '',
    canActivate: [RouteParamsGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'contact' },
      { path: 'more', loadChildren: () => import('@layout/club-navigation/club-navigation.routes') },
      { path: 'contact', loadComponent: () => import('./public-contact/club-public-contact.component') },
      { path: 'sponsors', loadComponent: () => import('./sponsors/club-sponsors.component') },
    ],
  },
] satisfies Routes;
