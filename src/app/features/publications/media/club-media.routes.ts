/*
 * Maps the club's photos and videos to two sections under one layout, each with its own header
 * component around the media pages. Redirects lead from the bare path to the photos, and from a
 * bare section to its page with everything.
 */
import type { Routes } from '@angular/router';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import CategoryMediaComponent from '../shared/media/category-media.component';
import { ClubMediaComponent } from './club-media.component';
import { PublicationCategoryComponent } from './publication-category.component';

/**
 * The type of a section has to be a key of the titles in PublicationCategoryComponent, while the
 * type of a page inside it names the media to list.
 */
export default [
  {
    path: '',
    component: ClubMediaComponent,
    canActivate: [RouteParamsGuard, NavSchemeGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'photos' },
      {
        path: 'photos',
        component: PublicationCategoryComponent,
        data: { type: 'Fotos' },
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'all' },
          { path: 'all', component: CategoryMediaComponent, data: { type: 'photos', filter: 'club' } },
          { path: 'album', component: CategoryMediaComponent, data: { type: 'album', filter: 'club' } },
        ],
      },
      {
        path: 'videos',
        component: PublicationCategoryComponent,
        data: { type: 'Videos' },
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'all' },
          { path: 'all', component: CategoryMediaComponent, data: { type: 'videos', filter: 'club' } },
        ],
      },
    ],
  },
] satisfies Routes;
