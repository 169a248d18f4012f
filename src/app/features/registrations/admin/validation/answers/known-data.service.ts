import { inject, Injectable } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { from } from 'rxjs';
import type { Id, Json, PayerData, ValidationBody } from '@core/records';
import { plainIban } from '@core/iban';
import { beforeSave } from '@core/requests/before-save';
import { isSame } from '@shared/forms/changes';
import { injectDecimalMark } from '@shared/forms/typed-amount/amount-text';
import {
  PayerDataReader,
  paymentNames,
  paymentTexts,
  wholeAccount,
  withAccount,
} from '../../../payment/payer-data.service';
import type { PaymentInfo } from '../../../payment/payment-task';
import { createForm } from '../../../requests/detail/request-tree';
import { injectWording } from '../../../requests/detail/wording';
import { storedValues } from '../../../schema/answers';
import { unlessRefused } from '../../../payment/unless-missing';
import { payerOf } from '../validation-data';
import type { ValidationData } from '../validation-data';
import type { Answers } from './answers';
import { differencesOf, plain } from './differences';
import type { Difference, Source } from './answers';
import { asTyped, FormOpener } from '../../../form/form-opener.service';

/** A difference in the payment data of a tutor, or of the applicant if the form does not ask for them. */
interface PaymentDifference extends Difference {
  tutor?: number;
  part: PaymentPart;
  /** Tells the stored account or card from any other. */
  stored: string;
}
type PaymentPart = 'account' | 'card' | 'token';

const isPayment = (difference: Difference): difference is PaymentDifference => 'part' in difference;

/** Somebody who is a user, with the payment data that came with the request for them. */
export interface SentPayment {
  userId?: Id;
  data: PayerData;
  /** The position of a tutor. The applicant has none. */
  tutor?: number;
  name?: string;
}

/** Compares a request with what the club knows of its people, so that accepting it brings nothing old back. */
@Injectable()
export class KnownData {
  private readonly decimalMark = injectDecimalMark();
  private readonly opener = inject(FormOpener);
  private readonly payerData = inject(PayerDataReader);
  private readonly wording = injectWording();

  /** Asks which answers count. A visitor has typed all of them, while a user's form began with what the club knew then. */
  async compareAnswers(answers: Answers, user: Id, isVisitor: boolean): Promise<void> {
    answers.compared = await this.read(answers, user);
    const differences = await this.compare(answers, { known: answers.compared, user, isVisitor });
    if (isVisitor) {
      for (const { choice, payerId } of differences) if (!payerId) choice.setValue('sent', { emitEvent: false });
    }
    answers.ask(differences);
  }

  /**
   * Takes over what somebody has changed in the person's record since the answers were compared. Returns whether the office
   * must decide again.
   */
  async follow(answers: Answers, user: Id): Promise<boolean> {
    const former = answers.compared;
    const known = await beforeSave(this.read(answers, user));
    if (isSame(known, former)) return false;
    answers.compared = known;
    const differences = await this.compare(answers, { known, former, user });
    const names = differences.map(({ name }) => name);
    answers.ask([
      ...answers
        .differences()
        .filter((former) => isPayment(former) || (former.choice.value && !names.includes(former.name))),
      ...differences,
    ]);
    return differences.length > 0;
  }

  /** Asks which account or card counts. Whoever has answered that is not asked again. */
  async comparePayment(answers: Answers, people: readonly SentPayment[]): Promise<void> {
    const found = await this.paymentDifferences(people);
    const former = answers.differences();
    const isSameQuestion = (one: PaymentDifference) => (other: Difference) =>
      isPayment(other) && other.person === one.person && other.stored === one.stored && other.sent === one.sent;
    answers.ask([
      ...former.filter((difference) => !isPayment(difference)),
      ...found.map((difference) => former.find(isSameQuestion(difference)) ?? difference),
    ]);
  }

  /**
   * Takes out the payment data that the office has not chosen, so that the stored ones stay. So does whatever has been
   * stored since it chose.
   */
  async withChosenPayment<Body extends ValidationBody>(
    answers: Answers,
    body: Body,
    people: readonly SentPayment[],
  ): Promise<Body> {
    const decided = answers.differences().filter(isPayment);
    const differences = await beforeSave(this.paymentDifferences(people));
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

  /**
   * Adds to the applicant's account what the form does not ask for, because it is stored as one. For a child, families write
   * the account of the parent who pays.
   */
  async withWholeAccount<Body extends ValidationBody>(body: Body, request: ValidationData): Promise<Body> {
    const { userId: user, zaldekForm } = body;
    if (!zaldekForm.UserPaymentData) return body;
    const inBody = (UserPaymentData: PayerData['UserPaymentData']) => ({
      ...body,
      zaldekForm: { ...zaldekForm, UserPaymentData },
    });
    const asAccount = (info: PaymentInfo) => ({ ...info, IBAN: info.iban });
    const stored = user ? await beforeSave(this.payerData.storedInfo(user)) : {};
    const { UserPaymentData: sent }: PayerData = request.data ?? {};
    const account = wholeAccount(zaldekForm.UserPaymentData, [sent, asAccount(stored)]);
    if (account.owner) return inBody(account);
    const payer = payerOf(request, body);
    const paying = await beforeSave(this.payerData.infoAfter(payer.userId, payer.data ?? {}));
    const isSameAccount = plainIban(paying.iban) === plainIban(account.IBAN);
    return inBody(isSameAccount ? wholeAccount(account, [asAccount(paying)]) : account);
  }

  /** Of somebody whom the office may not read, only the request tells anything. */
  private read(answers: Answers, user: Id): Promise<Json> {
    return unlessRefused(from(this.opener.knownData(user, answers.form.schemas)), {});
  }

  private async paymentDifferences(people: readonly SentPayment[]): Promise<PaymentDifference[]> {
    const found = people.map(async ({ userId: user, data, tutor, name: person }) => {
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
        return [{ ...compared, choice, payerId, person, tutor, part }];
      });
    });
    return (await Promise.all(found)).flat();
  }

  private async compare(
    answers: Answers,
    { known, former, user, isVisitor }: { known: Json; former?: Json; user: Id; isVisitor?: boolean },
  ): Promise<Difference[]> {
    const { zaldekForm } = answers.form.schemas;
    const wording = this.wording();
    const textsOf = async (data: Json) => {
      const request = { data, playerData: {}, auxForm: {}, tutorData: [] };
      const sections = await createForm(request, { zaldekForm }, wording);
      const items = sections.flatMap(({ properties = [] }) => properties);
      return new Map(items.flatMap(({ key, value }) => (key ? [[key, String(value ?? '')]] : [])));
    };
    const sent = answers.form.answers().zaldekForm;
    const [knownTexts, sentTexts, formerTexts] = await Promise.all([
      textsOf(known),
      textsOf(isVisitor ? withoutUnticked(sent) : sent),
      former && textsOf(former),
    ]);
    const values = asTyped(storedValues([known]), this.decimalMark);
    const texts = { known: knownTexts, sent: sentTexts, former: formerTexts };
    return differencesOf(answers, values, texts).map((difference) =>
      difference.name === paymentNames.account ? { ...difference, payerId: user } : difference,
    );
  }
}

/** A box that a visitor has left as it was is no answer, since their form did not know what the club knows. */
const withoutUnticked = (answers: Json): Json =>
  JSON.parse(JSON.stringify(answers, (_, value) => (value === false ? undefined : value)));
