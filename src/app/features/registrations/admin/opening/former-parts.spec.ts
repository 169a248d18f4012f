/*
 * Checks which parts of a registration `formerPartsOf` names as left over from last season, on
 * given days. The helpers build two consecutive seasons and a product with monthly dues, and each
 * test overrides what it is about. The first group looks at dues alone, the next test at every
 * part at once, and the last two at registrations without requests, for the season that is ending
 * and for the following one.
 */
import type { InscriptionRecord, SeasonRecord, ShopProductRecord } from '@core/records';
import { formerPartsOf } from './former-parts';

/**
 * Gives "2026/27" and "2027/28", since 2026 − 1999 is 27. The first ends on 1 July 2027, two
 * months before the second starts.
 */
const seasons = [2026, 2027].map((year) => ({
  id: `${year}`,
  title: `${year}/${year - 1999}`,
  start: `${year}-09-01T00:00:00Z`,
  end: `${year + 1}-07-01T00:00:00Z`,
})) as SeasonRecord[];

/**
 * One group with a single nameless option, so the group's name "Cuota" is what the results show.
 * Nine months from 2026-10-05 end with the due of 2027-06-05. Each call builds new objects, which
 * the tests may therefore change.
 */
function product(initDate: string, months: number): ShopProductRecord {
  const recurrence = { initDate, rrule: `RRULE:FREQ=MONTHLY;INTERVAL=1;COUNT=${months}` };
  const option = { name: null, stock: null, minBirthdate: null, maxBirthdate: null };
  const productGroupSubPrice = [{ data: [{ recurrent: true, recurrence }] }];
  return { productGroup: [{ name: 'Cuota', productGroupSub: [{ ...option, productGroupSubPrice }] }] } as never;
}

/**
 * The one pending request makes it a registration in use, for which places and birth years are not
 * looked at. Tests of an unused one set it to 0.
 */
const registration = { seasonId: '2027', finalDate: null, private: false, pendingRequest: 1 } as InscriptionRecord;
const read = { registration, product: null, teams: [], seasons };

describe('dues of a registration for 2027/28', () => {
  // In the fifth row the last due, 2028-05-05, is still to come, but the first falls before
  // 2026/27 ends, which is enough. In the third and fourth rows dues have begun in an earlier
  // month, which does not count once there are requests.
  it.each([
    ['2027-06-15', '2026-10-05', 9, true],
    ['2027-06-15', '2027-07-05', 10, false],
    ['2027-08-20', '2027-07-05', 10, false],
    ['2028-01-02', '2027-10-05', 9, false],
    ['2027-06-15', '2027-06-05', 12, true],
    ['2028-06-25', '2027-10-05', 9, true],
  ])('on %s those from %s on, %i of them, are from another season: %s', (today, first, months, isFormer) => {
    expect(!!formerPartsOf({ ...read, product: product(first, months) }, today).dues).toBe(isFormer);
  });
});

it('a copy says what it has kept, and a registration in use only what is over', () => {
  const copied = product('2026-10-05', 9);
  Object.assign(copied.productGroup[0].productGroupSub[0], { stock: 0, minBirthdate: 2014, maxBirthdate: 2015 });
  const copy = {
    ...registration,
    ...{ seasonId: '2026', finalDate: '2026-09-30', pendingRequest: 0, private: true },
    privateData: { dates: [{ min: 2014, max: null }], teams: ['1', '2'], roles: [] },
  };
  const teams = [
    { id: '1', name: 'Alevín', seasonId: '2026' },
    { id: '2', name: 'Infantil', seasonId: '2027' },
  ];
  const over = {
    season: '2026/27',
    lastDay: '2026-09-30',
    teams: [{ name: 'Alevín', season: '2026/27' }],
    dues: ['2026-10-05', '2027-06-05'],
  };
  // The day is the very one on which 2026/27 ends, so this also fixes that a season counts as over
  // from that moment. "Infantil" plays in 2027/28 and is left out.
  const parts = (changes: Partial<InscriptionRecord>) =>
    formerPartsOf({ ...read, registration: { ...copy, ...changes }, product: copied, teams }, '2027-07-01');
  expect(parts({})).toEqual({
    ...over,
    accessYears: [{ min: 2014, max: null }],
    places: [{ name: 'Cuota', stock: 0 }],
    birthYears: [{ name: 'Cuota', min: 2014, max: 2015 }],
  });
  // With requests, only what is surely over remains.
  expect(parts({ validatedRequest: 12 })).toEqual(over);
});

it.each([
  // Day, first due, places, what is named.
  ['2027-06-10', '2027-09-05', 20, ['season', 'places']],
  ['2027-06-10', '2027-09-05', null, ['season']],
  ['2027-06-10', '2027-06-20', null, []],
  ['2027-06-10', null, null, []],
  ['2027-03-10', '2027-07-05', 20, []],
])('a new registration for the season that ends in June 2027, on %s with dues from %s and %s places: %j', (...row) => {
  const [today, first, stock, expected] = row;
  const made = first ? product(first, 1) : null;
  if (made) Object.assign(made.productGroup[0].productGroupSub[0], { stock });
  const copy = { ...registration, seasonId: '2026', pendingRequest: 0 };
  // Compares the order too: the season comes first, then the parts as `formerPartsOf` adds them.
  // In the second row the season is named just because the first due, 2027-09-05, comes after its
  // end.
  expect(Object.keys(formerPartsOf({ ...read, registration: copy, product: made }, today))).toEqual(expected);
});

describe('a registration for 2027/28 that nobody has signed up for yet', () => {
  // On 2028-01-12, dues from 2028-01-05 begin in the current month and raise no doubt, so 20
  // places are not named, though 0 places are. Dues from 2027-10-05 began in an earlier month, and
  // then places and birth years are named as well.
  it.each([
    // Day, first due, places, what is named.
    ['2027-06-15', '2027-10-05', 20, ['places', 'birthYears']],
    ['2027-09-20', '2027-10-05', 20, ['places', 'birthYears']],
    ['2028-01-12', '2028-01-05', 20, []],
    ['2028-01-12', '2028-01-05', 0, ['places']],
    ['2028-01-12', '2027-10-05', 20, ['dues', 'places', 'birthYears']],
  ])('names on %s, with dues from %s on and %i places: %j', (today, first, stock, expected) => {
    const made = product(first, 5);
    Object.assign(made.productGroup[0].productGroupSub[0], { stock, minBirthdate: 2014, maxBirthdate: 2015 });
    const unused = { ...registration, pendingRequest: 0 };
    expect(Object.keys(formerPartsOf({ ...read, registration: unused, product: made }, today))).toEqual(expected);
  });
});
