import type { Routes } from '@angular/router';
import { ContentPageRedirectGuard } from '@layout/guards/content-page-redirect.guard';
import { noPage } from '@layout/guards/no-page';
import { WordpressPublicZaldekPagesComponent } from './public/wordpress-public-zaldek-pages.component';
import { WordpressPublicComponent } from './public/wordpress-public.component';

const page = { path: ':pageId', component: WordpressPublicZaldekPagesComponent };

/** The club's web pages, as visitors read them. */
export default [
  noPage,
  // The guard leads from any language version to its master page. A page without a master is shown under its own id.
  {
    path: 'page',
    component: WordpressPublicComponent,
    children: [noPage, { ...page, canActivate: [ContentPageRedirectGuard] }],
  },
  { path: 'pages', component: WordpressPublicComponent, children: [noPage, page] },
] satisfies Routes;
