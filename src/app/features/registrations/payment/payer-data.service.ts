import { inject, Injectable } from '@angular/core';
import { from } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CardRecord } from '@communications/api-payment.service';
import { ApiUsersService } from '@communications/api-users.service';
import { plainIban } from '@core/iban';
import { methodOf } from '@core/payment-methods';
import type { Id, PayerData, PaymentMethodCode } from '@core/records';
import type { ChangedMeanwhile } from '@shared/dialogs/confirm-changes';
import { SecretDigitsPipe } from '@shared/text/secret-digits.pipe';
import { unlessMissing, unlessRefused } from './unless-missing';
import type { PaymentInfo } from './payment-task';

/** Reads the bank account and the cards with which somebody pays. */
@Injectable({ providedIn: 'root' })
export class PayerDataReader {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly apiPaymentService = inject(ApiPaymentService);

  storedInfo(user: Id): Promise<PaymentInfo> {
    const info = Promise.all([
      unlessMissing(this.apiUsersService.getIBAN(user)),
      unlessMissing(this.apiPaymentService.getUserPaymentMethod(user)),
      unlessMissing(this.apiUsersService.getRedsysInfo(user)),
    ]).then(([account, processor, gateway]): PaymentInfo => {
      return { ...account, card: processor?.paymentMethod, hasToken: gateway?.hasToken };
    });
    return unlessRefused(from(info), { isHidden: true });
  }

  /** Returns the data that will count once those that came with a request have taken the place of what is stored. */
  async infoAfter(user: Id | null | undefined, sent: PayerData): Promise<PaymentInfo> {
    const [stored, cards]: PaymentInfo[] = await Promise.all([user ? this.storedInfo(user) : {}, this.sentCards(sent)]);
    return withAccount({ ...stored, ...cards, iban: plainIban(stored.iban) || undefined }, sent.UserPaymentData);
  }

  /** A request names its card only by the card's id. */
  async sentCards({ UserPaymentInfo }: PayerData): Promise<PaymentInfo> {
    const { id, card: redsys } = UserPaymentInfo ?? {};
    const found = id ? await unlessMissing(this.apiPaymentService.getUserPaymentMethodFromCode(id)) : undefined;
    // The card comes either wrapped, like a user's, or by itself.
    const card = found && 'id' in found ? (found as CardRecord) : found?.paymentMethod;
    return { ...(card && { card }), ...(redsys && { hasToken: true, redsys }) };
  }
}

type Account = NonNullable<PayerData['UserPaymentData']>;

/**
 * Completes an account of which a form has asked only for a part. Of the accounts that are known, the one with the same IBAN
 * tells the holder, or else the first that names one. A document belongs to its holder.
 */
export function wholeAccount(given: Account, known: readonly (Account | undefined)[]): Account {
  const IBAN = given.IBAN || known.find((account) => account?.IBAN)?.IBAN;
  const iban = plainIban(IBAN);
  const named = known.filter((account) => !!account?.owner) as Account[];
  const { owner: holder, ownerIdentificationDocument: paper } =
    named.find(({ IBAN }) => plainIban(IBAN) === iban) ?? named.at(0) ?? {};
  const owner = given.owner || holder;
  const ownerIdentificationDocument = given.ownerIdentificationDocument || (owner === holder ? paper : undefined);
  return {
    ...given,
    ...(IBAN && { IBAN }),
    ...(owner && { owner }),
    ...(ownerIdentificationDocument && { ownerIdentificationDocument }),
  };
}

/** A form may ask for less than the holder's name and document, which are known if the account is the same. */
export function withAccount(info: PaymentInfo, given: PayerData['UserPaymentData']): PaymentInfo {
  const iban = plainIban(given?.IBAN);
  if (!given || !iban) return info;
  const { owner, ownerIdentificationDocument } = given;
  const account = { owner, iban, ownerIdentificationDocument };
  if (iban !== info.iban) return { ...info, ...account };
  return { ...info, ...Object.fromEntries(Object.entries(account).filter(([, value]) => value)) };
}

export const paymentNames = {
  account: 'global.inscription.iban',
  card: 'module.registrations.payment.stripe_data',
  token: 'module.accounting.RDS',
};

export function paymentTexts({ owner = '', iban, card, hasToken, redsys }: PaymentInfo) {
  const account = plainIban(iban);
  return {
    account: account && {
      id: owner + account,
      text: [owner, new SecretDigitsPipe().transform(account)].filter(Boolean).join(', '),
    },
    card: card && { id: card.id, text: `**** ${card.card?.last4 ?? ''}` },
    // Nothing else is known of a card of the gateway.
    token: hasToken && { id: redsys ?? '', text: '****' },
  };
}

type Methods = readonly (PaymentMethodCode | undefined)[];

const missingTexts = {
  account: 'module.registrations.payment.iban_empty',
  card: 'module.registrations.payment.stripe_empty',
};

/**
 * Names what payments with these methods are charged to, or with a catalogue key why there is nothing to name. Of the gateway's
 * token there is nothing to show.
 */
export function chargedTo(methods: Methods, info: PaymentInfo): { label: string; text: string; unnamed: string }[] {
  const parts = (['account', 'card'] as const).filter((part) =>
    methods.some((code) => methodOf(code).payerData === part),
  );
  return parts.map((part) => ({
    label: paymentNames[part],
    text: (paymentTexts(info)[part] || { text: '' }).text,
    unnamed: info.isHidden ? 'module.registrations.payment.hidden_data' : missingTexts[part],
  }));
}

export function payerChanges(methods: Methods, shown: PaymentInfo, present: PaymentInfo): ChangedMeanwhile[] {
  const now = chargedTo(methods, present);
  return chargedTo(methods, shown).map(({ label, text }, i) => ({ label, before: text, now: now[i].text }));
}
