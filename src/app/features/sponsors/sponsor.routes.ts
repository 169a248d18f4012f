/*
 * Maps the sponsor area to its pages under one parent that runs `RoleGuard` with the roles SDM and
 * ADM. The tabs surround `config` and `list`, and the bare path leads to `config`; the editors
 * open without tabs. The router takes the first route that matches, so `add` stands before `:id`.
 */
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { SponsorGeneralComponent } from './sponsor-general.component';
import { SponsorComponent } from './sponsor.component';

const settings = { loadComponent: () => import('./sponsor-config.component') };
const sponsorEditor = { loadComponent: () => import('./editors/sponsor-add.component') };
/**
 * `category/add` has to precede `category/:id`, which would otherwise match with `add` as the id.
 */
const categoryEditor = { loadComponent: () => import('./editors/sponsor-category-add.component') };

/** The administration of the club's sponsors, their categories and their display. */
export default [
  {
    path: '',
    component: SponsorComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM'),
    children: [
      {
        path: '',
        component: SponsorGeneralComponent,
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'config' },
          { path: 'config', ...settings },
          { path: 'list', loadComponent: () => import('./list/sponsor-list.component') },
        ],
      },
      { path: 'add', ...sponsorEditor },
      { path: ':id', ...settings },
      { path: 'edit/:id', ...sponsorEditor },
      { path: 'category/add', ...categoryEditor },
      { path: 'category/:id', ...categoryEditor },
      { path: 'category/edit/:id', ...categoryEditor },
    ],
  },
] satisfies Routes;
