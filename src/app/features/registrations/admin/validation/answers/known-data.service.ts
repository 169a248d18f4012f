import { inject, Injectable } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { fullNameOf } from '@core/people';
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
import { isSame } from '@shared/forms/changes';
import { injectDecimalMark } from '@shared/forms/typed-amount/amount-text';
import { PayerDataReader, paymentNames, paymentTexts, withAccount } from '../../../payment/payer-data.service';
import { createForm } from '../../../requests/detail/request-tree';
import { injectWording } from '../../../requests/detail/wording';
import { storedValues } from '../../../schema/answers';
import { differencesOf, plain } from './differences';
import type { Difference, Source } from './differences';
import { asTyped, FormOpener } from '../../../form/form-opener.service';
import type { SignUpForm } from '../../../form/sign-up-form';

/** A difference in the payment data of a tutor, or of the applicant if the form does not ask for them. */
interface PaymentDifference extends Difference {
  tutor?: number;
  part: PaymentPart;
  /** Tells the stored account or card from any other. */
  stored: string;
}
type PaymentPart = 'account' | 'card' | 'token';

const isPayment = (difference: Difference): difference is PaymentDifference => 'part' in difference;

/** Compares a request with what the club knows of its people, so that accepting it brings nothing old back. */
@Injectable()
export class KnownData {
  private readonly decimalMark = injectDecimalMark();
  private readonly opener = inject(FormOpener);
  private readonly payerData = inject(PayerDataReader);
  private readonly wording = injectWording();
  /** What the club knew when the form was compared last. */
  private compared: Json = {};

  /** Asks which answers count. */
  async compareAnswers(form: SignUpForm, { data, userId }: MergedInscriptionData, user: Id): Promise<void> {
    this.compared = await this.opener.knownData(user, form.schemas);
    const differences = await this.compare(form, data, { known: this.compared, user });
    // A visitor has typed all of them, while a user's form began with what the club knew then.
    if (!userId) {
      for (const { choice, payerId } of differences) if (!payerId) choice.setValue('sent', { emitEvent: false });
    }
    form.ask(differences);
  }

  /**
   * Takes over what somebody has changed in the person's record since the form was compared. Returns whether the form asks
   * the office to decide again.
   */
  async follow(form: SignUpForm, user: Id): Promise<boolean> {
    const [known, former] = [await beforeSave(this.opener.knownData(user, form.schemas)), this.compared];
    if (isSame(known, former)) return false;
    this.compared = known;
    const differences = await this.compare(form, form.answers().zaldekForm, { known, former, user });
    const names = differences.map(({ name }) => name);
    form.ask([
      ...form
        .differences()
        .filter((former) => isPayment(former) || (former.choice.value && !names.includes(former.name))),
      ...differences,
    ]);
    return differences.length > 0;
  }

  /** Asks which account or card counts. */
  async comparePayment(
    form: SignUpForm,
    request: MergedInscriptionData,
    identities: ValidationResult,
    own: PayerData,
  ): Promise<void> {
    const payments = await this.paymentDifferences(identities, own);
    for (const payment of payments) {
      const { userData } = payment.tutor === undefined ? request : (request.tutorData?.[payment.tutor] ?? {});
      payment.person = fullNameOf(userData ?? {});
    }
    form.ask([...form.differences().filter((difference) => !isPayment(difference)), ...payments]);
  }

  /**
   * Takes out the payment data that the office has not chosen, so that the stored ones stay. So does whatever has been
   * stored since it chose.
   */
  async withChosenPayment<Body extends ValidationBody>(form: SignUpForm, body: Body, own: PayerData): Promise<Body> {
    const decided = form.differences().filter(isPayment);
    const differences = await beforeSave(this.paymentDifferences(body, own));
    const replaced = differences.filter(({ tutor, part, stored }) => {
      const former = decided.find((other) => other.tutor === tutor && other.part === part && other.stored === stored);
      return former?.choice.value !== 'sent';
    });
    const strip = <Payer extends PayerData>(payer: Payer, position?: number): Payer => {
      const kept = { ...payer, UserPaymentInfo: payer.UserPaymentInfo && { ...payer.UserPaymentInfo } };
      for (const { part } of replaced.filter(({ tutor }) => tutor === position)) {
        if (part === 'account') delete kept.UserPaymentData;
        // The platform names the card by its id, and calls the gateway's token a card.
        else delete kept.UserPaymentInfo?.[part === 'card' ? 'id' : 'card'];
      }
      if (!Object.keys(kept.UserPaymentInfo ?? {}).length) delete kept.UserPaymentInfo;
      return kept;
    };
    return { ...body, zaldekForm: strip(body.zaldekForm), tutorData: body.tutorData.map(strip) };
  }

  private async paymentDifferences(
    { userId, tutorData }: ValidationResult,
    own: PayerData,
  ): Promise<PaymentDifference[]> {
    const payers = [{ userId, data: own, tutor: undefined }, ...tutorData.map(payerAt)];
    const found = payers.map(async ({ userId: user, data, tutor }) => {
      if (!user || !(data.UserPaymentData?.IBAN || data.UserPaymentInfo)) return [];
      const [known, cards] = await Promise.all([this.payerData.storedInfo(user), this.payerData.sentCards(data)]);
      const sent = withAccount(cards, data.UserPaymentData);
      const texts = { known: paymentTexts(known), sent: paymentTexts(sent) };
      return (['account', 'card', 'token'] as const).flatMap((part): PaymentDifference[] => {
        const [before, now] = [texts.known[part], texts.sent[part]];
        if (!before || !now || plain(before.id) === plain(now.id)) return [];
        const choice = new FormControl<Source | null>(null, Validators.required);
        const payerId = part === 'account' ? user : undefined;
        const compared = { name: paymentNames[part], known: before.text, sent: now.text, stored: before.id };
        return [{ ...compared, choice, payerId, tutor, part }];
      });
    });
    return (await Promise.all(found)).flat();
  }

  private async compare(
    form: SignUpForm,
    data: Answers | undefined,
    { known, former, user }: { known: Json; former?: Json; user: Id },
  ): Promise<Difference[]> {
    const { zaldekForm } = form.schemas;
    const wording = this.wording();
    const textsOf = async (answers: Answers = {}) => {
      const request = { data: answers, playerData: {}, auxForm: {}, tutorData: [] };
      const sections = await createForm(request, { zaldekForm }, wording);
      const items = sections.flatMap(({ properties = [] }) => properties);
      return new Map(items.flatMap(({ key, value }) => (key ? [[key, String(value ?? '')]] : [])));
    };
    const [knownTexts, sentTexts, formerTexts] = await Promise.all([
      textsOf(known),
      textsOf(data),
      former && textsOf(former),
    ]);
    const values = asTyped(storedValues([known]), this.decimalMark);
    const texts = { known: knownTexts, sent: sentTexts, former: formerTexts };
    return differencesOf(form, values, texts).map((difference) =>
      difference.name === paymentNames.account ? { ...difference, payerId: user } : difference,
    );
  }
}

const payerAt = (tutor: ValidationResult['tutorData'][number], position: number) => ({
  userId: tutor.userId,
  data: tutor as PayerData,
  tutor: position,
});
