/*
 * Registers the child routes of one request through an NgModule. The pages are imported lazily, so
 * their code is fetched when one of them is first opened.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';

/**
 * An empty path is a prefix of any address, so the redirect to `info` needs `pathMatch: 'full'`.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'info' },
  {
    path: 'info',
    loadComponent: () =>
      import('../../shared/request-detail/registrations-request-id.component').then(
        (m) => m.RegistrationsRequestIdComponent,
      ),
  },
  {
    path: 'payment-info',
    loadComponent: () =>
      import('./payment/payment-info.component').then((m) => m.RegistrationRequestIdPaymentInfoComponent),
  },
  {
    path: 'transactions',
    data: { isRequest: true, page: 'admin' },
    loadComponent: () =>
      import('@features/accounting/shared/transactions-table-info.component').then(
        (m) => m.AccountingTransactionsTableInfoComponent,
      ),
  },
  {
    path: 'validate',
    // Loads a module instead of a component: the addresses below `validate` are matched by its own
    // routes.
    loadChildren: () => import('../validation/validation.module').then((m) => m.RegistrationsIdValidateModule),
  },
];

/** The pages of one request. They are shown in the outlet of its tab, `RequestIdComponent`. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class RequestIdModule {}
