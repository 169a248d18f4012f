/*
 * Checks the rules on movements as tables of cases: what the menu offers, what an action on many
 * movements may change, who pays, how dates and names read, and how a search becomes filters. Most
 * cases start from a short text that movement() turns into a row. One test crosses every listed
 * method and status to hold the actions on many movements to what the menu offers.
 */
import type {
  PaymentMethodCode,
  SavingRecord,
  TransactionChanges,
  TransactionRow,
  TransactionStatus,
} from '@core/records';
import { bulkEditLock, editBody, statusBody, teamAfter } from './bulk/bulk-rules';
import type { BulkField } from './bulk/bulk-rules';
import { leavesRemittances } from './charges.service';
import { searchResult } from './list/search';
import type { SearchValues } from './list/search';
import { bulkStatusLock, removalLock } from './locks';
import { losesPayer, paymentDay, shownRow } from './movement';
import { actionsOf } from './rows/row-actions';

const methods: PaymentMethodCode[] = ['STR', 'DOM', 'TRA', 'CAS', 'RDS', 'GBT', 'INT'];
const statuses: TransactionStatus[] = [
  ...(['PENDING', 'PAID', 'NOTPAID', 'ERRORPAID', 'VOIDED', 'PENDINGCONFIRM', 'CONFIRM'] as const),
];

/** Reads "DOM PENDING remittance", "CAS PAID expense" or "CAS PAID unbooked", which is in no account. */
function movement(text: string): TransactionRow {
  // The third word is optional; without it the row is an income of 1 in the account 'bar' with no
  // remittance. The cast hides that all other fields are missing, so a rule that reads more of
  // them needs them added by the test.
  const [paymentMethod, paymentStatus, more] = text.split(' ') as [PaymentMethodCode, TransactionStatus, string?];
  const sepaId = more === 'remittance' ? '1' : null;
  const value = more === 'expense' ? -1 : 1;
  const savingId = more === 'unbooked' ? null : 'bar';
  return { paymentMethod, paymentStatus, sepaId, value, savingId, user_id: '7' } as TransactionRow;
}

/**
 * Shortens 'deleteTransaction' to 'delete' and joins the events in their order, so the
 * expectations below also fix the order of the menu.
 */
const short = (events: string[]) => events.map((event) => event.replace('Transaction', '')).join(' ');

describe('the menu of a movement', () => {
  // The delete entries agree with removalLock: 'GBT PENDING' is not settled and can be deleted,
  // while 'GBT PAID' and 'INT PAID' are settled and cannot. 'TRA PENDING remittance' loses the
  // entry through its remittance, whatever its status.
  it.each([
    ['STR PAID', ''],
    ['RDS ERRORPAID', 'manageUnpay delete'],
    ['TRA PENDING remittance', 'confirm unpay manageUnpay'],
    ['CAS NOTPAID', 'confirm manageUnpay delete'],
    ['DOM PAID', 'unpay delete'],
    ['INT PAID', 'unpay'],
    ['GBT PENDING', 'sendConfirm unpay manageUnpay delete'],
    ['GBT PENDINGCONFIRM', 'sendConfirmMail unpay manageUnpay cancel'],
    ['GBT CONFIRM', 'unpay manageUnpay cancel'],
    ['GBT PAID', 'unpay'],
  ])('%s offers "%s"', (text, events) => expect(short(actionsOf(movement(text)))).toBe(events));
});

