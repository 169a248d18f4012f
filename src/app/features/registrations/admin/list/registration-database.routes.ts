/*
 * Places the pages opened from the registrations table below the table's own component, most of
 * them loaded on demand. The router takes the first route that matches, so their order matters:
 * "insitu" has to be met before the parameter route, which would read it as a registrationId.
 */
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { recordRoute } from '@layout/table-tabs/record-route';
import { requestAndUserRoutes } from '../requests/record.routes';
import { RegistrationDatabaseComponent } from './registration-database.component';

export default [
  {
    path: '',
    component: RegistrationDatabaseComponent,
    children: [
      {
        path: 'requests/:position',
        loadComponent: () => import('../../shared/requests/request-list.component'),
      },
      ...requestAndUserRoutes,
      recordRoute({
        path: 'insitu',
        data: { ...rolesAllowed('SDM', 'ADM', 'ACC'), guards: [RoleGuard] },
        // The page is a default export, which the router unwraps by itself.
        loadComponent: () => import('../in-situ/registrations-in-situ.component'),
      }),
      // The registration's own route comes last, because it takes any segment for an id.
      recordRoute({
        path: ':registrationId',
        loadChildren: () => import('../registration/registrations-id.routes'),
      }),
    ],
  },
] satisfies Routes;
