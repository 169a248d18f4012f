/*
 * Maps the addresses of the configuration pages to components inside one shell, which comes with
 * the routes while the pages load on demand. Each page directly under the shell names its allowed
 * roles in `data` for the `RoleGuard`; the legal texts are covered by the guard of `lopd`. The
 * empty address leads a super admin to `settings` and others to `general`.
 */
import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { sectionRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { ClubConfigComponent } from './club-config.component';

/**
 * Spread into a route, so a `data` or `canActivate` written after it would replace the one from
 * here.
 */
const forEditors = { canActivate: [RoleGuard], data: rolesAllowed('SDM', 'ADM', 'EDI') };
/**
 * The three editors are named exports of one module, which is fetched once however many of them
 * are opened.
 */
const legalEditors = () => import('./legal/legal-editors');

/** How the club's platform works: modules, sections, search engines, old addresses and legal texts. */
export default [
  {
    path: '',
    component: ClubConfigComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: () => (inject(AuthService).isSuperAdmin() ? 'settings' : 'general') },
      {
        path: 'settings',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM'),
        loadComponent: () => import('./credentials/club-config-wordpress.component'),
      },
      { path: 'general', ...forEditors, loadComponent: () => import('./general/general-config.component') },
      {
        path: 'sections',
        canActivate: [RoleGuard],
        data: rolesAllowed(...sectionRoles),
        loadComponent: () => import('./sections/club-config-sections.component'),
      },
      { path: 'seo', ...forEditors, loadComponent: () => import('./seo/club-config-seo.component') },
      {
        path: 'urlRedirection',
        ...forEditors,
        loadComponent: () => import('./redirections/club-redirections-config.component'),
      },
      {
        path: 'lopd',
        ...forEditors,
        // This component stays in place while its child routes exchange the editor within it.
        loadComponent: () => import('./legal/lopd-config.component'),
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'legal_notice' },
          { path: 'legal_notice', loadComponent: () => legalEditors().then((m) => m.LegalNoticeComponent) },
          { path: 'privacy_policy', loadComponent: () => legalEditors().then((m) => m.PrivacyPolicyComponent) },
          { path: 'cookies', loadComponent: () => legalEditors().then((m) => m.CookiesComponent) },
        ],
      },
    ],
  },
] satisfies Routes;
