/*
 * Puts the attendance screens behind a role guard and loads them as children of
 * AttendanceComponent, with the list as the default.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { AttendanceComponent } from './attendance/attendance.component';
import { clubCalendarPage, configPage } from './pages';

/**
 * An empty path matches as a prefix by default, so the redirect needs the full match to leave the
 * calendar and config addresses alone.
 */
const routes: Routes = [
  {
    path: '',
    component: AttendanceComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'list' },
      {
        path: 'list',
        loadComponent: () =>
          import('./attendance/attendance-list-view.component').then((m) => m.AttendanceListViewComponent),
      },
      { path: 'calendar', data: { onlyTeam: true }, loadComponent: clubCalendarPage },
      { path: 'config', loadComponent: configPage },
    ],
  },
];

/**
 * Uses forChild, which registers the routes without providing the router a second time.
 */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AttendanceModule {}
