/*
 * Binds the two payment pages to `validation/token` and `payment/movement`. The components build
 * links to these paths under `/store` for the club's site, so a renamed path has to change there
 * too.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { noPage } from '@layout/guards/no-page';
import { StorePublicPaymentMovementComponent } from './payment/store-public-payment-movement.component';
import { StorePublicTokenValidationComponent } from './payment/store-public-token-validation.component';

const routes: Routes = [
  noPage,
  { path: 'validation/token', component: StorePublicTokenValidationComponent },
  { path: 'payment/movement', component: StorePublicPaymentMovementComponent },
];

/** The pages that payment links open. They need no sign-in. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class StorePublicModule {}