describe('an action on many movements', () => {
  // 'bar', where movement() books by default, has neither an IBAN nor allowDom, and 'main' has
  // both. DOM is therefore refused with 'account' in the first and accepted in the second; 'gone'
  // is in neither entry.
  const savings = [{ id: 'bar' }, { id: 'main', IBAN: 'ES00', allowDom: true }] as SavingRecord[];

  // Null means that the change is accepted. An edit of the status follows other rules than
  // bulkStatusLock: 'DOM PAID remittance' may become NOTPAID here, where that function answers
  // 'remittance'. DOM and an expense exclude each other from both sides, whether the amount turns
  // negative or the method turns to DOM.
  it.each<[string, BulkField, TransactionChanges, string | null]>([
    ['CAS PAID', 'value', { value: -5 }, null],
    ['STR PAID', 'value', { value: 5 }, 'card'],
    ['GBT PAID', 'value', { value: 5 }, 'neobank'],
    ['GBT CONFIRM', 'paymentStatus', { paymentStatus: 'PENDING' }, 'neobank'],
    ['RDS PAID', 'paymentStatus', { paymentStatus: 'NOTPAID' }, 'card'],
    ['RDS ERRORPAID', 'paymentStatus', { paymentStatus: 'PAID' }, null],
    ['TRA VOIDED', 'paymentStatus', { paymentStatus: 'PAID' }, 'voided'],
    ['DOM PAID remittance', 'paymentStatus', { paymentStatus: 'NOTPAID' }, null],
    ['DOM PAID remittance', 'date', { date: '2024-03-05' }, 'remittance'],
    ['INT PAID', 'concept', { concept: 'Otro' }, 'internal'],
    ['GBT PAID', 'concept', { concept: 'Otro' }, null],
    ['INT PAID', 'categoryId', { categoryId: '1' }, null],
    ['CAS PAID expense', 'payUserId', { payUserId: '1' }, 'expense'],
    ['CAS PENDING', 'paymentDate', { paymentDate: '2024-03-05' }, 'unpaid'],
    ['DOM PENDING', 'value', { value: -5 }, 'expense'],
    ['CAS PENDING expense', 'paymentMethod', { paymentMethod: 'DOM' }, 'expense'],
    ['CAS PENDING', 'paymentMethod', { paymentMethod: 'DOM' }, 'account'],
    ['CAS PENDING', 'paymentMethod', { paymentMethod: 'TRA' }, null],
    ['CAS PENDING unbooked', 'paymentMethod', { paymentMethod: 'TRA' }, null],
    ['CAS PENDING unbooked', 'paymentMethod', { paymentMethod: 'DOM' }, 'account'],
    ['DOM PENDING', 'savingId', { savingId: 'gone' }, 'account'],
    ['DOM PENDING', 'savingId', { savingId: 'bar' }, 'account'],
    ['DOM PENDING', 'savingId', { savingId: 'main' }, null],
  ])('meets %s, sets %s to %j and is refused by %s', (text, field, changes, lock) => {
    expect(bulkEditLock(movement(text), field, changes, savings)).toBe(lock);
  });

  it('never does what the menu of the single movement does not offer', () => {
    const events = { PAID: 'confirmTransaction', NOTPAID: 'unpayTransaction' } as const;
    // Seven methods, seven statuses and the choice of a remittance make 98 movements. The texts of
    // the offending ones are collected, so a failure names them all at once.
    const wrong = methods.flatMap((method) =>
      statuses
        .flatMap((status) => [`${method} ${status}`, `${method} ${status} remittance`])
        .filter((text) => {
          const row = movement(text);
          const offered = actionsOf(row);
          // The check runs one way only. The menu may offer more, as for 'GBT PENDINGCONFIRM',
          // which has an unpay entry although bulkStatusLock refuses every status for it.
          const marks = (['PAID', 'NOTPAID'] as const).some(
            (status) =>
              row.paymentStatus !== status && !bulkStatusLock(row, status) && !offered.includes(events[status]),
          );
          // Deletion is held to the same rule: where removalLock gives no reason, the menu must
          // have the entry.
          return marks || (!removalLock(row) && !offered.includes('deleteTransaction'));
        }),
    );
    expect(wrong).toEqual([]);
  });

  it.each([
    ['GBT PAID', []],
    ['GBT PENDINGCONFIRM', []],
    ['GBT CONFIRM', []],
    ['STR PENDING', []],
    ['INT PAID', []],
    ['DOM PENDING remittance', []],
    ['DOM VOIDED', []],
    ['CAS VOIDED', []],
    ['GBT NOTPAID', ['PENDING']],
    ['CAS PAID', ['NOTPAID', 'PENDING']],
    ['TRA ERRORPAID', ['PAID', 'NOTPAID', 'PENDING']],
  ])('lets the status of %s become %j', (text, allowed) => {
    // The filter keeps this order, so the expected lists must follow it. For 'GBT NOTPAID', PAID
    // is refused as 'neobank' and NOTPAID as 'same', which leaves PENDING.
    const targets = ['PAID', 'NOTPAID', 'PENDING'] as const;
    expect(targets.filter((status) => !bulkStatusLock(movement(text), status))).toEqual(allowed);
  });

  // The true cases are DOM incomes outside a remittance that are PAID or PENDING. Each false case
  // breaks just one of these conditions: remittance, status, sign or method.
  it.each([
    ['DOM PAID', true],
    ['DOM PENDING', true],
    ['DOM PAID remittance', false],
    ['DOM NOTPAID', false],
    ['DOM VOIDED', false],
    ['DOM PAID expense', false],
    ['TRA PAID', false],
    ['GBT PENDING', false],
  ])('%s would miss a coming remittance if it were marked as not paid: %s', (text, misses) => {
    expect(leavesRemittances(movement(text))).toBe(misses);
  });

  it('repeats the stored amount with a new status, and takes the payer from what becomes an expense', () => {
    const stored = { ...movement('CAS PENDING'), value: 3333, seasonId: '2' };
    // The new status alone would not pass: the stored amount, account and season must go with it.
    expect(statusBody(stored, 'PAID')).toEqual({ paymentStatus: 'PAID', value: 3333, savingId: 'bar', seasonId: '2' });
    // The payer must be sent as null when the amount turns negative, since toBeNull fails on a
    // missing key. With an amount that stays positive the key must not appear at all.
    expect(editBody(stored, { value: -3333 }).payUserId).toBeNull();
    expect(editBody(stored, { value: 1 })).not.toHaveProperty('payUserId');
  });

  it.each([
    ['keeps the team', '2', 'Baloncesto', '', '11'],
    ['drops the team of another season', '3', 'Baloncesto', '', null],
    ['drops the team of another section', '2', 'Fútbol sala', '', null],
    ['removes the team if nobody else is wanted', '2', 'Baloncesto', null, null],
    ['sets the chosen team', '3', 'Baloncesto', '12', '12'],
  ])('%s for season %s, section %s and team %j', (_, season, section, chosen, expected) => {
    // The row is in team '11' of season '2'. An empty choice keeps that team only while season and
    // section both match, null removes it, and an id such as '12' wins even with another season.
    const row = { ...movement('CAS PENDING'), seasonId: '2', sportSection_name: 'Baloncesto', teamId: '11' };
    expect(teamAfter(row, season, section, chosen)).toBe(expected);
  });
});

