import type { Routes } from '@angular/router';
import { RegistrationPublicListComponent } from './public/list/registration-public-list.component';
import { RegistrationsPublicComponent } from './public/registrations-public.component';
import { firstPageGuard, optionsPageGuard, secondPageGuard } from './public/sign-up-guards';

/** These pages take their state from the fragment, whose changes do not run guards by default. */
const withState = { runGuardsAndResolvers: 'always' } as const;

/**
 * The public pages on which people find a registration and sign up for it. The area's folders follow a sign-up:
 *
 * - `public/` holds these pages, `basket/` what people have chosen, and `eligibility/` who may be signed up for it.
 * - `schema/` knows the questions that the platform describes, and `form/` draws them.
 * - `payment/` is the step with the prices, and `sign-up/` keeps what was typed and sends it.
 * - `requests/` holds what can be done with a sign-up that has arrived, and `admin/` the screens of the office.
 */
export default [
  { path: '', pathMatch: 'full', redirectTo: 'public' },
  {
    path: 'public',
    component: RegistrationsPublicComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'list' },
      { path: 'list', component: RegistrationPublicListComponent },
      {
        path: 'request_inscription/select_options',
        ...withState,
        canActivate: [optionsPageGuard],
        loadComponent: () => import('./basket/select-options.component'),
      },
      {
        path: 'request_inscription/1',
        ...withState,
        canActivate: [firstPageGuard],
        loadComponent: () => import('./public/first/registration-public-first.component'),
      },
      {
        path: 'request_inscription/2',
        ...withState,
        canActivate: [secondPageGuard],
        loadComponent: () => import('./public/second/registration-public-second.component'),
      },
      { path: ':inscriptionId', loadComponent: () => import('./public/info/inscription-info.component') },
      { path: ':request_id/finish', loadComponent: () => import('./public/registration-public-finish.component') },
    ],
  },
] satisfies Routes;
