/*
 * Takes the token from the `data` query parameter, fetches the checkout and reduces it to one
 * `outcome`: a refusal, a signed form that posts itself to the gateway, or nothing while the load
 * state shows. In the phone application a link with a token makes no request but offers the same
 * page on the club's site. After a step back the form waits for a click, and each renewal asks for
 * the checkout again, so a movement paid meanwhile can be refused.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { environment } from '@environments/environment';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CardGatewayForm, PaymentCheckout } from '@communications/api-payment.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { GatewayFormComponent, isGatewayForm } from '../shared/gateway-form.component';
import { GatewayOnSiteComponent } from '../shared/gateway-on-site.component';
import { watchStepBack } from './step-back';

const noToken = 'module.store.public.data_error_checkout_no_token';
const notPayable = 'module.store.public.data_error_checkout_no_valid_movement';
const paid = 'module.store.public.data_error_checkout_paid';
const refusals: Partial<Record<string, string>> = {
  ALREADYPAID: paid,
  NOVALIDTOKEN: noToken,
};

/**
 * An error with the code `ALREADYPAID` gives the refusal `paid`, which the template shows as a
 * success; an unlisted or missing code gives `notPayable`. A missing type passes as if it were
 * RDS. An answer without its signed fields throws, so the resource fails and the load state
 * appears instead of a refusal.
 */
function outcomeOf(checkout: PaymentCheckout): { refusal?: string; form?: CardGatewayForm } {
  if (checkout.error) return { refusal: refusals[checkout.code ?? ''] ?? notPayable };
  if (checkout.type && checkout.type !== 'RDS') return { refusal: notPayable };
  if (!isGatewayForm(checkout)) throw new Error('The checkout has no signed form');
  return { form: checkout };
}

/** Leads from a mailed link to the card gateway's page on which a movement is paid. */
@Component({
  selector: 'app-store-public-payment-movement',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    GatewayFormComponent,
    GatewayOnSiteComponent,
    LoadStateComponent,
    MatButton,
    TranslatePipe,
  ],
  template: `
    <h1>{{ 'module.store.checkout_title' | translate }}</h1>
    @if (outcome().refusal; as refusal) {
      <app-alerts [type]="refusal === paid ? 'success' : 'danger'" [mensaje]="refusal" />
      <a appLink="/">{{ 'global.navigation.home' | translate }}</a>
    } @else if (sitePage) {
      <app-gateway-on-site [page]="sitePage" />
    } @else if (outcome().form; as form) {
      @if (!stepBack.cameBack()) {
        <app-gateway-form hidden [fields]="form" />
      }
      <button matButton="filled" type="button" (click)="stepBack.goOn()">
        {{ 'module.store.public.continue' | translate }}
      </button>
      <app-alerts
        type="info"
        [mensaje]="stepBack.cameBack() ? 'module.store.gateway_hint' : 'module.store.public.wait_redirect'"
      />
    } @else {
      <app-load-state [of]="paymentData" />
    }
  `,
  styleUrl: './payment-page.scss',
})
export class StorePublicPaymentMovementComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly token = inject(ActivatedRoute).snapshot.queryParamMap.get('data');

  protected readonly paid = paid;
  /**
   * Falsy outside the application, which lets the request run. The token is encoded because a
   * character such as `&` or `+` would change the query.
   */
  protected readonly sitePage =
    environment.app && `/store/payment/movement?data=${encodeURIComponent(this.token ?? '')}`;
  protected readonly paymentData = rxResource({
    // Undefined params keep a resource idle, so nothing is requested in the application or without
    // a token.
    params: () => (this.sitePage ? undefined : (this.token ?? undefined)),
    stream: ({ params: token }) => this.apiPaymentService.generatePaymentForm(token).pipe(map(outcomeOf)),
  });
  protected readonly stepBack = watchStepBack(() => this.paymentData.reload());
  /**
   * A reload keeps the old value while it runs, so `isLoading()` has to hide it. That also removes
   * the form component, which submits only on its first render: the new answer creates it afresh
   * and thereby sends it.
   */
  protected readonly outcome = computed<ReturnType<typeof outcomeOf>>(() => {
    if (this.token === null) return { refusal: noToken };
    return this.paymentData.hasValue() && !this.paymentData.isLoading() ? this.paymentData.value() : {};
  });
}
