/*
 * Leads the bare path to the view page and puts one role check, for SDM, ADM and EDI, on the
 * parent of both pages.
 */
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { clubCalendarPage, configPage } from './pages';

export default [
  {
    path: '',
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'view' },
      { path: 'view', ...clubCalendarPage },
      { path: 'config', ...configPage },
    ],
  },
] satisfies Routes;
