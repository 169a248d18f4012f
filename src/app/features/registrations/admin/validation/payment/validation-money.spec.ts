/*
 * Drives the real `ValidationMoney` against stubbed services, to see which edits of the office
 * survive when the payment step is settled again. `openMoney` returns a small set of helpers:
 * `settle` plays the payment step, `editAs` plays the closing editor dialog, and `texts` reads the
 * resulting lines. A case settles once, edits, settles again and compares. Edits go by line id,
 * and the ids are built from price ids, which is why the cases vary what is bought, how it is paid
 * and what it costs.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { EMPTY, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiStoreService } from '@communications/api-store.service';
import type { PaymentMethodCode } from '@core/records';
import { OfferReader } from '../../../payment/offer-reader';
import { PayerDataReader } from '../../../payment/payer-data.service';
import type { PaymentChoice } from '../../../payment/payment-task';
import { ValidationRecord } from '../validation-record';
import { ValidationMoney } from './validation-money';

/**
 * Maps a price id to its method. The order of the entries counts, because the lines come out in
 * that order.
 */
type Chosen = Record<string, PaymentMethodCode>;

/** The ids of the prices are their names. */
const choiceOf = (chosen: Chosen, price?: number) =>
  ({
    names: [[String(price)]],
    purchases: [
      {
        productId: '1',
        prices: Object.entries(chosen).map(([priceId, method]) => ({ priceId, paymentMethod: [method] })),
      },
    ],
  }) as PaymentChoice;

/**
 * All three prices cost the same, so a sum of 2000 means two lines. The stub knows no taxes, so
 * tax '1' is not found and a line's total equals its price.
 */
const productOf = (value: number) => ({
  id: '1',
  productGroup: ['Ficha', 'Ropa', 'Bus'].map((id) => {
    // The price does not name STR, although the club has it configured. The case about the stored
    // method depends on this gap.
    const payment = { value, tax: '1', recurrent: false, paymentMethods: ['CAS', 'TRA', 'DOM'] };
    return { id, name: id, productGroupSub: [{ name: null, productGroupSubPrice: [{ id, data: [payment] }] }] };
  }),
});

const configured = ['CAS', 'STR'].map((code) => ({ code, name: code, allow: true }));

/**
 * `sent` is what the family's request already holds as bought, as opposed to what is settled
 * later.
 */
function openMoney(sent: Chosen) {
  // The store stub reads this at each call, so a later `settle` can change the club's prices for
  // products that are loaded after it.
  let value = 1000;
  const request = {
    inscriptions: [{ id: '1', title: 'Liga', seasonId: '3' }],
    productIds: ['1'],
    purchase: [{ id: '5', productPrices: choiceOf(sent).purchases[0].prices }],
    userData: {},
  };
  // A real signal, so that a test can switch it off after the lines were computed.
  const hasPurchases = signal(true);
  const edit = { current: {} };
  // `afterClosed` reads `edit.current` when it is called, so the answer has to be in place before
  // the dialog opens. The other two streams complete without a value.
  const dialog = { afterOpened: () => EMPTY, beforeClosed: () => EMPTY, afterClosed: () => of(edit.current) };
  TestBed.configureTestingModule({
    providers: [
      ValidationMoney,
      { provide: ApiAccountingService, useValue: { getAllSavings: () => of([]), getAllTaxes: () => of([]) } },
      { provide: ApiPaymentService, useValue: { getPaymentConfig: () => of(configured) } },
      { provide: ApiSectionsService, useValue: { getAllSections: () => of([]) } },
      { provide: ApiStoreService, useValue: { getSomeProduct: () => of([productOf(value)]) } },
      { provide: MatDialog, useValue: { openDialogs: [], open: () => dialog } },
      { provide: OfferReader, useValue: {} },
      { provide: PayerDataReader, useValue: {} },
      { provide: ValidationRecord, useValue: { request: signal(request), payer: signal({}), hasPurchases } },
    ],
  });
  const money = TestBed.inject(ValidationMoney);
  return {
    money,
    hasPurchases,
    // A given price stays in force for later calls, as `value` is also the default. The wait is
    // needed because the books load asynchronously, and the lines cannot be built before.
    settle: async (chosen: Chosen, price = value) => {
      value = price;
      money.choice.set(choiceOf(chosen, value));
      money.settle({});
      await vi.waitFor(() => expect(money.books.hasValue()).toBe(true));
    },
    // Sets the dialog's answer first and then runs the action that opens it. The other order would
    // hand over the previous answer.
    editAs: async (changes: object, act: () => Promise<void>) => {
      edit.current = changes;
      await act();
    },
    // Puts concept, total and method in one string, such as "Ropa 1000 CAS", so that one
    // comparison also covers the number of lines and their order.
    texts: () => money.lines().map(({ concept, total, method }) => `${concept} ${total} ${method}`),
  };
}

