/*
 * Maps the news admin addresses to pages that are loaded on first visit. All of them sit below one
 * guarded layout, which is imported directly, and the permissions add a stricter guard and child
 * routes of their own. Empty paths redirect to the list, or to the role table within the
 * permissions.
 */
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { PublicationAdminLayoutComponent } from './publication-admin-layout.component';

/** The admin routes of the club's news: publications, categories, reported comments and permissions. */
export default [
  {
    path: '',
    component: PublicationAdminLayoutComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'list' },
      {
        path: 'list',
        // The router takes the default export of the module, so each page loaded this way must
        // have one.
        loadComponent: () => import('./list/publication-admin.component'),
      },
      { path: 'categories', loadComponent: () => import('./categories/publication-category-admin.component') },
      { path: 'commentList', loadComponent: () => import('./comments/comment-admin.component') },
      {
        // Editors are subject to these permissions, so they may not change them.
        path: 'permissions',
        canActivate: [RoleGuard],
        data: rolesAllowed('SDM', 'ADM'),
        // The outer guard applies here as well: its list includes EDI, but the list of this route
        // does not.
        loadComponent: () => import('./permissions/publication-permissions.component'),
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'role' },
          { path: 'role', loadComponent: () => import('./permissions/role-permissions.component') },
          { path: 'user', loadComponent: () => import('./permissions/user-permissions.component') },
        ],
      },
    ],
  },
] satisfies Routes;
