/*
 * Maps the paths of the club's sent notifications to pages. Three list paths share one component,
 * and the two pages for composing also require the right to notify. The empty path leads to
 * listall.
 */
import { inject } from '@angular/core';
import type { CanActivateFn, Routes } from '@angular/router';
import { mayNotify } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { ClubNotificationsComponent } from './club-notifications.component';

/**
 * Without the right, the guard's answer is what forbidden() returns. Both inject calls work
 * because the router runs guards in an injection context.
 */
const mayWrite: CanActivateFn = () => mayNotify(inject(AuthService)) || inject(Refusal).forbidden();

/**
 * One loader serves the three list paths. The list component does not read the path, so all three
 * open it with the same content.
 */
const list = () => import('./sent/club-notifications-list.component');

/** The notifications that the club sends. */
export default [
  {
    path: '',
    component: ClubNotificationsComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'listall' },
      ...['listall', 'listmail', 'listphone'].map((path) => ({ path, loadComponent: list })),
      {
        path: 'users',
        canActivate: [mayWrite],
        loadComponent: () => import('./compose/club-notifications-users.component'),
      },
      {
        path: 'massive',
        canActivate: [RoleGuard, mayWrite],
        data: rolesAllowed('SDM', 'ADM', 'EDI'),
        loadComponent: () => import('./compose/notify-dialog.component'),
      },
    ],
  },
] satisfies Routes;
