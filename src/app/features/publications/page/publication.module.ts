/*
 * Registers the publication page as child routes, with the page for one `:pubId` shown inside the
 * layout component.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { noPage } from '@layout/guards/no-page';
import { PrivatePublicationGuard } from '@layout/guards/private-publication.guard';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { PublicationIdComponent } from './publication-id.component';
import { PublicationLayoutComponent } from './publication-layout.component';

/**
 * The first child that matches wins, so `noPage` is tried before `:pubId`, which takes any single
 * segment. The router itself runs only SequentialGuard here; the guards in `data` are plain values
 * to it.
 */
const routes = [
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
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PublicationModule {}