describe('what the office has edited in the movements stays when it has dropped "Ficha" and added "Fisio"', () => {
  it.each<[string, Chosen, expected: string[], price?: number]>([
    ['and pays another one in another way', { Ficha: 'CAS', Ropa: 'TRA' }, ['Ficha 0 CAS', 'Ropa 1000 TRA']],
    ['and pays the dropped one in another way', { Ficha: 'DOM', Ropa: 'CAS' }, ['Ficha 0 DOM', 'Ropa 1000 CAS']],
    ['and buys less', { Ropa: 'CAS' }, ['Ropa 1000 CAS']],
    ['and buys something else', { Bus: 'CAS' }, ['Bus 1000 CAS']],
    ['and buys more', { Bus: 'CAS', Ficha: 'CAS', Ropa: 'CAS' }, ['Bus 1000 CAS', 'Ficha 0 CAS', 'Ropa 1000 CAS']],
    ['and the club changes its prices', { Ficha: 'CAS', Ropa: 'CAS' }, ['Ficha 0 CAS', 'Ropa 2000 CAS'], 2000],
  ])('%s', async (_, chosen, expected, price) => {
    const { money, settle, editAs, texts } = openMoney({});
    await settle({ Ficha: 'CAS', Ropa: 'CAS' });
    // "Ficha" comes first because it was settled first. Its id is "0_Ficha_0", without its place
    // among the purchases, so buying "Bus" ahead of it does not shift the edit to another line.
    money.remove(money.lines()[0]);
    await editAs({ concept: 'Fisio', price: 500, method: 'CAS' }, () => money.add(money.groups()[0]));
    await settle(chosen, price);
    // The added line has no price that was bought, so it stays last whatever is chosen. A dropped
    // line stays listed with a total of 0 if its price is still bought.
    expect(texts()).toEqual([...expected, 'Fisio 500 CAS']);
  });
});

describe('a method that the office changes in the movements is what the payment step begins with', () => {
  it.each<[string, PaymentMethodCode, stored: PaymentMethodCode]>([
    ['and what is stored as bought', 'DOM', 'DOM'],
    ["while the family's stays stored, if the price does not name the new one", 'STR', 'TRA'],
  ])('%s', async (_, method, stored) => {
    // Only "Ficha" was sent with a method, so only there can a former one step in.
    const { money, settle, editAs, texts } = openMoney({ Ficha: 'TRA' });
    await settle({ Ficha: 'CAS', Ropa: 'CAS' });
    await editAs({ method }, () => money.edit(money.lines()[0]));
    expect(texts()).toEqual([`Ficha 1000 ${method}`, 'Ropa 1000 CAS']);
    // The payment step gets the method just as the office set it, even one that the price does not
    // name.
    expect(money.task().former!.purchases).toEqual(choiceOf({ Ficha: method, Ropa: 'CAS' }).purchases);
    // STR is not among the methods of the price, so the TRA that was sent stays stored. DOM is
    // among them and is stored itself.
    expect(money.purchases()).toEqual(choiceOf({ Ficha: stored, Ropa: 'CAS' }).purchases);
    // What is chosen there afterwards counts.
    await settle({ Ficha: 'CAS', Ropa: 'CAS' });
    // Settling again brings "Ficha" back to CAS, so the office's earlier change of method does not
    // lie over the new choice.
    expect(texts()).toEqual(['Ficha 1000 CAS', 'Ropa 1000 CAS']);
  });
});

it('the method of an added movement can be changed, too', async () => {
  const { money, settle, editAs, texts } = openMoney({});
  await settle({ Ficha: 'CAS' });
  await editAs({ concept: 'Fisio', price: 500, method: 'CAS' }, () => money.add(money.groups()[0]));
  // The added line follows the bought ones, hence index 1. It belongs to no bought payment, so its
  // method can only be kept with the line.
  await editAs({ method: 'TRA' }, () => money.edit(money.lines()[1]));
  expect(texts()).toEqual(['Ficha 1000 CAS', 'Fisio 500 TRA']);
});

describe('a merged movement that the office has dropped', () => {
  it.each<[string, Chosen, expected: string[]]>([
    ['stays so if all of it is paid in another way', { Ficha: 'TRA', Ropa: 'DOM' }, ['Liga 0 TRA', 'Liga 1000 DOM']],
    ['takes along nothing that is merged with a part of it later', { Ficha: 'DOM', Ropa: 'DOM' }, ['Liga 2000 DOM']],
  ])('%s', async (_, chosen, expected) => {
    const { money, settle, texts } = openMoney({});
    await settle({ Ficha: 'CAS', Ropa: 'DOM' });
    // Has to come before the removal, so that the edit is stored under the id of the grouped line.
    money.changeTableView(true);
    money.remove(money.lines()[0]);
    await settle(chosen);
    // The dropped line is "0_Ficha_0". Paid by TRA it is still alone and keeps that id, so it
    // stays at 0. With both on DOM the merged id is "0_Ficha_0+0_Ropa_0", which no edit belongs
    // to, and the full 2000 is charged.
    expect(texts()).toEqual(expected);
  });
});

it('a card is offered if the family has chosen one, also after a payment was changed to cash', async () => {
  const { money, settle, editAs } = openMoney({});
  // A function and not a value, so that each check reads the lines as they are by then.
  const offered = () => money.lines()[0].paymentMethods.map(({ code }) => code);
  await settle({ Ficha: 'CAS' });
  expect(offered()).toEqual(['CAS']);
  await settle({ Ficha: 'STR' });
  await editAs({ method: 'CAS' }, () => money.edit(money.lines()[0]));
  // The line itself is on CAS by now, so STR can only be offered on account of what the family
  // chose.
  expect(offered()).toEqual(['CAS', 'STR']);
});

it('nothing is said to be charged once the club has deleted all prices', async () => {
  const { settle, texts, hasPurchases } = openMoney({});
  await settle({ Ficha: 'DOM' });
  // The choice with "Ficha" remains set, so the empty list comes from this signal alone.
  hasPurchases.set(false);
  expect(texts()).toEqual([]);
});
