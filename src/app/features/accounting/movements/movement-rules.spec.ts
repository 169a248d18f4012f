import type { PaymentMethodCode, TransactionStatus } from '@core/records';
import { isRemovable, takesEdit, takesStatus } from './bulk/bulk-rules';
import type { BulkField } from './bulk/bulk-rules';
import { searchResult } from './list/search';
import type { SearchValues } from './list/search';
import { actionsOfRelated, actionsOfRow } from './rows/row-actions';

/** Reads "DOM PENDING remittance" or "CAS PAID expense". */
function movement(text: string) {
  const [paymentMethod, paymentStatus, more] = text.split(' ') as [PaymentMethodCode, TransactionStatus, string?];
  return {
    paymentMethod,
    paymentStatus,
    sepaId: more === 'remittance' ? '1' : null,
    value: more === 'expense' ? -1 : 1,
  };
}

const short = (events: string[]) => events.map((event) => event.replace('Transaction', '')).join(' ');

describe('the menu of a movement', () => {
  it.each([
    ['STR PAID', ''],
    ['RDS ERRORPAID', 'delete manageUnpay'],
    ['TRA PENDING remittance', 'confirm unpay manageUnpay'],
    ['CAS NOTPAID', 'delete confirm manageUnpay'],
    ['DOM PAID', 'delete unpay'],
    ['INT PAID', 'unpay'],
    ['GBT PENDING', 'delete sendConfirm unpay manageUnpay'],
    ['GBT PENDINGCONFIRM', 'sendConfirmMail unpay manageUnpay cancel'],
    ['GBT CONFIRM', 'unpay manageUnpay cancel'],
  ])('of a row %s offers "%s"', (text, events) => expect(short(actionsOfRow(movement(text)))).toBe(events));

  it.each([
    ['STR PAID', ''],
    ['TRA PAID', 'delete unpay'],
    ['DOM PENDING remittance', 'confirm unpay manageUnpay'],
  ])('related and %s offers "%s"', (text, events) => expect(short(actionsOfRelated(movement(text)))).toBe(events));
});

describe('bulk actions', () => {
  const fields: BulkField[] = ['concept', 'value', 'payUserId', 'paymentStatus', 'paymentDate', 'categoryId'];

  it.each([
    ['CAS PAID', 'concept value payUserId paymentStatus paymentDate categoryId PAID PENDING remove'],
    ['TRA VOIDED expense', 'concept value categoryId PAID PENDING remove'],
    ['DOM PAID remittance', 'concept paymentStatus categoryId'],
    ['RDS PAID', 'concept categoryId'],
    ['STR PENDING', 'concept value payUserId paymentStatus categoryId remove'],
    ['INT PAID', 'paymentStatus categoryId'],
    ['GBT PENDING', 'concept value payUserId paymentStatus categoryId PENDING remove'],
  ])('%s takes %s', (text, expected) => {
    const row = movement(text);
    const statuses = (['PAID', 'PENDING'] as const).filter((status) => takesStatus(row, status));
    const taken = [
      ...fields.filter((name) => takesEdit(row, name)),
      ...statuses,
      ...(isRemovable(row) ? ['remove'] : []),
    ];
    expect(taken.join(' ')).toBe(expected);
  });
});

describe('the search', () => {
  const largest = Number.MAX_SAFE_INTEGER;

  it.each<[SearchValues, object]>([
    [{}, {}],
    [{ valuemin: 0 }, { ranges: { value: { from: 0, to: largest } } }],
    [{ valuemax: -0.29 }, { ranges: { value: { from: -largest, to: -29 } } }],
    [{ datemin: '2024-02-29' }, { ranges: { date: { from: '2024-02-29', to: '4024-02-29' } } }],
    [{ datemax: '2024-03-01' }, { ranges: { date: { from: '0024-03-01', to: '2024-03-01' } } }],
    [{ paymentStatus: 'PAID', teamId: null }, { queries: { paymentStatus: ['PAID'] } }],
  ])('turns %j into its filters', (values, filters) => {
    expect(searchResult(values, { iso: 'EUR', symbol: '€', decimals: 2 }).filters).toEqual(filters);
  });
});
