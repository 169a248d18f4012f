/*
 * Maps the shop administration: the bare path leads to the product list inside the tabs, and the
 * wizard opens outside them. `product/new` stands before `product/:productId`, which would
 * otherwise take `new` as an id.
 */
import type { Routes } from '@angular/router';
import { StoreAdminProductListComponent } from './admin/store-admin-product-list.component';
import { StoreAdminComponent } from './admin/store-admin.component';

const wizard = { loadComponent: () => import('./wizard/store-create-product.component') };

/** The list of the shop's products and the product wizard. */
export default [
  {
    path: '',
    component: StoreAdminComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'products' },
      { path: 'products', component: StoreAdminProductListComponent },
    ],
  },
  { path: 'product/new', ...wizard },
  { path: 'product/:productId', ...wizard },
] satisfies Routes;