// A new payer is needed only for an income whose holder changes to somebody else, and only if the
// old payer was missing or was the former holder. In the fifth case the payer becomes the holder;
// as that payer differs from the former holder, the choice stands.
it.each([
  ['paid by its holder', { userId: 'luis', payUserId: 'luis', value: 1 }, 'leo', true],
  ['without a payer', { userId: 'luis', payUserId: null, value: 1 }, 'leo', true],
  ['that concerned nobody', { userId: null, payUserId: null, value: 1 }, 'leo', true],
  ['paid by somebody else', { userId: 'luis', payUserId: 'ana', value: 1 }, 'leo', false],
  ['paid by somebody else, who becomes the holder', { userId: 'leo', payUserId: 'ana', value: 1 }, 'ana', false],
  ['that keeps its holder', { userId: 'leo', payUserId: 'leo', value: 1 }, 'leo', false],
  ['that loses its holder', { userId: 'leo', payUserId: 'leo', value: 1 }, null, false],
  ['that is an expense', { userId: 'luis', payUserId: null, value: -1 }, 'leo', false],
])('a movement %s needs a new payer with another holder: %j, %s, %s', (_name, movement, holder, expected) => {
  expect(losesPayer(movement, holder)).toBe(expected);
});

describe.each(['Europe/Madrid', 'America/New_York', 'Pacific/Auckland'])('a payment date read in %s', (zone) => {
  // The zone must be set before each test body runs, because new Date(2024, 2, 5) reads it there
  // to find local midnight.
  beforeEach(() => vi.stubEnv('TZ', zone));
  afterEach(() => vi.unstubAllEnvs());

  it('is the day that was chosen, whether stored as midnight in UTC or here', () => {
    expect(paymentDay('2024-03-05T00:00:00.000+00:00')).toBe('2024-03-05');
    // Month 2 is March. Local midnight in Madrid is 2024-03-04T23:00Z, which is no whole number of
    // days since the epoch, so paymentDay reads it in local time. The literal above is a whole
    // number and is read in UTC; local time would make it 4 March in New York.
    expect(paymentDay(new Date(2024, 2, 5).toISOString())).toBe('2024-03-05');
  });
});

it.each([
  ['María', 'García', 'López', 'NOR', 'María García López'],
  ['María', 'García', 'Pérez', 'NOR', 'María García Pérez'],
  ['María', 'García', null, 'NOR', 'María García'],
  ['Horno', 'Cliente', null, 'CLI', 'Horno'],
])(
  'a list names %s %s %s (%s) as %s, also after a second reading',
  (firstName, lastName, secondSurname, type, name) => {
    const userType = { type } as TransactionRow['user_userType'];
    const row = {
      ...movement('CAS PENDING'),
      ...{ user_firstName: firstName, user_lastName: lastName, user_secondSurname: secondSurname },
      ...{ payUser_firstName: firstName, payUser_lastName: lastName, payUser_secondSurname: secondSurname },
      ...{ user_userType: userType, payUser_userType: userType },
    };
    // The second pass finds ' García' already in the first name and returns it unchanged;
    // otherwise the surnames would be added twice. The type CLI keeps its first name alone.
    expect(shownRow(shownRow(row))).toMatchObject({ user_firstName: name, payUser_firstName: name });
  },
);

describe('the search', () => {
  const largest = Number.MAX_SAFE_INTEGER;

  // An open end is filled with the largest safe integer or a date 2000 years away, with the year
  // kept at four digits as in '0024-03-01'. A minimum of 0 still counts as set, and a null teamId
  // adds no filter.
  it.each<[SearchValues, object]>([
    [{}, {}],
    [{ valuemin: 0 }, { ranges: { value: { from: 0, to: largest } } }],
    [{ valuemax: -0.29 }, { ranges: { value: { from: -largest, to: -29 } } }],
    [{ datemin: '2024-02-29' }, { ranges: { date: { from: '2024-02-29', to: '4024-02-29' } } }],
    [{ datemax: '2024-03-01' }, { ranges: { date: { from: '0024-03-01', to: '2024-03-01' } } }],
    [{ paymentStatus: 'PAID', teamId: null }, { queries: { paymentStatus: ['PAID'] } }],
  ])('turns %j into its filters', (values, filters) => {
    // With two decimals -0.29 must become -29. The plain product is -28.999999999999996, so
    // cutting off the fraction would give -28.
    expect(searchResult(values, { iso: 'EUR', symbol: '€', decimals: 2 }).filters).toEqual(filters);
  });
});
