import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { ClubNotificationsComponent } from './club-notifications.component';

const list = () => import('./sent/club-notifications-list.component');

/** The notifications that the club sends. */
export default [
  {
    path: '',
    component: ClubNotificationsComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'listall' },
      ...['listall', 'listmail', 'listphone'].map((path) => ({ path, loadComponent: list })),
      { path: 'users', loadComponent: () => import('./compose/club-notifications-users.component') },
      {
        path: 'massive',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM', 'EDI'),
        loadComponent: () => import('./compose/notify-dialog.component'),
      },
    ],
  },
] satisfies Routes;
