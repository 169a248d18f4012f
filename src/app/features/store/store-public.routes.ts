import type { Routes } from '@angular/router';
import { noPage } from '@layout/guards/no-page';
import { StorePublicPaymentMovementComponent } from './payment/store-public-payment-movement.component';
import { StorePublicTokenValidationComponent } from './payment/store-public-token-validation.component';

/** The pages that payment links open. They need no sign-in. */
export default [
  noPage,
  { path: 'validation/token', component: StorePublicTokenValidationComponent },
  { path: 'payment/movement', component: StorePublicPaymentMovementComponent },
] satisfies Routes;
