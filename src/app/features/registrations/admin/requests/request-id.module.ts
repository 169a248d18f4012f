import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';

const placeholder = () => import('@features/placeholder/placeholder.module').then((m) => m.PlaceholderModule);

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'info' },
  {
    path: 'info',
    loadComponent: () =>
      import('../../shared/request-detail/registrations-request-id.component').then(
        (m) => m.RegistrationsRequestIdComponent,
      ),
  },
  { path: 'payment-info', loadChildren: placeholder },
  {
    path: 'transactions',
    data: { isRequest: true, page: 'admin' },
    loadComponent: () =>
      import('@features/accounting/shared/transactions-table-info.component').then(
        (m) => m.AccountingTransactionsTableInfoComponent,
      ),
  },
  { path: 'validate', loadChildren: placeholder },
];

/** The pages of one request. They are shown in the outlet of its tab, `RequestIdComponent`. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class RequestIdModule {}
