/*
 * Tests the rules behind the edit form and the request bodies as plain functions, without a
 * component or form controls. `stored` supplies a record, `storedState` or `newState` turns it
 * into a state, and `after` replays what a user enters. The cases then look at the resulting
 * draft, its locks, or the body that `createBody`, `updateBody` or `copyBody` makes of it. The
 * body tests run in several time zones because days must not shift on their way through.
 */
import { dayOf } from '@core/days/dates';
import type { SavingRecord, TransactionRecord } from '@core/records';
import { merge } from '@shared/forms/merge';
import { copyBody, createBody, updateBody } from './edit-body';
import {
  afterChange,
  checkMoney,
  lockedFields,
  methodsOffered,
  needsPayer,
  needsPeople,
  newState,
  storedState,
  withTutors,
} from './edit-rules';
import type { Draft, EditState, Field } from './edit-rules';

const coin = { iso: 'EUR', symbol: '€', decimals: 2 };
const stamp = '2024-03-05T00:00:00.000+00:00';

/**
 * The base is an income of 1999 minor units, paid by TRA, whose holder and payer differ. `changes`
 * is spread last, so a case names just what deviates.
 */
const stored = (changes: Partial<TransactionRecord> = {}): TransactionRecord => ({
  ...{ id: '1', concept: 'Cuota', value: 1999, date: stamp, paymentDate: stamp, description: '' },
  ...{ paymentStatus: 'PAID', paymentMethod: 'TRA', savingId: 'bar', seasonId: '2', sectionId: '3', teamId: '4' },
  ...{ categoryId: null, userId: 'holder', payUserId: 'payer', billId: null, sepaId: null },
  ...changes,
});

/**
 * 'bar' allows neither DOM nor RDS and has no IBAN, while 'main' has all of them. Both allow GBT
 * by their flag, so a GBT case that clears 'bar' shows the effect of the missing IBAN.
 */
const savings = [
  { id: 'bar', IBAN: null, allowDom: false, allowRedsys: false, allowGlobaTalent: true },
  { id: 'main', IBAN: 'ES00', allowDom: true, allowRedsys: true, allowGlobaTalent: true },
] as SavingRecord[];

/** Applies the user's changes one after another. */
const after = (state: EditState, ...steps: Partial<Draft>[]) =>
  steps.reduce(
    (last, step) => afterChange({ ...last, draft: { ...last.draft, ...step } }, Object.keys(step)[0] as Field, savings),
    state,
  );

const seriesFields = ['dayPay', 'times', 'endType', 'endDate', 'endTimes'];
/**
 * The fields of a series are left out because these cases are about single movements. Sorting
 * makes the comparison independent of the order in which locks are added.
 */
const locks = (state: EditState) => [...lockedFields(state)].filter((field) => !seriesFields.includes(field)).sort();
/**
 * These fields are locked together in several cases, which then add the status or the concept.
 */
const money = ['transactionType', 'paymentMethod', 'savingId', 'date', 'value', 'userId', 'payUserId', 'paymentDate'];

