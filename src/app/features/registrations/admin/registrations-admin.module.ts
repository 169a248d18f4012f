/*
 * Sets up the lazy routes of the registrations area: one guarded parent, in whose outlet the
 * children appear. The guard and the roles meant for it stand together on that parent, so the
 * children carry none of their own and depend on staying beneath it.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RegistrationsComponent } from './registrations.component';

/**
 * An empty path is a prefix of any URL, so the redirect needs `pathMatch: 'full'` to apply just
 * when no child is named.
 */
const routes: Routes = [
  {
    path: '',
    component: RegistrationsComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI', 'ACC'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'requests' },
      {
        path: 'requests',
        loadChildren: () => import('./requests/requests-database.module').then((m) => m.RequestsDatabaseModule),
      },
      {
        path: 'list',
        loadChildren: () => import('./list/registration-database.module').then((m) => m.RegistrationDatabaseModule),
      },
      {
        path: 'add',
        loadComponent: () =>
          import('./builder/registrations-add-parent.component').then((m) => m.RegistrationsAddParentComponent),
      },
      {
        path: 'config',
        loadChildren: () => import('./config/registrations-config.module').then((m) => m.RegistrationsConfigModule),
      },
    ],
  },
];

/** The club's registrations, the requests that they receive, and their conditions and mails. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class RegistrationsAdminModule {}
