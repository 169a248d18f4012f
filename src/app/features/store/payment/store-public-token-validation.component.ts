/*
 * Exchanges the token of a link for a signed form and posts it to the gateway without a click. A
 * missing token, or one that the platform rejects, ends in an error with a link home, while other
 * failures go to the load state. In the phone application no form is requested and the visitor is
 * led to the club's site. After a step back the form is held until the button is pressed, which
 * also fetches a new one.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, filter, of, throwError, throwIfEmpty } from 'rxjs';
import { environment } from '@environments/environment';
import { ApiPaymentService } from '@communications/api-payment.service';
import { errorStatus } from '@core/requests/api-error';
import { LinkToken } from '@core/services/link-token.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { GatewayFormComponent, isGatewayForm } from '../shared/gateway-form.component';
import { GatewayOnSiteComponent } from '../shared/gateway-on-site.component';
import { watchStepBack } from './step-back';

/** Leads from a mailed link to the card gateway's page on which a card is stored. */
@Component({
  selector: 'app-store-public-token-validation',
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
    @if (token === null || (redsysForm.hasValue() && !redsysForm.value())) {
      <app-alerts type="danger" mensaje="module.store.public.redsys_payment_error_token" />
      <a appLink="/">{{ 'global.navigation.home' | translate }}</a>
    } @else if (sitePage) {
      <app-gateway-on-site [page]="sitePage" />
    } @else {
      @if (!redsysForm.error()) {
        <app-alerts
          type="info"
          [mensaje]="
            stepBack.cameBack() ? 'module.store.gateway_hint' : 'module.store.public.redsys_payment_token_generation'
          "
        />
      }
      @if (!redsysForm.hasValue() || redsysForm.isLoading()) {
        <app-load-state [of]="redsysForm" />
      } @else {
        @if (!stepBack.cameBack()) {
          <app-gateway-form hidden [fields]="redsysForm.value()!" />
        }
        <button matButton="filled" type="button" (click)="stepBack.goOn()">
          {{
            (stepBack.cameBack() ? 'module.store.public.continue' : 'module.store.public.continue_not_loaded')
              | translate
          }}
        </button>
      }
    }
  `,
  styleUrl: './payment-page.scss',
})
export class StorePublicTokenValidationComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);

  /**
   * `LinkToken` is asked only if the query has no `token` at all; an empty one counts as present.
   */
  protected readonly token =
    inject(ActivatedRoute).snapshot.queryParamMap.get('token') ?? inject(LinkToken).of('token');
  protected readonly sitePage =
    environment.app && `/store/validation/token?token=${encodeURIComponent(this.token ?? '')}`;
  /** The value is null if the platform does not know the token: another try would not help. */
  protected readonly redsysForm = rxResource({
    // Stays undefined, and the resource idle, in the application or without a token.
    params: () => (this.sitePage ? undefined : (this.token ?? undefined)),
    // An answer that lacks a form field is filtered out, and `throwIfEmpty` makes that an error. A
    // status of 400 or 404 becomes null, while a 500 is thrown on to the load state, where it does
    // not pass for a bad token. The filter must stay before `catchError`, since it would drop the
    // null.
    stream: ({ params: token }) =>
      this.apiPaymentService.generateRedsysForm(token).pipe(
        filter(isGatewayForm),
        throwIfEmpty(),
        catchError((error) => ([400, 404].includes(errorStatus(error)) ? of(null) : throwError(() => error))),
      ),
  });
  /**
   * The value survives a reload, so the template also checks `isLoading()`; the form component is
   * then created anew and submits the fresh fields.
   */
  protected readonly stepBack = watchStepBack(() => this.redsysForm.reload());
}