describe('the locks of a stored movement', () => {
  // Each row has the changes to the base record, the locked fields and the expected `isRawForm`.
  // The pending -5 locks two fields: an expense has no payer, and what is not paid has no payment
  // date.
  it.each<[Partial<TransactionRecord>, string[], boolean]>([
    [{}, [], false],
    [{ value: -5, paymentStatus: 'PENDING' }, ['payUserId', 'paymentDate'], false],
    [{ paymentMethod: 'RDS' }, [...money, 'paymentStatus'], true],
    [{ paymentMethod: 'STR', paymentStatus: 'ERRORPAID' }, ['paymentStatus', 'paymentDate'], true],
    [{ paymentMethod: 'GBT', paymentStatus: 'CONFIRM' }, [...money, 'paymentStatus'], true],
    [{ paymentMethod: 'GBT', paymentStatus: 'PENDING' }, ['paymentDate'], false],
    [{ sepaId: '7' }, money, true],
    [{ paymentMethod: 'INT' }, [...money, 'concept'], true],
    [{ sepaId: '7', paymentStatus: 'VOIDED' }, [...money, 'paymentStatus'], true],
  ])('%j', (changes, fields, isRawForm) => {
    const state = storedState(stored(changes), coin);
    // The list is copied before sorting because `sort` works in place, and some rows pass the
    // shared `money` array itself.
    expect([locks(state), state.isRawForm]).toEqual([[...fields].sort(), isRawForm]);
  });

  it('leaves a copy open but for the status of an outside method, and sends no payment date', () => {
    const copyOf = (changes: Partial<TransactionRecord>) =>
      storedState(stored({ sepaId: '7', ...changes }), coin, true);
    // The same `sepaId` locks all money fields of an edited movement, as the table above shows; in
    // a copy just the payment date stays locked.
    expect(locks(copyOf({}))).toEqual(['paymentDate']);
    expect(locks(copyOf({ paymentMethod: 'RDS' }))).toEqual(['paymentDate', 'paymentStatus']);
    const card = copyBody(copyOf({ paymentMethod: 'RDS' }), coin, stored());
    expect([card.paymentStatus, card.paymentDate]).toEqual(['PENDING', undefined]);
    // For GBT the key itself has to be absent from the body, whereas an RDS copy sends PENDING.
    expect(copyBody(copyOf({ paymentMethod: 'GBT' }), coin, stored())).not.toHaveProperty('paymentStatus');
  });

  // The first row is a new movement: STR is not offered although it is configured. In the other
  // rows nothing is configured, yet the stored method remains on offer.
  it.each<[TransactionRecord['paymentMethod'] | null, string[], string]>([
    [null, ['STR', 'GBT'], 'DOM TRA CAS GBT'],
    ['GBT', [], 'DOM TRA CAS RDS GBT'],
    ['RDS', [], 'STR DOM TRA CAS RDS GBT'],
  ])('offers the methods for %s with %j configured', (paymentMethod, configured, offered) => {
    // For null the `&&` passes null on, which stands for a movement that is not stored yet.
    expect(methodsOffered(configured, paymentMethod && stored({ paymentMethod })).join(' ')).toBe(offered);
  });
});

