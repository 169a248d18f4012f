/*
 * Routes to the club's contact page, sponsors and navigation, each loaded on demand behind one
 * shared guard.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';

/**
 * The outer empty path adds nothing to the address and only lets one guard cover the children. The
 * redirect needs `pathMatch: 'full'`, since an empty path is a prefix of every address.
 */
const routes: Routes = [
  {
    path: '',
    canActivate: [RouteParamsGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'contact' },
      {
        path: 'more',
        loadChildren: () =>
          import('@layout/club-navigation/club-navigation.module').then((m) => m.ClubNavigationModule),
      },
      {
        path: 'contact',
        loadComponent: () =>
          import('./public-contact/club-public-contact.component').then((m) => m.ClubPublicContactComponent),
      },
      {
        path: 'sponsors',
        loadComponent: () => import('./sponsors/club-sponsors.component').then((m) => m.ClubSponsorsComponent),
      },
    ],
  },
];

/** The club's public pages other than its feed and its teams. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ClubMainModule {}
