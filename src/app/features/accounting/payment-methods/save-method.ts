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
import type { AccountEntry, MethodValues } from './method-form';
import type { PaymentMethodRow } from './method-list';

interface Bodies {
  CAS: CashConfig;
  TRA: TransferConfig;
  DOM: DomConfig;
  GBT: GlobaTalentConfig;
  RDS: RedsysConfig;
  STR: StripeConfig;
}
export type MethodBody = Bodies[keyof Bodies];

const each = <Entry>(accounts: readonly AccountEntry[], entryOf: (account: AccountEntry) => Entry) =>
  accounts.map((account) => ({ ...entryOf(account), id: account.saving.id }));

/** Returns a secret key as it goes back untouched. Some platforms only send a mask, which must not replace the key. */
export const untouchedKey = (loaded: string | null | undefined) =>
  loaded && /[*•●]/.test(loaded) ? undefined : loaded;

/** Returns the whole body that saves a method, since the platform replaces its settings. */
export function methodBody(
  method: PaymentMethodRow['type'],
  values: MethodValues,
  accounts: readonly AccountEntry[],
  loaded: PaymentMethodConfigRecord | undefined,
): MethodBody {
  const { name, description, active, merchantCode, useToken, stripePublic } = values;

  switch (method) {
    case 'CAS':
      return { name, description, active };
    case 'TRA': {
      const savings = each(accounts, ({ isTicked }) => ({ allowTransfer: isTicked }));
      return { name, description, savings, active };
    }
    case 'DOM': {
      // The value of a form leaves out a box that cannot be ticked.
      const savings = each(accounts, ({ form, document }) => ({
        allowDom: form.value.allow,
        bankIdentifier: form.controls.bankIdentifier.value,
        file: document(),
      }));
      return { name, description, savings, active };
    }
    case 'GBT': {
      const savings = each(accounts, ({ isTicked, document }) => ({ allowGlobaTalent: isTicked, file: document() }));
      return { name, description: description ?? '', savings, active };
    }
    case 'RDS': {
      const savings = each(accounts, ({ isTicked }) => ({ allowRedsys: isTicked }));
      const merchantKey = values.merchantKey || untouchedKey(loaded?.merchantKey);
      return { name, description, active: true, merchantCode, merchantKey, useToken, savings };
    }
    case 'STR': {
      const savings = each(accounts, ({ isTicked, form }) => ({
        allowStripe: isTicked,
        stripeClientId: form.controls.stripeClientId.value,
      }));
      const stripeSecret = values.stripeSecret || untouchedKey(loaded?.stripeSecretKey);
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
