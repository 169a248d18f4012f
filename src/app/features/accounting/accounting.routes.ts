/*
 * Maps the addresses of the accounting area to its screens, all beneath one parent route that
 * carries the guard and the allowed roles. The frames with tabs or lists are imported directly,
 * while the pages inside them are loaded when first visited. Wherever an address stops at a frame,
 * a redirect picks the first page to show.
 */
import type { Route, Routes } from '@angular/router';
import { accountingRoles } from '@core/rights';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { AccountingComponent } from './accounting.component';
import { AccountingClientProviderListComponent } from './clients/client-list.component';
import { AccountingTransactionsComponent } from './movements/list/transactions.component';
import type { ViewName } from './movements/list/views';
import { AccountingSepaComponent } from './remittances/sepa.component';
import { AccountingBillingComponent } from './settings/billing.component';

/**
 * An empty path is a prefix of every address, so only a full match may redirect. The target has no
 * leading slash and is therefore relative: `clients` leads to `clients/list`, and from there to
 * `clients/list/clients`.
 */
const startAt = (redirectTo: string): Route => ({ path: '', pathMatch: 'full', redirectTo });

/**
 * These three objects are spread into several routes each, which then differ only in path and
 * data. The import is a function, so nothing is fetched until a route is opened.
 */
const movementList = { loadComponent: () => import('./movements/list/transactions-table.component') };
const movementPage = { loadComponent: () => import('./movements/edit/edit-page.component') };
const clientTable = { loadComponent: () => import('./clients/client-table.component') };

/**
 * The keys are the last part of the address, the values what the list receives as `positive` in
 * its route data. The two differ for unpaid movements: `transactions/unpaid-positive` passes
 * `unpay-positive`. `all` passes undefined.
 */
const views: Record<string, ViewName | undefined> = {
  all: undefined,
  positive: 'positive',
  negative: 'negative',
  pending: 'pending',
  paid: 'paid',
  unpaid: 'unpay',
  'pending-positive': 'pending-positive',
  'pending-negative': 'pending-negative',
  'paid-positive': 'paid-positive',
  'paid-negative': 'paid-negative',
  'unpaid-positive': 'unpay-positive',
  'unpaid-negative': 'unpay-negative',
};

/**
 * The router itself calls only `SequentialGuard`; the other two guards are plain entries in the
 * route's data. `transactions/create` and `transactions/edit/:id` are siblings of `transactions`,
 * not children, so they open without the list's frame around them.
 */
export default [
  {
    path: '',
    component: AccountingComponent,
    canActivate: [SequentialGuard],
    data: { guards: [RouteParamsGuard, RoleGuard], ...rolesAllowed(...accountingRoles) },
    children: [
      startAt('general'),
      {
        path: 'general',
        // Also the page for the bare address of the area, through the redirect above.
        loadComponent: () => import('./shared/general-revision.component'),
      },
      { path: 'config', loadComponent: () => import('./settings/settings-page.component') },
      {
        path: 'billing/:billingId',
        component: AccountingBillingComponent,
        children: [
          startAt('general'),
          { path: 'general', loadComponent: () => import('./settings/billing-info.component') },
        ],
      },
      { path: 'transactions/create', ...movementPage },
      { path: 'transactions/edit/:id', ...movementPage },
      {
        path: 'transactions',
        component: AccountingTransactionsComponent,
        children: [
          startAt('all'),
          ...Object.entries(views).map(([path, positive]) => ({
            path,
            data: { positive },
            ...movementList,
          })),
        ],
      },
      {
        path: 'clients',
        children: [
          startAt('list'),
          {
            path: 'create',
            data: { type: 'create' },
            // Opened by a route, the form finds no dialog around it, so it lays itself out as a
            // page and goes to the client list after saving.
            loadComponent: () => import('./clients/client-form.component'),
          },
          {
            path: 'list',
            component: AccountingClientProviderListComponent,
            children: [
              startAt('clients'),
              { path: 'clients', data: { clients: true }, ...clientTable },
              { path: 'users', data: { clients: false }, ...clientTable },
            ],
          },
        ],
      },
      {
        path: 'sepa',
        component: AccountingSepaComponent,
        children: [
          startAt('list'),
          { path: 'list', loadComponent: () => import('./remittances/sepa-list.component') },
          { path: 'element/:id', loadComponent: () => import('./remittances/sepa-element.component') },
        ],
      },
    ],
  },
] satisfies Routes;
