/*
 * Checks how an account's switches and the club's configuration decide together which methods are
 * offered, and when an account needs an IBAN. The accounts are partial on purpose, because a
 * missing switch is read in two ways: `accountTakes` counts it as on, `takesBankPayments` as off.
 */
import { accountTakes, offeredMethods, takesBankPayments } from './payment-methods';
import type { PaymentMethodCode, SavingRecord } from './records';

const switches = {
  STR: 'allowStripe',
  DOM: 'allowDom',
  TRA: 'allowTransfer',
  RDS: 'allowRedsys',
  GBT: 'allowGlobaTalent',
} as const;
const codes = Object.keys(switches) as (keyof typeof switches)[];

describe('payment methods', () => {
  it.each([
    [true, true],
    [false, false],
    [null, true],
    [undefined, true],
  ])('reads a switch that is %s as %s', (stored, takes) => {
    for (const code of codes) expect(accountTakes({ [switches[code]]: stored }, code)).toBe(takes);
    expect(accountTakes({}, 'CAS')).toBe(true);
  });

  it('offers what both the club and the account allow, in the order of the club', () => {
    const all = ['CAS', ...codes, 'INT'] as PaymentMethodCode[];
    // The club refuses GBT here and the first account below refuses DOM, while INT is allowed and
    // still must not be offered.
    const configured = all.map((code) => ({ code, allow: code !== 'GBT' }));
    const offered = (saving?: Partial<SavingRecord>) => offeredMethods(configured, saving).map(({ code }) => code);
    expect(offered({ allowDom: false })).toEqual(['CAS', 'STR', 'TRA', 'RDS']);
    expect(offered()).toEqual(['CAS', 'STR', 'DOM', 'TRA', 'RDS']);
  });

  it('lets an old cash box do without an IBAN until a bank pays into it', () => {
    const needs = (saving: Partial<SavingRecord>) => takesBankPayments(saving as SavingRecord);
    // TRA has a switch but no `needsIban`, so turning it on demands nothing.
    expect([{}, { allowDom: false }, { allowTransfer: true }].some(needs)).toBe(false);
    expect([{ allowDom: true }, { allowGlobaTalent: true }].every(needs)).toBe(true);
  });
});