describe('the reactions of the form', () => {
  // The cases start from the paid TRA income on account 'bar'. A movement that becomes paid takes
  // the earlier of its date and today: 2024-04-01 is past and is kept, while 2999-01-05 gives
  // today.
  it.each<[string, Partial<Draft>[], Partial<Draft>]>([
    [
      'an expense drops payer and method',
      [{ paymentMethod: 'DOM' }, { transactionType: 0 }],
      { payUserId: null, paymentMethod: null },
    ],
    ['an income takes the holder as payer', [{ transactionType: 0 }, { transactionType: 1 }], { payUserId: 'holder' }],
    ['another holder leaves the payer', [{ userId: 'other' }], { payUserId: 'payer' }],
    [
      'a chosen payer stays, even if a passed holder was the same',
      [{ payUserId: 'parent' }, { userId: 'parent' }, { userId: 'child' }],
      { payUserId: 'parent' },
    ],
    [
      'RDS resets NOTPAID and the account',
      [{ paymentStatus: 'NOTPAID' }, { paymentMethod: 'RDS' }],
      { paymentStatus: 'PENDING', savingId: null },
    ],
    [
      'GBT keeps NOTPAID and needs an IBAN',
      [{ paymentStatus: 'NOTPAID' }, { paymentMethod: 'GBT' }],
      { paymentStatus: 'NOTPAID', savingId: null },
    ],
    ['STR resets PAID only', [{ paymentMethod: 'STR' }], { paymentStatus: 'PENDING', savingId: 'bar' }],
    ['DOM keeps any account', [{ paymentMethod: 'DOM' }], { paymentStatus: 'PAID', savingId: 'bar' }],
    ['PENDING has no payment date', [{ paymentStatus: 'PENDING' }, { date: '2024-04-01' }], { paymentDate: null }],
    [
      'PAID takes the date',
      [{ paymentStatus: 'PENDING' }, { date: '2024-04-01' }, { paymentStatus: 'PAID' }],
      { paymentDate: '2024-04-01' },
    ],
    ['a payment date stays', [{ date: '2024-04-01' }], { paymentDate: '2024-03-05' }],
    [
      'a fee that is paid early is paid today',
      [{ paymentStatus: 'PENDING' }, { date: '2999-01-05' }, { paymentStatus: 'PAID' }],
      { paymentDate: dayOf(new Date()) },
    ],
    ['another season drops the team', [{ seasonId: '9' }], { teamId: null }],
  ])('%s', (_name, steps, expected) => {
    // Each step has to hold a single field, since `after` reports the first key of a step as the
    // changed one. `toMatchObject` leaves the fields that a case does not name unchecked.
    expect(after(storedState(stored(), coin), ...steps).draft).toMatchObject(expected);
  });

  /** A list stands for the moment when the tutors of a new holder become known. */
  it.each<[string, (Partial<Draft> | string[])[], string | null, boolean]>([
    ['an adult pays', [{ userId: 'ana' }, []], 'ana', false],
    ['for a child nobody is preset', [{ userId: 'leo' }, ['ana', 'luis']], null, true],
    ['nobody is preset before the tutors are known', [{ userId: 'leo' }], null, true],
    ['a child instead of an adult', [{ userId: 'ana' }, [], { userId: 'leo' }, ['ana']], null, true],
    ['an adult instead of a child', [{ userId: 'leo' }, ['ana'], { userId: 'luis' }, []], 'luis', false],
    [
      'a chosen tutor stays',
      [{ userId: 'leo' }, ['ana'], { payUserId: 'ana' }, { userId: 'eva' }, ['ana']],
      'ana',
      true,
    ],
    ['whoever was chosen before the child', [{ payUserId: 'luis' }, { userId: 'leo' }, ['ana']], 'luis', true],
    ['a child may be chosen itself', [{ userId: 'leo' }, ['ana'], { payUserId: 'leo' }], 'leo', true],
    ['no holder', [{ userId: 'leo' }, ['ana'], { userId: null }], null, false],
    ['an expense for a child', [{ transactionType: 0 }, { userId: 'leo' }, ['ana']], null, false],
    [
      'which becomes an income',
      [{ transactionType: 0 }, { userId: 'leo' }, ['ana'], { transactionType: 1 }],
      null,
      true,
    ],
    ['the same for an adult', [{ transactionType: 0 }, { userId: 'ana' }, [], { transactionType: 1 }], 'ana', false],
  ])('presets who pays a new movement: %s', (_name, steps, payer, isRequired) => {
    // The start is an income without a holder. Choosing 'ana' and then receiving an empty list
    // makes her the payer with nothing left to require; 'leo' with the tutors 'ana' and 'luis'
    // ends without a payer, and one is required.
    const start = newState({ transactionType: 1 });
    // An array among the steps is the arrival of tutors and goes to `withTutors`; an object is an
    // entry by the user.
    const state = steps.reduce(
      (last: EditState, step) => (Array.isArray(step) ? withTutors(last, step) : after(last, step)),
      start,
    );
    expect([state.draft.payUserId, needsPayer(state)]).toEqual([payer, isRequired]);
  });

  it('needs people and locks the status until a plain method is chosen', () => {
    const gateway = after(newState(), { paymentMethod: 'RDS' });
    // Cash is chosen on top of the gateway state, so the test also proves that both effects are
    // taken back.
    const cash = after(gateway, { paymentMethod: 'CAS' });
    expect([gateway, cash].map((state) => [needsPeople(state), state.isStatusLocked])).toEqual([
      [true, true],
      [false, false],
    ]);
  });
});

it('keeps what somebody else has changed while the form was open', () => {
  const opened = stored({ paymentStatus: 'PENDING', paymentDate: null });
  const state = after(storedState(opened, coin), { concept: 'Cuota de marzo' });
  const bodyOf = (movement: TransactionRecord) => updateBody(storedState(movement, coin), coin, movement);
  // `before` is the body of the untouched form, and `present` is what a colleague has made of the
  // movement: 2500 instead of 1999, and paid.
  const [before, present] = [bodyOf(opened), bodyOf(stored({ value: 2500 }))];
  const typed = updateBody(state, coin, opened);
  // `typed` differs from `before` in the concept alone, so the merge takes that from the user and
  // amount, status and payment date from `present`.
  const body = merge({ stored: before, shown: before, typed, present }).values;
  expect(body).toMatchObject({ concept: 'Cuota de marzo', value: 2500, paymentStatus: 'PAID', paymentDate: stamp });
});

