import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { AuthService } from '@core/services/auth.service';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { ClubConfigComponent } from './club-config.component';

const forEditors = { canActivate: [RoleGuard], data: rolesAllowed('SDM', 'ADM', 'EDI') };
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
        loadComponent: () =>
          import('./credentials/club-config-wordpress.component').then((m) => m.ClubConfigWordpressComponent),
      },
      {
        path: 'general',
        ...forEditors,
        loadComponent: () => import('./general/general-config.component').then((m) => m.GeneralConfigComponent),
      },
      {
        path: 'sections',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM'),
        loadComponent: () =>
          import('./sections/club-config-sections.component').then((m) => m.ClubConfigSectionsComponent),
      },
      {
        path: 'seo',
        ...forEditors,
        loadComponent: () => import('./seo/club-config-seo.component').then((m) => m.ClubConfigSeoComponent),
      },
      {
        path: 'urlRedirection',
        ...forEditors,
        loadComponent: () =>
          import('./redirections/club-redirections-config.component').then((m) => m.ClubRedirectionsConfigComponent),
      },
      {
        path: 'lopd',
        ...forEditors,
        loadComponent: () => import('./legal/lopd-config.component').then((m) => m.LopdConfigComponent),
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
