import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RegistrationsComponent } from './registrations.component';

/** The club's registrations, the requests that they receive, and their conditions and mails. */
export default [
  {
    path: '',
    component: RegistrationsComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI', 'ACC'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'requests' },
      { path: 'requests', loadChildren: () => import('./requests/requests-database.routes') },
      { path: 'list', loadChildren: () => import('./list/registration-database.routes') },
      { path: 'add', loadComponent: () => import('./builder/registrations-add-parent.component') },
      { path: 'config', loadChildren: () => import('./config/registrations-config.routes') },
    ],
  },
] satisfies Routes;