// The zones lie on both sides of UTC. Midnight UTC on 5 March is still the evening of 4 March in
// New York, so a body built from local days would move the date there.
describe.each(['Europe/Madrid', 'America/New_York', 'Pacific/Auckland'])('the body in %s', (zone) => {
  beforeEach(() => vi.stubEnv('TZ', zone));
  afterEach(() => vi.unstubAllEnvs());

  it('returns an untouched movement as it came', () => {
    // The amount -29 tests rounding, as 0.29 times 100 is slightly less than 29 in floating point.
    // The payment date is midnight of 5 March in Madrid written in UTC, and has to come back
    // unchanged.
    const movement = stored({ value: -29, paymentDate: '2024-03-04T23:00:00.000Z', paymentMethod: 'INT' });
    const { id: _id, sepaId: _sepa, categoryId: _category, billId: _bill, ...fields } = movement;
    expect(updateBody(storedState(movement, coin), coin, movement)).toEqual({
      ...fields,
      payUserId: 'holder',
      recurrent: false,
    });
  });

  it('does not leave a movement paid when it becomes a card movement', () => {
    // Choosing RDS clears 'bar', which does not take it, so the second step picks an account that
    // does.
    const state = after(storedState(stored(), coin), { paymentMethod: 'RDS' }, { savingId: 'main' });
    expect(updateBody(state, coin, stored())).toMatchObject({ paymentMethod: 'RDS', paymentStatus: 'PENDING' });
  });

  // The status in each row is the one the movement has now, while the form's own status is PENDING
  // throughout. Changing the amount to 3 is refused if the movement is PAID, but passes on a
  // NOTPAID one when the new status comes with it.
  it.each([
    ['a new status of a voided movement', { paymentStatus: 'NOTPAID' }, 'VOIDED', true],
    ['a new amount of a movement that was paid meanwhile', { value: 3 }, 'PAID', true],
    ['another concept of a voided movement', { concept: 'Fee' }, 'VOIDED', false],
    ['a new status of a movement that was paid meanwhile', { paymentStatus: 'NOTPAID' }, 'PAID', false],
    ['a new amount together with the new status', { value: 3, paymentStatus: 'PENDING' }, 'NOTPAID', false],
    ['the payment date of a movement that came back meanwhile', { paymentDate: '2024-03-05' }, 'NOTPAID', true],
  ] as const)('checks %s', (_, changes, paymentStatus, isRefused) => {
    // The call is wrapped in a function so that `expect` can run it and catch what it throws.
    const check = () => checkMoney(changes, stored({ paymentStatus }), 'PENDING');
    if (isRefused) expect(check).toThrow();
    else expect(check).not.toThrow();
  });

  it.each(['PENDING', 'VOIDED'] as const)(
    'takes the payer from a %s income that becomes an expense',
    (paymentStatus) => {
      const movement = stored({ paymentStatus });
      const state = after(storedState(movement, coin), { transactionType: 0 });
      // The payer has to be sent as null, since a body without the key would not say that it is to
      // be removed.
      expect(updateBody(state, coin, movement)).toMatchObject({ value: -1999, payUserId: null });
    },
  );

  it('keeps the payment that is due on the last day of a series', () => {
    // The movement is dated 31 October, yet with pay day 5 the rule starts on 5 October. `UNTIL`
    // includes its own moment, so midnight UTC on 5 January keeps the payment due that day.
    const series = { recurrent: true, dayPay: 5, endType: 'date', endDate: '2025-01-05', date: '2024-10-31' } as const;
    // With a currency of no decimals the amount 7 stays 7 in the body.
    const body = createBody(newState({ ...series, transactionType: 1, value: 7, paymentStatus: 'PAID' }), {
      ...coin,
      decimals: 0,
    });
    expect(body).toMatchObject({
      value: 7,
      date: '2024-10-31T00:00:00.000+00:00',
      recurrence: 'RRULE:FREQ=MONTHLY;INTERVAL=1;UNTIL=20250105T000000Z;DTSTART=20241005T000000Z\n',
    });
  });
});
