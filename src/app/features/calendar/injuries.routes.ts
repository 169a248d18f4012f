/*
 * Puts the administration of injuries under one parent route, whose list children load the same
 * component and differ just in path and in the `status` of their route data, while the bare path
 * redirects to `list`.
 */
import type { Route, Routes } from '@angular/router';
import { InjuriesAdminComponent } from './injuries-admin/injuries-admin.component';
import type { InjuryStatus } from './injuries/injury-rules';

const list = (path: string, status?: InjuryStatus): Route => ({
  path,
  data: { type: 'admin', status },
  loadComponent: () => import('./shared/injuries/general-injuries-view.component'),
});

export default [
  {
    path: '',
    component: InjuriesAdminComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'list' },
      list('list'),
      list('list-injured', 'injured'),
      list('list-recovered', 'recovered'),
      list('list-medical', 'medical'),
      { path: 'config', loadComponent: () => import('./injuries-admin/injuries-config.component') },
    ],
  },
] satisfies Routes;
