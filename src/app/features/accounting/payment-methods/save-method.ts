/*
 * Turns the values of the payment method form into the body for one method, then sends that body
 * through the matching call of the API. Both steps must get the same method code, because the
 * casts in saveMethod check nothing at run time. The stored settings matter just for the two
 * methods with a secret key, where an empty field means that the loaded key is kept.
 */
import type { Observable } from 'rxjs';
import type { ApiPaymentService } from '@communications/api-payment.service';
import type {
  CashConfig,
  DomConfig,
  GlobaTalentConfig,
  PaymentMethodConfigRecord,
  RedsysConfig,
  StripeConfig,
  TransferConfig,
} from '@core/records';
import type { MethodValues } from './method-form';
import type { PaymentMethodRow } from './method-list';

/**
 * Ties each method code to its body. MethodBody is the plain union of them and no longer knows the
 * code, hence the casts in saveMethod.
 */
interface Bodies {
  CAS: CashConfig;
  TRA: TransferConfig;
  DOM: DomConfig;
  GBT: GlobaTalentConfig;
  RDS: RedsysConfig;
  STR: StripeConfig;
}
export type MethodBody = Bodies[keyof Bodies];

/** Returns a secret key as it goes back untouched. Some platforms only send a mask, which must not replace the key. */
export const untouchedKey = (loaded: string | null | undefined) =>
  loaded && /[*•●]/.test(loaded) ? undefined : loaded;

/** How a question names the keys of a method. It only shows whether there is a new secret one. */
export const keyWords = {
  labels: { keys: 'module.payment.config-keys' },
  texts: {
    keys: (value: unknown) => {
      const { stripePublic, stripeSecret, merchantCode, merchantKey } = value as Partial<MethodValues['keys']>;
      // A public key "pk" with a new secret one gives "pk ••••". Empty parts are filtered out
      // first, so that no stray blank remains.
      return [stripePublic || merchantCode, (stripeSecret || merchantKey) && '••••'].filter(Boolean).join(' ');
    },
  },
};

/** Returns the whole body that saves a method, since the platform replaces its settings. */
export function methodBody(
  method: PaymentMethodRow['type'],
  values: MethodValues,
  stored: PaymentMethodConfigRecord | undefined,
): MethodBody {
  const { name, description, active, useToken, keys } = values;
  // Whoever copies a key easily copies a blank with it.
  const [merchantCode, stripePublic] = [keys.merchantCode, keys.stripePublic].map((key) => key?.trim() ?? null);
  // The id is added after the entry's own fields, so that no entry can replace it.
  const each = <Entry>(entryOf: (account: MethodValues['savings'][number]) => Entry) =>
    values.savings.map((account) => ({ ...entryOf(account), id: account.id }));

  switch (method) {
    case 'CAS':
      return { name, description, active };
    case 'TRA':
      return { name, description, savings: each(({ allow }) => ({ allowTransfer: !!allow })), active };
    case 'DOM': {
      // Here allow goes out as it is. An untouched account without an IBAN has undefined, which !!
      // would turn into an explicit false.
      const savings = each(({ allow, bankIdentifier, document: file }) => ({ allowDom: allow, bankIdentifier, file }));
      return { name, description, savings, active };
    }
    case 'GBT': {
      const savings = each(({ allow, document: file }) => ({ allowGlobaTalent: !!allow, file }));
      return { name, description: description ?? '', savings, active };
    }
    case 'RDS': {
      const savings = each(({ allow }) => ({ allowRedsys: !!allow }));
      // A typed key wins: " abc " is sent as "abc". An empty or blank field falls back to the
      // stored key, which goes back whole, or as undefined if it is a mask.
      const merchantKey = keys.merchantKey.trim() || untouchedKey(stored?.merchantKey);
      return { name, description, active: true, merchantCode, merchantKey, useToken, savings };
    }
    case 'STR': {
      const savings = each(({ allow, stripeClientId }) => ({ allowStripe: !!allow, stripeClientId }));
      // The same key is called stripeSecretKey in the stored settings and stripeSecret in the form
      // and the body.
      const stripeSecret = keys.stripeSecret.trim() || untouchedKey(stored?.stripeSecretKey);
      return { name, description, savings, active, stripePublic, stripeSecret };
    }
  }
}

export function saveMethod(
  api: ApiPaymentService,
  method: PaymentMethodRow['type'],
  body: MethodBody,
): Observable<unknown> {
  switch (method) {
    case 'CAS':
      return api.saveCashConfig(body);
    case 'TRA':
      return api.saveTransferConfig(body as TransferConfig);
    case 'DOM':
      return api.saveDomConfig(body as DomConfig);
    case 'GBT':
      return api.saveGlobaTalentConfig(body as GlobaTalentConfig);
    case 'RDS':
      return api.saveRedsysConfig(body as RedsysConfig);
    case 'STR':
      return api.saveStripeConfig(body as StripeConfig);
  }
}
