import type { Routes } from '@angular/router';
import { RegistrationsConfigComponent } from './registrations-config.component';

export default [
  {
    path: '',
    component: RegistrationsConfigComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'conditions' },
      {
        path: 'conditions',
        loadComponent: () =>
          import('../conditions/registrations-conditions.component').then((m) => m.RegistrationsConditionsComponent),
      },
      {
        path: 'mails',
        loadComponent: () =>
          import('../mails/registrations-mails.component').then((m) => m.RegistrationsMailsComponent),
      },
    ],
  },
] satisfies Routes;
