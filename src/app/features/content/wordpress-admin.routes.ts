/*
 * Maps the administration's paths to components that are loaded on first visit, below one parent
 * whose role check also stands before its children. The empty path leads to the list of pages. The
 * imports need no `then`, because the router unwraps a default export.
 */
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
      { path: 'pages/list', loadComponent: () => import('./pages/wordpress-admin-pages-list.component') },
      { path: 'pages/add', loadComponent: () => import('./pages/wordpress-admin-pages-basic-add.component') },
      {
        path: 'pages/basic-edit/:pageId',
        // `editorOf` builds the addresses of this route and of `pages/edit` as text, and both
        // components read `pageId` by name, so a renamed path or parameter must change there too.
        loadComponent: () => import('./pages/wordpress-admin-pages-basic-edit.component'),
      },
      { path: 'pages/edit/:pageId', loadComponent: () => import('./pages/wordpress-admin-pages-edit.component') },
      { path: 'menu/list', loadComponent: () => import('./menu/wordpress-admin-menu-list.component') },
    ],
  },
] satisfies Routes;
