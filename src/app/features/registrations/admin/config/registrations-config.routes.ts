/*
 * Opens the configuration page on its conditions, with the mails beside them, and loads the code
 * of either one when its path is first visited.
 */
import type { Routes } from '@angular/router';
import { RegistrationsConfigComponent } from './registrations-config.component';

export default [
  {
    path: '',
    component: RegistrationsConfigComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'conditions' },
      { path: 'conditions', loadComponent: () => import('../conditions/registrations-conditions.component') },
      { path: 'mails', loadComponent: () => import('../mails/registrations-mails.component') },
    ],
  },
] satisfies Routes;
