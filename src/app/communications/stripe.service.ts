import { inject, Injectable } from '@angular/core';
import type {
  PaymentMethodResult,
  Stripe,
  StripeCardElement,
  StripeElementClasses,
  StripeElementStyle,
} from '@stripe/stripe-js';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import type { Id } from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';
import { ApiPaymentService } from './api-payment.service';
import type { CardRecord } from './api-payment.service';

/** In place of a result when the club has no key for the card processor. */
export interface MissingKey {
  error: true;
  code: 'NOSTRIPEPK';
}

const cardStyle: StripeElementStyle = {
  base: {
    iconColor: '#c4f0ff',
    color: '#000',
    fontWeight: '500',
    fontFamily: 'Roboto, Open Sans, Segoe UI, sans-serif',
    fontSize: '16px',
    fontSmoothing: 'antialiased',
    ':-webkit-autofill': { color: '#000' },
    '::placeholder': { color: '#000' },
  },
  invalid: { iconColor: '#FFC7EE', color: '#FFC7EE' },
};

/** The card processor's browser kit: it is loaded with the first card screen, with the key of the current club. */
@Injectable({ providedIn: 'root' })
export class StripeService {
  private readonly apiPaymentService = inject(ApiPaymentService);
  /** Screens that open together share it: a card can only be used with the kit that drew its field. */
  private kit: Promise<Stripe | null> | null = null;

  constructor() {
    onClubChange(() => (this.kit = null));
  }

  async getStripe(): Promise<Stripe | MissingKey> {
    const kit = (this.kit ??= this.start());
    let started: Stripe | null = null;
    try {
      started = await kit;
      return started ?? { error: true, code: 'NOSTRIPEPK' };
    } finally {
      if (!started && this.kit === kit) this.kit = null;
    }
  }

  /** Puts the entry of a card into the element that the selector names. */
  async createCardForm(
    selector: string,
    classes: StripeElementClasses = {},
    style = cardStyle,
  ): Promise<StripeCardElement | MissingKey> {
    const kit = await this.getStripe();
    if ('error' in kit) return kit;
    const card = kit.elements().create('card', { classes, style });
    card.mount(selector);
    return card;
  }

  /** A refused card is an answer with `error`. */
  async createPaymentMethod(card: StripeCardElement): Promise<PaymentMethodResult | MissingKey> {
    const kit = await this.getStripe();
    return 'error' in kit ? kit : kit.createPaymentMethod({ type: 'card', card, billing_details: {} });
  }

  getStripeUserInfo(user: Id): Observable<{ paymentMethod?: CardRecord }> {
    return this.apiPaymentService.getUserPaymentMethod(user);
  }

  getStripeUserInfoFromCode(code: string): Observable<{ paymentMethod?: CardRecord }> {
    return this.apiPaymentService.getUserPaymentMethodFromCode(code);
  }

  private async start(): Promise<Stripe | null> {
    const key = await firstValueFrom(this.apiPaymentService.getPublicStripe());
    if (!key) return null;
    const { loadStripe } = await import('@stripe/stripe-js/pure');
    loadStripe.setLoadParameters({ advancedFraudSignals: false });
    return loadStripe(key);
  }
}
