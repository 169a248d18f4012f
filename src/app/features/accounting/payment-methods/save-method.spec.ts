/*
 * Pins down two rules of the payment methods: which secret key goes into the saved body, for both
 * methods that have one, and whether an account counts as allowing a method before anybody touches
 * its form.
 */
import type { RedsysConfig, SavingRecord, StripeConfig } from '@core/records';
import { AccountEntry, methodForm } from './method-form';
import { methodBody } from './save-method';

// A null key stays null, whereas a mask becomes undefined, so the two cases must not be merged.
it.each([
  ['', 'whole-key', 'whole-key'],
  ['', '************1234', undefined],
  [' typed ', '••••1234', 'typed'],
  ['', null, null],
])('a secret key typed as "%s" and loaded as %s goes back as %s', (typed, loaded, sent) => {
  const form = methodForm();
  form.patchValue({ keys: { stripeSecret: typed, merchantKey: typed } });
  const values = { ...form.getRawValue(), savings: [] };
  const entry = { name: 'Tarjeta', description: null, allow: true };
  const gateway = methodBody('RDS', values, { ...entry, code: 'RDS', merchantKey: loaded }) as RedsysConfig;
  const processor = methodBody('STR', values, { ...entry, code: 'STR', stripeSecretKey: loaded }) as StripeConfig;
  expect([gateway.merchantKey, processor.stripeSecret]).toEqual([sent, sent]);
});

// A missing or null flag counts as allowed for TRA and STR, but DOM also needs an IBAN for that.
// GBT comes out undefined here although its flag is true.
it.each([
  ['TRA', {}, true],
  ['TRA', { allowTransfer: false }, false],
  ['STR', { allowStripe: null }, true],
  ['DOM', { IBAN: 'ES00' }, true],
  ['DOM', {}, undefined],
  ['DOM', { allowDom: true }, true],
  ['GBT', { allowGlobaTalent: true }, undefined],
] as const)('%s is saved for an untouched account %o as %s', (method, saving, allow) => {
  expect(new AccountEntry(saving as SavingRecord, method).values.allow).toBe(allow);
});
