import type { Routes } from '@angular/router';

/** The views of one registration. They are shown in the outlet of its tab, `RegistrationsIdComponent`. */
export default [
  { path: '', pathMatch: 'full', redirectTo: 'all' },
  {
    path: 'info',
    loadComponent: () =>
      import('../editor/registrations-id-info.component').then((m) => m.RegistrationsIdInfoComponent),
  },
  {
    path: 'edit',
    loadComponent: () => import('../editor/registrations-edit.component').then((m) => m.RegistrationsEditComponent),
  },
  {
    path: 'edit-prices',
    loadComponent: () =>
      import('../prices/registrations-add-price.component').then((m) => m.RegistrationsAddPriceComponent),
  },
  {
    path: ':position',
    loadComponent: () =>
      import('./requests/registrations-id-request.component').then((m) => m.RegistrationsIdRequestComponent),
  },
] satisfies Routes;
