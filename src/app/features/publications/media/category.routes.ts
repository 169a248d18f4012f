/*
 * Maps a category's slug to a header component, in whose outlet the news, photos, videos or albums
 * appear. A bare slug redirects to the news. The three media pages share one component and differ
 * in the type given in their route data.
 */
import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { CategoryService } from '@core/services/category.service';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { noPage } from '@layout/guards/no-page';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { unlessHeld } from '@layout/guards/route-parameters';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { CategoryAllComponent } from './category-all.component';
import { CategoryLayoutComponent } from './category-layout.component';
import CategoryMediaComponent from '../shared/media/category-media.component';
import { PublicationCategoryComponent } from './publication-category.component';
import { VisibleCategoryGuard } from './visible-category.guard';

/**
 * The router takes the first match, so noPage stands before the parameter route, which accepts any
 * segment. VisibleCategoryGuard judges the category that the publications service holds when it
 * runs, so whatever stores that category has to run earlier.
 */
export default [
  {
    path: '',
    component: CategoryLayoutComponent,
    children: [
      noPage,
      {
        path: ':categorySlug',
        component: PublicationCategoryComponent,
        canActivate: [SequentialGuard],
        runGuardsAndResolvers: unlessHeld('categorySlug', () => inject(CategoryService).getCategorySlug()),
        data: { guards: [RouteParamsGuard, VisibleCategoryGuard, NavSchemeGuard] },
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'all' },
          { path: 'all', component: CategoryAllComponent },
          { path: 'photos', component: CategoryMediaComponent, data: { type: 'photos' } },
          { path: 'videos', component: CategoryMediaComponent, data: { type: 'videos' } },
          { path: 'album', component: CategoryMediaComponent, data: { type: 'album' } },
        ],
      },
    ],
  },
] satisfies Routes;
