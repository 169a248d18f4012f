/*
 * Exports the publication page's routes as a plain array, with the page for one `:pubId` inside
 * the layout's outlet.
 */
import type { Routes } from '@angular/router';
import { noPage } from '@layout/guards/no-page';
import { PrivatePublicationGuard } from '@layout/guards/private-publication.guard';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { PublicationIdComponent } from './publication-id.component';
import { PublicationLayoutComponent } from './publication-layout.component';

/**
 * Being the default export, the array can be lazy-loaded without unwrapping; `satisfies` checks it
 * without widening its type.
 */
export default [
  {
    path: '',
    component: PublicationLayoutComponent,
    children: [
      noPage,
      {
        path: ':pubId',
        component: PublicationIdComponent,
        canActivate: [SequentialGuard],
        data: { guards: [RouteParamsGuard, PrivatePublicationGuard] },
      },
    ],
  },
] satisfies Routes;
