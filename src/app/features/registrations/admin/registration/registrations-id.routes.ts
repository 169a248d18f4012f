import type { Routes } from '@angular/router';

/** The views of one registration. They are shown in the outlet of its tab, `RegistrationsIdComponent`. */
export default [
  { path: '', pathMatch: 'full', redirectTo: 'all' },
  { path: 'info', loadComponent: () => import('../editor/registrations-id-info.component') },
  { path: 'edit', loadComponent: () => import('../editor/registrations-edit.component') },
  {
    path: 'edit-prices',
    loadComponent: () => import('../prices/registrations-add-price.component'),
  },
  { path: ':position', loadComponent: () => import('./registration-requests.component') },
] satisfies Routes;
