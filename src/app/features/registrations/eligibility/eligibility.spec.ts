/*
 * Pins down the exact text with which checkUser() refuses, or its absence when a person is
 * admitted. rules() builds a record in which whatever a test leaves out sets no limit, so each
 * case shows only what it is about. why() then judges with a fake translator and a fixed clock,
 * which keeps the results independent of catalogues and of the day of the run.
 */
import type { Me } from '@core/records';
import { checkUser } from './eligibility';
import type { Candidate, InscriptionEligibility, ProductGroupEligibility } from './eligibility';

type Option = Partial<ProductGroupEligibility['subGroups'][number]>;

/**
 * Gives the key's last part followed by the values, such as "born_between 2010 2012". A refusal
 * without names passes undefined, which joins as an empty text, and trim() removes the space
 * before it.
 */
const translate = (key: string, values: object = {}) =>
  [key.split('.').at(-1), ...Object.values(values)].join(' ').trim();
const years = (minBirthdate: number | null, maxBirthdate: number | null, more?: Option): Option => ({
  minBirthdate,
  maxBirthdate,
  ...more,
});
const noLimit = { minBirthdate: null, maxBirthdate: null, gender: null, stock: null };
const privateData = { dates: [], roles: [], teams: [] };

function rules(
  options: Option[],
  more: Partial<InscriptionEligibility['inscription']> = {},
  required = true,
): InscriptionEligibility {
  return {
    id: '1',
    title: 'A&B',
    inscription: { initialDate: null, finalDate: null, private: false, privateData, ...more },
    products: [{ required, subGroups: options.map((option) => ({ ...noLimit, ...option })) }],
  };
}

const girl = { birthdate: '2011-06-01', gender: 'female' };
/**
 * Months count from 0, so this is noon on 10 May, twelve hours into the closing day used below.
 */
const now = new Date(2024, 4, 10, 12);
const why = (records: InscriptionEligibility[], person: Candidate = girl, me?: Me) =>
  checkUser(records, person, true, { translate, now, me }).why;
/**
 * The title is expected in escaped form, but the reasons go in as they are, so a test must write
 * them already escaped.
 */
const refused = (...reasons: string[]) =>
  `cannot_purchase_date <p><b>A&amp;B</b></p><ul>${reasons.map((reason) => `<li>${reason}</li>`).join('')}</ul>`;

describe('checkUser', () => {
  // Both bounds include their whole year, from the first of January to the end of December. A
  // missing birth date isn't held against anyone.
  it.each([
    [years(2010, 2012), '2010-01-01', undefined],
    [years(2010, 2012), '2012-12-31', undefined],
    [years(2010, 2012), '2013-01-01', refused('born_between 2010 2012')],
    [years(2010, null), '2009-12-31', refused('born_after 2010')],
    [years(null, 2012), '2013-01-01', refused('born_before 2012')],
    [years(2010, 2010), '2011-01-01', refused('born_in 2010')],
    [years(2010, 2010), null, undefined],
  ])('judges %j on the birth date %s', (option, birthdate, expected) => {
    expect(why([rules([option])], { birthdate })).toBe(expected);
  });

  // The girl was born in 2011. When no single option admits her, the first fits her age and the
  // second her gender; gender is asked only of options for her age, hence not_gender alone.
  it.each<[string, Option[], string | undefined]>([
    ['the only option is sold out', [{ stock: 0 }], 'not_stock_first'],
    ['an oversold option does not hide a free one', [{ stock: -1 }, { stock: 1 }], undefined],
    ['only her own option is sold out', [years(2011, 2011, { stock: 0 }), years(2015, 2015)], 'not_stock_first'],
    ['age bars her although places are counted', [years(2015, 2015, { stock: 5 })], refused('born_in 2015')],
    [
      'no single option admits her',
      [years(2010, 2012, { gender: 'male' }), years(2013, 2015, { gender: 'female' })],
      refused('not_gender'),
    ],
    ['age and gender both bar her', [years(2015, 2015, { gender: 'male' })], refused('born_in 2015', 'not_gender')],
  ])('names the real cause when %s', (_, options, expected) => {
    expect(why([rules(options)])).toBe(expected);
  });

  it('ignores optional groups and registrations without product data', () => {
    // The sold-out group would give not_stock_first if it were required.
    expect(why([{ id: '9' }, rules([{ stock: 0 }], {}, false)])).toBeUndefined();
  });

  it('stops at a closed registration, whose bare closing day counts from its start', () => {
    // The first record refuses by gender and the third by stock. Neither shows in the result,
    // because the second ends the walk and its message replaces the reasons gathered before.
    const records = [rules([{ gender: 'male' }]), rules([{}], { finalDate: '2024-05-10' }), rules([{ stock: 0 }])];
    expect(why(records)).toBe('not_available_form A&amp;B');
  });

  it('lets only the listed roles and teams into a private registration', () => {
    const record = {
      ...rules([{}], { private: true, privateData: { ...privateData, roles: ['PLA'] } }),
      teams: [{ id: '11', name: '<Sénior>' }],
    };
    // Here the code is nested under role, while the follower below has it directly; both shapes
    // must be understood.
    const playerOf = (teamId: string): Candidate => ({ roles: [{ role: { code: 'PLA' }, teamRole: [{ teamId }] }] });
    expect(why([record], playerOf('11'))).toBeUndefined();
    // Has the wanted role, but is tied to the team only as TFN, which doesn't make a member.
    const follower: Candidate = { roles: [{ code: 'PLA' }, { code: 'TFN', teamRole: [{ teamId: '11' }] }] };
    for (const person of [playerOf('12'), girl])
      expect(why([record], person)).toBe(refused('roles: PLA', 'teams: &lt;Sénior&gt;'));
    expect(why([record], follower)).toBeDefined();
  });

  it("judges the signed-in user by the session's birth date", () => {
    const me = { id: '7', birthdate: '2011-01-01' } as Me;
    // The ids match, so 2011 from the session counts. With 1980 from the form she would be
    // refused.
    expect(why([rules([years(2011, 2011)])], { id: '7', userData: { birthdate: '1980-01-01' } }, me)).toBeUndefined();
  });
});
