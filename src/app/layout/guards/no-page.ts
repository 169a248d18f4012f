import type { Route } from '@angular/router';
import { PageNotFoundGuard } from './page-not-found.guard';

/** For an area whose URL is no page by itself. Without it, the URL would open an empty page. */
export const noPage: Route = { path: '', pathMatch: 'full', canActivate: [PageNotFoundGuard], children: [] };
