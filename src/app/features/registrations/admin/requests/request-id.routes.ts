import type { Routes } from '@angular/router';

/** The pages of one request. They are shown in the outlet of its tab, `RequestIdComponent`. */
export default [
  { path: '', pathMatch: 'full', redirectTo: 'info' },
  {
    path: 'info',
    loadComponent: () => import('../../shared/requests/request-detail.component'),
  },
  { path: 'payment-info', loadComponent: () => import('./payment/payment-info.component') },
  {
    path: 'transactions',
    data: { isRequest: true, page: 'admin' },
    loadComponent: () => import('@features/accounting/movements/list/transactions-table-info.component'),
  },
] satisfies Routes;
