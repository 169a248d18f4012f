import type { Observable } from 'rxjs';
import type { ApiPaymentService } from '@communications/api-payment.service';
import type { PaymentMethodConfigRecord } from '@core/records';
import type { AccountEntry, methodForm } from './method-form';
import type { PaymentMethodRow } from './method-list';

type Values = ReturnType<ReturnType<typeof methodForm>['getRawValue']>;

/** Saves a payment method. A secret that was not typed goes back as `loaded` holds it: the key, a mask or nothing. */
export function saveMethod(
  api: ApiPaymentService,
  method: PaymentMethodRow['type'],
  values: Values,
  accounts: readonly AccountEntry[],
  loaded: PaymentMethodConfigRecord | undefined,
): Observable<unknown> {
  const { name, description, active, stripePublic, merchantCode, useToken } = values;
  const each = <Entry>(entryOf: (account: AccountEntry) => Entry) =>
    accounts.map((account) => ({ ...entryOf(account), id: account.saving.id }));

  switch (method) {
    case 'CAS':
      return api.saveCashConfig({ name, description, active });
    case 'TRA': {
      const savings = each(({ isTicked }) => ({ allowTransfer: isTicked }));
      return api.saveTransferConfig({ name, description, savings, active });
    }
    case 'DOM': {
      // The value of a form leaves out a box that cannot be ticked.
      const savings = each(({ form, document }) => ({
        allowDom: form.value.allow,
        bankIdentifier: form.controls.bankIdentifier.value,
        file: document(),
      }));
      return api.saveDomConfig({ name, description, savings, active });
    }
    case 'GBT': {
      const savings = each(({ isTicked, document }) => ({ allowGlobaTalent: isTicked, file: document() }));
      return api.saveGlobaTalentConfig({ name, description: description ?? '', savings, active });
    }
    case 'STR': {
      const savings = each(({ isTicked, form }) => ({
        allowStripe: isTicked,
        stripeClientId: form.controls.stripeClientId.value,
      }));
      const stripeSecret = values.stripeSecret || loaded?.stripeSecretKey;
      return api.saveStripeConfig({ name, description, savings, active, stripePublic, stripeSecret });
    }
    case 'RDS': {
      const savings = each(({ isTicked }) => ({ allowRedsys: isTicked }));
      const merchantKey = values.merchantKey || loaded?.merchantKey;
      return api.saveRedsysConfig({ name, description, active: true, merchantCode, merchantKey, useToken, savings });
    }
  }
}
