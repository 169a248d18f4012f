import { inject } from '@angular/core';
import type { CanActivateFn, Routes } from '@angular/router';
import { ClubsService } from '@core/services/clubs.service';
import { noPage } from '@layout/guards/no-page';
import { Refusal } from '@layout/guards/refusal.service';
import { StorePublicPaymentMovementComponent } from './payment/store-public-payment-movement.component';
import { StorePublicTokenValidationComponent } from './payment/store-public-token-validation.component';

/** On a host of no club the payment would seem to be gone. Whoever signs in there tells the club. */
const needsClub: CanActivateFn = () => !!inject(ClubsService).getClubData() || inject(Refusal).signIn();

/** The pages that payment links open. They need no sign-in. */
export default [
  noPage,
  { path: 'validation/token', canActivate: [needsClub], component: StorePublicTokenValidationComponent },
  { path: 'payment/movement', canActivate: [needsClub], component: StorePublicPaymentMovementComponent },
] satisfies Routes;
