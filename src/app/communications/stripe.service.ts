import { DOCUMENT, inject, Injectable } from '@angular/core';
import type {
  PaymentMethodResult,
  Stripe,
  StripeCardElement,
  StripeElementClasses,
  StripeElementStyle,
} from '@stripe/stripe-js';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import type { Id } from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';
import { ApiPaymentService } from './api-payment.service';
import type { CardRecord } from './api-payment.service';

/** Returned instead of a result if the club has no key for the card processor. */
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

/** The languages of the application in which the processor can write its card field. */
const cardLanguages = ['de', 'el', 'en', 'es', 'fi', 'fr', 'it', 'nb', 'pt', 'ru', 'sv'] as const;

/** The card processor's browser SDK. It loads with the first card screen and uses the current club's key. */
@Injectable({ providedIn: 'root' })
export class StripeService {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly document = inject(DOCUMENT);
  /** Shared by all open screens, because a card field only works with the SDK instance that created it. */
  private kit: Promise<Stripe | null> | null = null;

  constructor() {
    onClubChange(() => this.forgetKit());
  }

  /** Call it when the club's key has changed, or payments would still go to the old account. */
  forgetKit(): void {
    this.kit = null;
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

  /** Mounts a card input in the element that matches the selector. */
  async createCardForm(
    selector: string,
    classes: StripeElementClasses = {},
    style = cardStyle,
  ): Promise<StripeCardElement | MissingKey> {
    const kit = await this.getStripe();
    if ('error' in kit) return kit;
    const card = kit.elements({ locale: this.cardLanguage() }).create('card', { classes, style });
    card.mount(selector);
    return card;
  }

  /** A declined card resolves with `error` instead of rejecting. */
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
    // The loader uses a kit that the page already has, and otherwise fetches the processor's own.
    if (environment.scripts.cardKit) await this.addKit(environment.scripts.cardKit);
    else loadStripe.setLoadParameters({ advancedFraudSignals: false });
    return loadStripe(key);
  }

  /** Without one, the field would use the browser's language. The languages that are missing are all spoken in Spain. */
  private cardLanguage(): (typeof cardLanguages)[number] {
    const { lang } = this.document.documentElement;
    return cardLanguages.find((one) => lang.startsWith(one)) ?? 'es';
  }

  private async addKit(src: string): Promise<void> {
    if (this.document.defaultView?.Stripe) return;
    await new Promise((onload, onerror) => {
      this.document.head.append(Object.assign(this.document.createElement('script'), { src, onload, onerror }));
    });
  }
}
