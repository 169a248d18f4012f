/*
 * Offers the payments routes as a plain array, equal to the table in payments.module.ts.
 */
import type { Routes } from '@angular/router';
import { accountingRoles } from '@core/rights';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { PaymentsDashboardComponent } from './payments-dashboard.component';
import { PaymentsComponent } from './payments.component';

/**
 * The outer route draws the frame, and the inner one, with the same empty path, fills its outlet
 * once RoleGuard agrees.
 */
export default [
  {
    path: '',
    component: PaymentsComponent,
    children: [
      {
        path: '',
        component: PaymentsDashboardComponent,
        canActivate: [RoleGuard],
        data: rolesAllowed(...accountingRoles),
      },
    ],
  },
] satisfies Routes;
