import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { WordpressComponent } from './wordpress.component';

/** The administration of the club's web pages and its site menu. */
export default [
  {
    path: '',
    component: WordpressComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'pages/list' },
      {
        path: 'pages/list',
        loadComponent: () =>
          import('./pages/wordpress-admin-pages-list.component').then((m) => m.WordpressAdminPagesListComponent),
      },
      {
        path: 'pages/add',
        loadComponent: () =>
          import('./pages/wordpress-admin-pages-basic-add.component').then(
            (m) => m.WordpressAdminPagesBasicAddComponent,
          ),
      },
      {
        path: 'pages/basic-edit/:pageId',
        loadComponent: () =>
          import('./pages/wordpress-admin-pages-basic-edit.component').then(
            (m) => m.WordpressAdminPagesBasicEditComponent,
          ),
      },
      {
        path: 'pages/edit/:pageId',
        loadComponent: () =>
          import('./pages/wordpress-admin-pages-edit.component').then((m) => m.WordpressAdminPagesEditComponent),
      },
      {
        path: 'menu/list',
        loadComponent: () =>
          import('./menu/wordpress-admin-menu-list.component').then((m) => m.WordpressAdminMenuListComponent),
      },
    ],
  },
] satisfies Routes;
