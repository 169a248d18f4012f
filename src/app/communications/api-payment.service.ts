import { Injectable } from '@angular/core';
import type { PaymentMethod } from '@stripe/stripe-js';
import { catchError, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { Base64Text } from '@core/base64-text';
import type { EncipheredPayload } from '@core/encipher';
import type {
  CashConfig,
  DomConfig,
  GlobaTalentConfig,
  Id,
  Json,
  Money,
  PaymentMethodCode,
  PaymentMethodConfigRecord,
  RedsysConfig,
  StripeAccount,
  StripeConfig,
  TransactionRecord,
  TransferConfig,
} from '@core/records';
import { ApiClient, at, handleError, query } from './rest';

/** The platform reports a refused payment in a successful response, so check `error` first. */
export interface Refusable {
  error?: boolean;
  code?: string;
}

/** A card as the card processor describes it. */
export type CardRecord = Json & { id: string; card?: { brand: string; last4: string } };

/** The message "BADSTRIPE" means that the card processor rejected the club's keys. */
export interface StripeAccounts {
  error: boolean;
  message?: string;
  data?: StripeAccount[];
}

/** The form fields that the browser posts to the card gateway. */
export interface CardGatewayForm {
  Ds_MerchantParameters: string;
  Ds_Signature: string;
}

/** Codes: ALREADYPAID, NOVALIDTOKEN, NOVALIDMOVEMENT. */
export type PaymentCheckout = Refusable &
  Partial<CardGatewayForm> & { type?: string; movement?: Pick<TransactionRecord, 'concept' | 'value'> };

/** Without a secret key, the stored one stays. */
export interface CardKeys {
  allowStripe: boolean;
  stripePublic: string;
  stripeSecret?: string | null;
}

export interface PurchaseLine {
  priceId: Id;
  paymentMethod: PaymentMethodCode;
  amount: Money;
}

export interface PurchaseAnswer {
  purchase: { id: Id };
  stripeOperations: Json[];
  paymentMethod: Json;
}

/** A club's payment methods, users' cards, and payments. */
@Injectable({ providedIn: 'root' })
export class ApiPaymentService extends ApiClient {
  makePayPalOrder(order: Json): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/payment/paypal/order`, order);
  }

  getPaymentConfig(): Observable<PaymentMethodConfigRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/payment/config`);
  }

  getPaymentConfigAsMap(): Observable<Map<PaymentMethodCode, PaymentMethodConfigRecord>> {
    return this.rest.raw
      .get<PaymentMethodConfigRecord[] | null>(at`/clubs/${this.club}/payment/config`)
      .pipe(map((methods) => new Map((methods || []).map((method) => [method.code, method]))));
  }

  getStripeAccounts(): Observable<StripeAccounts> {
    return this.rest.get(at`/clubs/${this.club}/payment/config/stripe/accounts`);
  }

  /** Returns the public key for the card processor's SDK, or "" if the club has none. */
  getPublicStripe(): Observable<string> {
    return this.rest.silentRaw.get<string | null>(at`/clubs/${this.club}/payment/config/stripe/public`).pipe(
      map((key) => Base64Text.decode(key ?? '')),
      catchError(handleError),
    );
  }

  savePaymentConfig(config: CardKeys): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/config`, config);
  }

  getUserPaymentMethod(user: Id): Observable<{ paymentMethod?: CardRecord }> {
    return this.rest.get(at`/clubs/${this.club}/payment/stripe/accounts/${user}`);
  }

  getUserPaymentMethodFromCode(code: string): Observable<{ paymentMethod?: CardRecord }> {
    return this.rest.get(at`/clubs/${this.club}/payment/stripe/accountsFromCode/${code}`);
  }

  saveUserPaymentMethod(body: { data: CardRecord }, owner: Id): Observable<Refusable> {
    return this.rest.set(at`/clubs/${this.club}/payment/stripe/accounts/link/${owner}`, body);
  }

  saveStripeConfig(config: StripeConfig): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/stripe/config`, config);
  }

  saveCashConfig(config: CashConfig): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/cash/config`, config);
  }

  saveDomConfig(config: DomConfig): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/dom/config`, config);
  }

  saveGlobaTalentConfig(config: GlobaTalentConfig): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/globaTalent/config`, config);
  }

  saveTransferConfig(config: TransferConfig): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/transfer/config`, config);
  }

  saveRedsysConfig(config: RedsysConfig): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/payment/redsys/config`, config);
  }

  saveRedsysCard(owner: Id, card: EncipheredPayload): Observable<Refusable & { paymentMethod?: Json }> {
    return this.rest.set(at`/clubs/${this.club}/payment/redsys/accounts/link/${owner}`, { card });
  }

  /** Returns the gateway form for paying a payment link. */
  generateRedsysForm(token?: string | null): Observable<CardGatewayForm> {
    return this.rest.get(at`/clubs/${this.club}/payment/redsys/form${query({ token: token ?? 'null' })}`);
  }

  /** Returns the gateway form for linking a card. */
  generateRedsysFormById(owner?: Id | null): Observable<CardGatewayForm> {
    return this.rest.get(at`/clubs/${this.club}/payment/redsys/form${query({ id: owner ?? 'null' })}`);
  }

  generatePaymentForm(data: string): Observable<PaymentCheckout> {
    return this.rest.get(at`/clubs/${this.club}/payment/checkout${query({ id: data })}`);
  }

  generateRedsysInfo(body: Json): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/payment/redsys`, body);
  }

  /** Makes a purchase of one minor unit to test the card processor. */
  getTest(): Observable<PurchaseAnswer> {
    return this.getBuyAndPostPayment({ purchases: [{ priceId: '1', paymentMethod: 'STR', amount: 1 }] });
  }

  getBuyAndPostPayment(purchase: { purchases: PurchaseLine[] }): Observable<PurchaseAnswer> {
    return this.rest.post(at`/clubs/${this.club}/shop/buy`, purchase);
  }

  /** `data` is the card processor's payment method; `save` stores it for later payments. */
  sendCheckOutData(
    data: PaymentMethod | CardRecord,
    purchases: PurchaseAnswer['stripeOperations'],
    purchaseId: Id | number = 0,
    save = false,
    originalData: PurchaseAnswer['paymentMethod'] | null = null,
  ): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/shop/payment/pay`, {
      data: asBase64(data),
      purchases: asBase64(purchases),
      save,
      originalData,
      purchaseId,
    });
  }
}

/** Base64 of the UTF-8 bytes of the record's JSON. */
function asBase64(record: object): string {
  const bytes = new TextEncoder().encode(JSON.stringify(record));
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}
