/*
 * Maps the addresses of the sign-in area to pages that are loaded on demand. Most are open to
 * everybody, and a few have guards that check a condition and otherwise answer with another
 * address, to which the router then goes. The two addresses of the second sign-up step share one
 * component and one guard.
 */
import { inject } from '@angular/core';
import type { CanActivateFn, Routes } from '@angular/router';
import { AppInitService } from '@core/start/app-init.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { ModuleGuard } from '@layout/guards/module.guard';
import { Refusal } from '@layout/guards/refusal.service';

/**
 * Gives true for a signed-in user, and otherwise the address of the login page instead of a bare
 * false, which would only cancel the navigation.
 */
const whenSignedIn: CanActivateFn = () => !!inject(AuthService).getMe() || inject(Refusal).to('/auth/login');

/** The second sign-up step needs the account created in the first, which is lost on reload. */
const afterFirstStep: CanActivateFn = ({ queryParams }) => {
  // Two ways lead on: the mark in the address, which survives a reload, or the id that the service
  // keeps from the first step. Query parameters are text, hence the comparison with 'true'.
  if (queryParams['mailValidatedMinor'] === 'true' || inject(RegistrationsRequestsService).getId()) return true;
  const address = inject(Refusal).to('/auth/user-registration');
  // Carries the parameters over to the first step, which would otherwise open without what the
  // link contained.
  address.queryParams = queryParams;
  return address;
};

/**
 * Spread into two routes below, so that both addresses show the same page.
 */
const secondStep = { loadComponent: () => import('./user-registration/user-registration-validation.component') };

/**
 * The redirect needs the full match, since an empty path is a prefix of every address and would
 * catch them all. The components are default exports, which the router unwraps from the import by
 * itself.
 */
export default [
  { path: '', pathMatch: 'full', redirectTo: 'login' },
  { path: 'login', loadComponent: () => import('./login/login.component') },
  { path: 'select-club', loadComponent: () => import('./club-select/club-select.component') },
  { path: 'redirect', loadComponent: () => import('./redirection/redirection.component') },
  {
    path: 'user-registration',
    canActivate: [ModuleGuard],
    loadComponent: () => import('./user-registration/user-registration.component'),
  },
  { path: 'user-validation', canActivate: [afterFirstStep], ...secondStep },
  { path: 'user-validation-sent', canActivate: [afterFirstStep], ...secondStep },
  {
    path: 'user-rol',
    loadComponent: () => import('./user-registration/user-registration-rol.component'),
  },
  { path: 'user-mail', loadComponent: () => import('./landing/mail-validation.component') },
  { path: 'pass-recovery', loadComponent: () => import('./pass-recovery/pass-recovery.component') },
  { path: 'pass-recovery-sent', loadComponent: () => import('./pass-recovery/pass-recovery-sent.component') },
  {
    path: 'pass-reset',
    loadComponent: () => import('./pass-reset/pass-reset.component'),
  },
  { path: 'select-user-recover', loadComponent: () => import('./pass-reset/pass-select-user.component') },
  { path: 'pass-changed', loadComponent: () => import('./pass-reset/pass-changed.component') },
  { path: 'unauthorized', loadComponent: () => import('./landing/unauthorized.component') },
  {
    path: 'unavailable',
    canActivate: [() => inject(AppInitService).isUnanswered || inject(Refusal).to('/')],
    // Opens only while the start of the app has gone unanswered. Otherwise the visitor is sent to
    // the home page, for instance after reloading once the platform responds again.
    loadComponent: () => import('./landing/unavailable.component'),
  },
  {
    path: 'dataprotection',
    canActivate: [whenSignedIn],
    loadComponent: () => import('./landing/data-protection-request.component'),
  },
] satisfies Routes;
