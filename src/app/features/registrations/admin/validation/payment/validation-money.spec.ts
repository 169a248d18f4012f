import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiStoreService } from '@communications/api-store.service';
import type { PaymentMethodCode } from '@core/records';
import { OfferReader } from '../../../payment/offer-reader';
import { PayerDataReader } from '../../../payment/payer-data.service';
import { ValidationRecord } from '../validation-record';
import { priced } from './purchase-lines';
import { ValidationMoney } from './validation-money';

/** Nothing is read here. */
const unread = [
  ApiAccountingService,
  ApiPaymentService,
  ApiSectionsService,
  ApiStoreService,
  OfferReader,
  PayerDataReader,
];
const books = { taxes: [], sections: [] };
const shared = { savingId: '1', seasonId: '3', sections: [], paymentMethods: [] };
const lineOf = (concept: string, method: PaymentMethodCode, price = 1000) =>
  priced({ ...shared, id: `0_${concept}`, concept, method, price });

function groupsOf(...bought: [concept: string, method: PaymentMethodCode, price?: number][]) {
  const transactions = bought.map((line) => lineOf(...line));
  return [{ ...shared, position: 0, title: 'Liga', transactions }];
}

function moneyWith(groups: ReturnType<typeof groupsOf>): ValidationMoney {
  TestBed.configureTestingModule({
    providers: [
      ValidationMoney,
      ...unread.map((provide) => ({ provide, useValue: {} })),
      { provide: ValidationRecord, useValue: { request: signal(undefined) } },
    ],
  });
  const money = TestBed.inject(ValidationMoney);
  money.show(groups, books);
  return money;
}

const textsOf = (money: ValidationMoney) =>
  money.lines().map(({ concept, total, method }) => `${concept} ${total} ${method}`);

describe('what the office has edited in the movements stays when it has dropped "Ficha" and added "Fisio"', () => {
  it.each([
    ['and pays another one in another way', groupsOf(['Ficha', 'CAS'], ['Ropa', 'TRA']), 'Ficha 0 CAS, Ropa 1000 TRA'],
    [
      'and pays the dropped one in another way',
      groupsOf(['Ficha', 'DOM'], ['Ropa', 'CAS']),
      'Ficha 0 DOM, Ropa 1000 CAS',
    ],
    ['and buys less', groupsOf(['Ropa', 'CAS']), 'Ropa 1000 CAS'],
    ['and buys something else', groupsOf(['Bus', 'CAS']), 'Bus 1000 CAS'],
    [
      'and buys more',
      groupsOf(['Bus', 'CAS'], ['Ficha', 'CAS'], ['Ropa', 'CAS']),
      'Bus 1000 CAS, Ficha 0 CAS, Ropa 1000 CAS',
    ],
    [
      'and the club changes its prices',
      groupsOf(['Ficha', 'CAS', 2000], ['Ropa', 'CAS', 2000]),
      'Ficha 0 CAS, Ropa 2000 CAS',
    ],
  ])('%s', (_, groups, expected) => {
    const money = moneyWith(groupsOf(['Ficha', 'CAS'], ['Ropa', 'CAS']));
    money.remove(money.lines()[0]);
    money.groups.update(([group]) => [
      { ...group, transactions: [...group.transactions, lineOf('Fisio', 'CAS', 500)] },
    ]);
    money.show(groups, books);
    expect(textsOf(money).sort().join(', ')).toBe([...expected.split(', '), 'Fisio 500 CAS'].sort().join(', '));
  });
});

describe('a merged movement that the office has dropped', () => {
  it.each([
    [
      'stays so if all of it is paid in another way',
      groupsOf(['Ficha', 'TRA'], ['Ropa', 'DOM']),
      'Liga 0 TRA, Liga 1000 DOM',
    ],
    [
      'takes along nothing that is merged with a part of it later',
      groupsOf(['Ficha', 'DOM'], ['Ropa', 'DOM']),
      'Liga 2000 DOM',
    ],
  ])('%s', (_, groups, expected) => {
    const money = moneyWith(groupsOf(['Ficha', 'CAS'], ['Ropa', 'DOM']));
    money.changeTableView(true);
    money.remove(money.lines()[0]);
    money.show(groups, books);
    expect(textsOf(money).join(', ')).toBe(expected);
  });
});
