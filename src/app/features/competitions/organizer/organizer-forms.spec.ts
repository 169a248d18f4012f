/*
 * Pins down the input rules of two forms: which web addresses an organizer may have, which values
 * the fields of a scoring rule take at and just past their limits, and what is left of the form's
 * value once the numbers are locked.
 */
import { lockNumbers, ruleForm } from './rule-form';
import { webAddress } from './web-address';

describe('the web address of an organizer', () => {
  it.each([
    ['https://liga.example/a_b?c=1&d=(2)#e', true],
    ['http://x.es', true],
    ['www.x.es', false],
    ['HTTP://x.es', false],
    ['https://localhost', false],
    ['https://x.e', false],
    // Many dots before a wrong character must not freeze the page.
    [`https://${'a.'.repeat(60)} `, false],
  ])('%s: %s', (url, isValid) => expect(webAddress.test(url)).toBe(isValid));
});

describe('ruleForm', () => {
  it.each([
    ['name', 'x'.repeat(20), true],
    ['name', 'x'.repeat(21), false],
    ['winPoints', -999, true],
    ['winPoints', 0, true],
    ['winPoints', 1000, false],
    ['drawPoints', 1.5, false],
    ['losePoints', null, false],
    ['showedScore', 999, true],
    ['notShowedScore', -1, false],
  ])('%s of %s: %s', (name, value, isValid) => {
    const control = ruleForm().get(name)!;
    control.setValue(value);
    // Checks the control and not the form, whose other required fields are still empty.
    expect(control.valid).toBe(isValid);
  });

  it('holds only the name of a rule in use', () => {
    const form = ruleForm();
    form.patchValue({ name: 'General', winPoints: 2 });
    lockNumbers(form, true);
    // Angular leaves disabled controls out of `value`, so the 2 is missing here although its
    // control still holds it.
    expect(form.value).toEqual({ name: 'General' });
  });
});
