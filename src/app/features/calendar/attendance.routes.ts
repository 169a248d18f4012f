/*
 * Declares the attendance pages as children of one guarded parent route, with the list as the
 * default.
 */
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { AttendanceComponent } from './attendance/attendance.component';
import { clubCalendarPage, configPage } from './pages';

/**
 * The guard stands on the parent, so it covers the list, the calendar and the configuration alike.
 */
export default [
  {
    path: '',
    component: AttendanceComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'list' },
      { path: 'list', loadComponent: () => import('./attendance/attendance-list-view.component') },
      { path: 'calendar', data: { onlyTeam: true }, ...clubCalendarPage },
      { path: 'config', ...configPage },
    ],
  },
] satisfies Routes;
