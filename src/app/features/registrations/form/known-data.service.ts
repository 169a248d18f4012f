/*
 * Finds where a request and the stored record of a person disagree, and offers each disagreement
 * as a choice. For answers, both sides are turned into the same display texts and handed to
 * differencesOf. For payment data, each payer's account and cards are compared by id. The choices
 * made there are applied by withChosenPayment, which has to get the tutors in the same order as
 * comparePayment did. The record read last is remembered, so compareAgain asks only after a
 * change.
 */
import { inject, Injectable } from '@angular/core';
import { FormControl } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { plainIban } from '@core/iban';
import type {
  Answers,
  Id,
  Json,
  MergedInscriptionData,
  PayerData,
  ValidationBody,
  ValidationResult,
} from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { injectDecimalMark } from '@shared/forms/typed-amount/amount-text';
import { SecretDigitsPipe } from '@shared/text/secret-digits.pipe';
import { PayerDataReader, withAccount } from '../payment/payer-data.service';
import type { PaymentInfo } from '../payment/payment-step-host';
import { createForm } from '../request-detail/request-tree';
import { injectWording } from '../request-detail/wording';
import { storedValues } from '../schema/answers';
import { accountName, differencesOf, plain } from './differences';
import type { Difference, Source } from './differences';
import { asTyped } from './form-opener.service';
import type { SignUpForm } from './sign-up-form';

/** A difference in the payment data of a tutor, or of the applicant if the form does not ask for them. */
export interface PaymentDifference extends Difference {
  /**
   * Position in tutorData, counted from 0. Undefined stands for the applicant.
   */
  tutor?: number;
  part: 'account' | 'id' | 'card';
}

/** Compares a request with what the club knows of its people, so that accepting it brings nothing old back. */
@Injectable()
export class KnownData {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly decimalMark = injectDecimalMark();
  private readonly payerData = inject(PayerDataReader);
  private readonly wording = injectWording();
  /** What the club knew when the form was compared last. */
  private compared = '';

  async compareAnswers(form: SignUpForm, { data }: MergedInscriptionData, user: Id): Promise<Difference[]> {
    const known = await this.read(form, user);
    this.compared = JSON.stringify(known);
    return this.compare(form, data, known, user);
  }

  /** Returns what is to be asked because somebody has changed the person's record since the form was compared. */
  async compareAgain(form: SignUpForm, user: Id): Promise<Difference[]> {
    // Call this after compareAnswers. Before that, compared is an empty string, which no JSON text
    // equals, so the whole comparison would run.
    const known = await beforeSave(this.read(form, user));
    if (JSON.stringify(known) === this.compared) return [];
    // Remembered before the questions are asked, so another call with an unchanged record returns
    // an empty list and saving can go on.
    this.compared = JSON.stringify(known);
    // Uses the answers now in the form, not those of the request, since they may have been edited
    // meanwhile.
    return this.compare(form, form.answers().zaldekForm, known, user);
  }

  /** Whoever is a user may pay for others already, so what is stored stays unless the office says otherwise. */
  async comparePayment({ userId, tutorData }: ValidationResult, own: PayerData): Promise<PaymentDifference[]> {
    const payers = [{ userId, data: own, tutor: undefined }, ...tutorData.map(payerAt)];
    const found = payers.map(async ({ userId: user, data, tutor }) => {
      // Somebody without a user has nothing stored to compare with, and a payer who sent neither
      // an IBAN nor payment info would replace nothing.
      if (!user || !(data.UserPaymentData?.IBAN || data.UserPaymentInfo)) return [];
      const [known, cards] = await Promise.all([this.payerData.storedInfo(user), this.payerData.sentCards(data)]);
      const sent = withAccount(cards, data.UserPaymentData);
      const texts = { known: paymentTexts(known), sent: paymentTexts(sent) };
      return (['account', 'id', 'card'] as const).flatMap((part): PaymentDifference[] => {
        const [before, now] = [texts.known[part], texts.sent[part]];
        // A question needs both sides. Data that only one side has, or that has the same id on
        // both, raises none.
        if (!before || !now || before.id === now.id) return [];
        // Starts at 'known', so a question left alone keeps the stored data.
        const choice = new FormControl<Source | null>('known');
        const payerId = part === 'account' ? user : undefined;
        return [{ name: paymentNames[part], known: before.text, sent: now.text, choice, payerId, tutor, part }];
      });
    });
    // Promise.all keeps the order of payers: the applicant's differences come first, then those of
    // each tutor.
    return (await Promise.all(found)).flat();
  }

