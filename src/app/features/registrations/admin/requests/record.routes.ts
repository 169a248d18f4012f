import type { Routes } from '@angular/router';
import { recordRoute } from '@layout/table-tabs/record-route';

/** The records that both the received requests and the list of registrations open in a tab. */
export const requestAndUserRoutes: Routes = [
  // A validation reads the whole order by itself. A parameter called `requestId` would make it wait for its request first.
  recordRoute({
    path: 'request/:id/validate',
    loadChildren: () => import('../validation/validation.routes'),
  }),
  recordRoute({
    path: 'request/:requestId',
    loadChildren: () => import('./request-id.routes'),
  }),
  recordRoute({
    path: 'user/:username',
    loadChildren: () => import('@features/users/user-info.routes'),
  }),
];
