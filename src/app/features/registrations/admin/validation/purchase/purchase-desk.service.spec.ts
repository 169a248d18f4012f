/*
 * Checks which edits outlast a second load of the purchase desk: one line is dropped between two
 * loads, and the total and the methods afterwards tell whether that edit was kept.
 */
import { TestBed } from '@angular/core/testing';
import type { PaymentMethodCode } from '@core/records';
import { PurchaseDesk } from './purchase-desk.service';
import { priced } from './purchase-lines';

const books = { methods: [], savings: [], products: [], taxes: [], sections: [] };
const shared = { savingId: '1', seasonId: '3', sections: [], paymentMethods: [] };

/**
 * Ids come from the position, so 'Ropa' bought alone gets the id 0_0 that 'Ficha' had before. Only
 * the concept tells the two apart.
 */
function groupsOf(...bought: [concept: string, method: PaymentMethodCode][]) {
  const transactions = bought.map(([concept, method], i) =>
    priced({ ...shared, id: `0_${i}`, concept, method, price: 1000 }),
  );
  return [{ ...shared, position: 0, title: 'Liga', transactions }];
}

describe('the movements of a validation, once the payment step has been passed again', () => {
  it.each([
    [
      'stay as they were edited if another one is paid in another way',
      groupsOf(['Ficha', 'CAS'], ['Ropa', 'TRA']),
      1000,
    ],
    ['are paid as was chosen last', groupsOf(['Ficha', 'DOM'], ['Ropa', 'CAS']), 1000],
    ['are made anew if something else is bought', groupsOf(['Ropa', 'CAS']), 1000],
    ['are all made anew if more is bought', groupsOf(['Ficha', 'CAS'], ['Ropa', 'CAS'], ['Bus', 'CAS']), 3000],
  ])('%s', (_, groups, total) => {
    TestBed.configureTestingModule({ providers: [PurchaseDesk] });
    const desk = TestBed.inject(PurchaseDesk);
    desk.load(groupsOf(['Ficha', 'CAS'], ['Ropa', 'CAS']), books);
    // The dropped line stays in the list but no longer counts: two lines of 1000 give 1000 while
    // the edit is kept, and 2000 if it were lost.
    desk.remove(desk.lines()[0]);
    desk.load(groups, books);
    expect(desk.total()).toBe(total);
    expect(desk.lines().map(({ method }) => method)).toEqual(groups[0].transactions.map(({ method }) => method));
  });
});