  private async read({ schemas: { zaldekForm } }: SignUpForm, user: Id): Promise<Json> {
    if (!Object.keys(zaldekForm?.properties ?? {}).length) return {};
    return firstValueFrom(this.apiUsersService.getDataForInscription(user, { schema: JSON.stringify(zaldekForm) }));
  }

  private async compare(form: SignUpForm, data: Answers | undefined, known: Json, user: Id): Promise<Difference[]> {
    const { zaldekForm } = form.schemas;
    const wording = this.wording();
    // Both sides pass through here, so a difference lies in the value and not in how it was
    // written. Only data is filled, as the other parts of a request are not compared.
    const textsOf = async (answers: Answers = {}) => {
      const request = { data: answers, playerData: {}, auxForm: {}, tutorData: [] };
      const sections = await createForm(request, { zaldekForm }, wording);
      const items = sections.flatMap(({ properties = [] }) => properties);
      // Items without a key are dropped, and a missing value becomes an empty text.
      return new Map(items.flatMap(({ key, value }) => (key ? [[key, String(value ?? '')]] : [])));
    };
    const [knownTexts, sentTexts] = await Promise.all([textsOf(known), textsOf(data)]);
    // The stored values in the format the form's controls hold, converted just as FormOpener does
    // when it fills a form.
    const values = asTyped(storedValues([known]), this.decimalMark);
    return differencesOf(form, values, { known: knownTexts, sent: sentTexts }).map((difference) =>
      difference.name === accountName ? { ...difference, payerId: user } : difference,
    );
  }
}

const payerAt = (tutor: ValidationResult['tutorData'][number], position: number) => ({
  userId: tutor.userId,
  data: tutor as PayerData,
  tutor: position,
});

const paymentNames = {
  account: accountName,
  id: 'module.registrations.payment.stripe_data',
  card: 'module.accounting.RDS',
};

/**
 * Each part is falsy if the payer has none, and otherwise has an id to compare and a text to show.
 * The owner is part of the account's id, so the same IBAN under another name counts as a
 * difference.
 */
function paymentTexts({ owner = '', iban, card, hasToken, redsys }: PaymentInfo) {
  const account = plainIban(iban);
  return {
    account: account && { id: plain(owner + account), text: `${owner}, ${new SecretDigitsPipe().transform(account)}` },
    id: card && { id: card.id, text: `**** ${card.card?.last4 ?? ''}` },
    // Nothing else is known of a card of the gateway.
    card: hasToken && { id: redsys ?? '', text: '****' },
  };
}

/** Takes out the payment data that the office has not chosen, so that the stored ones stay. */
export function withChosenPayment<Body extends ValidationBody>(
  body: Body,
  differences: readonly PaymentDifference[],
): Body {
  // position is undefined for the applicant and the index for a tutor, because map passes it as
  // second argument. It is matched with the tutor of each difference.
  const strip = <Payer extends PayerData>(payer: Payer, position?: number): Payer => {
    // The inner object is copied too, since the deletes below would otherwise reach into the
    // caller's body.
    const kept = { ...payer, UserPaymentInfo: payer.UserPaymentInfo && { ...payer.UserPaymentInfo } };
    for (const { tutor, part, choice } of differences) {
      // Any choice other than 'known', null included, leaves the sent data in place.
      if (tutor !== position || choice.value !== 'known') continue;
      if (part === 'account') delete kept.UserPaymentData;
      else delete kept.UserPaymentInfo?.[part];
    }
    // With id and card both taken out, the info would be left as an empty object, so the key goes
    // as well.
    if (!Object.keys(kept.UserPaymentInfo ?? {}).length) delete kept.UserPaymentInfo;
    return kept;
  };
  return { ...body, zaldekForm: strip(body.zaldekForm), tutorData: body.tutorData.map(strip) };
}
