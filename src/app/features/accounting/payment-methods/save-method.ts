import type { Observable } from 'rxjs';
import type { ApiPaymentService } from '@communications/api-payment.service';
import type { PaymentMethodConfigRecord, StripeConfig } from '@core/records';
import type { AccountEntry, methodForm } from './method-form';
import type { PaymentMethodRow } from './method-list';

type Values = ReturnType<ReturnType<typeof methodForm>['getRawValue']>;

const each = <Entry>(accounts: readonly AccountEntry[], entryOf: (account: AccountEntry) => Entry) =>
  accounts.map((account) => ({ ...entryOf(account), id: account.saving.id }));

/** Saves a payment method. A secret that was not typed goes back as `loaded` holds it: the key, a mask or nothing. */
export function saveMethod(
  api: ApiPaymentService,
  method: Exclude<PaymentMethodRow['type'], 'STR'>,
  values: Values,
  accounts: readonly AccountEntry[],
  loaded: PaymentMethodConfigRecord | undefined,
): Observable<unknown> {
  const { name, description, active, merchantCode, useToken } = values;

  switch (method) {
    case 'CAS':
      return api.saveCashConfig({ name, description, active });
    case 'TRA': {
      const savings = each(accounts, ({ isTicked }) => ({ allowTransfer: isTicked }));
      return api.saveTransferConfig({ name, description, savings, active });
    }
    case 'DOM': {
      // The value of a form leaves out a box that cannot be ticked.
      const savings = each(accounts, ({ form, document }) => ({
        allowDom: form.value.allow,
        bankIdentifier: form.controls.bankIdentifier.value,
        file: document(),
      }));
      return api.saveDomConfig({ name, description, savings, active });
    }
    case 'GBT': {
      const savings = each(accounts, ({ isTicked, document }) => ({ allowGlobaTalent: isTicked, file: document() }));
      return api.saveGlobaTalentConfig({ name, description: description ?? '', savings, active });
    }
    case 'RDS': {
      const savings = each(accounts, ({ isTicked }) => ({ allowRedsys: isTicked }));
      const merchantKey = values.merchantKey || loaded?.merchantKey;
      return api.saveRedsysConfig({ name, description, active: true, merchantCode, merchantKey, useToken, savings });
    }
  }
}

/** Returns what `saveStripeConfig` takes, with the secret key as `saveMethod` sends one. */
export function stripeConfig(
  { name, description, active, stripePublic, stripeSecret }: Values,
  accounts: readonly AccountEntry[],
  loaded: PaymentMethodConfigRecord | undefined,
): StripeConfig {
  const savings = each(accounts, ({ isTicked, form }) => ({
    allowStripe: isTicked,
    stripeClientId: form.controls.stripeClientId.value,
  }));
  return { name, description, savings, active, stripePublic, stripeSecret: stripeSecret || loaded?.stripeSecretKey };
}
