/*
 * Maps the addresses of the club's profile to their pages and decides by role who may enter each.
 * The outer route admits five roles, and the settings and web pages narrow that to the three
 * editing ones. All pages share the `ClubEditService` provided on the outer route.
 */
import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { AuthService } from '@core/services/auth.service';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { ClubEditService } from '../shared/club-edit.service';
import { ClubEditComponent } from './club-edit.component';

/**
 * Spread into the routes for editors. The redirect below reads the same list, so the two can't
 * drift apart.
 */
const forEditors = { canActivate: [RoleGuard], data: rolesAllowed('SDM', 'ADM', 'EDI') };

/** The club's profile, its theme and the notifications that it sends. */
export default [
  {
    path: '',
    providers: [ClubEditService],
    component: ClubEditComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI', 'COO', 'COA'),
    children: [
      {
        path: '',
        pathMatch: 'full',
        // The function runs in an injection context, which is why `inject` works here. Someone
        // with only COO or COA lands on the notifications, because the guard on the settings asks
        // for an editing role.
        redirectTo: () =>
          inject(AuthService).hasSomeRole(forEditors.data.rolesAllowed) ? 'settings' : 'notifications',
      },
      {
        path: 'settings',
        ...forEditors,
        loadComponent: () => import('./settings/club-settings.component'),
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'account' },
          { path: 'account', loadComponent: () => import('./settings/club-general-data.component') },
          { path: 'contact', loadComponent: () => import('./settings/club-contact.component') },
          { path: 'social', loadComponent: () => import('./settings/club-social.component') },
        ],
      },
      { path: 'web', ...forEditors, loadComponent: () => import('./theme/club-web.component') },
      { path: 'notifications', loadChildren: () => import('@features/notifications/notifications.routes') },
    ],
  },
] satisfies Routes;
