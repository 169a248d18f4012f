import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { SponsorGeneralComponent } from './sponsor-general.component';
import { SponsorComponent } from './sponsor.component';

const settings = () => import('./sponsor-config.component');
const sponsorEditor = () => import('./editors/sponsor-add.component');
const categoryEditor = () => import('./editors/sponsor-category-add.component');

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
          { path: 'config', loadComponent: settings },
          { path: 'list', loadComponent: () => import('./list/sponsor-list.component') },
        ],
      },
      { path: 'add', loadComponent: sponsorEditor },
      { path: ':id', loadComponent: settings },
      { path: 'edit/:id', loadComponent: sponsorEditor },
      { path: 'category/add', loadComponent: categoryEditor },
      { path: 'category/:id', loadComponent: categoryEditor },
      { path: 'category/edit/:id', loadComponent: categoryEditor },
    ],
  },
] satisfies Routes;
