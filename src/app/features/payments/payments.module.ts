/*
 * Offers the payments routes as an Angular module, with the dashboard inside the payments frame
 * and behind a role guard.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { accountingRoles } from '@core/rights';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { PaymentsDashboardComponent } from './payments-dashboard.component';
import { PaymentsComponent } from './payments.component';

/**
 * The guard and its roles belong to the child route. payments.routes.ts holds the same table, so a
 * change here is needed there too if both are to agree.
 */
const routes: Routes = [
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
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PaymentsModule {}
