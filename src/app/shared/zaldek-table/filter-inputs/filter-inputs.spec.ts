/*
 * Drives the text, amount and date filters through their native inputs under fake timers and
 * checks what arrives at onStop. A test first calls show, which creates the component, starts a
 * fresh list in reported and puts the native input in field; type then writes into that input and
 * lets time pass. No table is present, so an emitted value comes back to the component only where
 * a test calls setValue.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { InputDateComponent } from './input-date.component';
import { InputDelayMoneyComponent } from './input-delay-money.component';
import { InputDelayComponent } from './input-delay.component';

describe('filter inputs', () => {
  let field: HTMLInputElement;
  let reported: unknown[];
  let setValue: (value: unknown) => void;

  function show(
    component: Type<{ onStop: { subscribe: (on: (value: unknown) => void) => unknown } }>,
    inputs = {},
  ): void {
    const fixture = TestBed.createComponent(component);
    // The inputs are set before the first detectChanges, so the first rendering already has them.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    reported = [];
    fixture.componentInstance.onStop.subscribe((value) => reported.push(value));
    setValue = (value) => {
      fixture.componentRef.setInput('value', value);
      fixture.detectChanges();
    };
    fixture.detectChanges();
    field = fixture.nativeElement.querySelector('input');
  }

  // The default wait equals the delay of 1000 that the delayed fields get here, so a plain call
  // lets the pause run out, while 900 leaves the timer pending.
  function type(text: string, wait = 1000): void {
    field.value = text;
    field.dispatchEvent(new Event('input'));
    vi.advanceTimersByTime(wait);
  }

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });
  afterEach(() => vi.useRealTimers());

  it('report a text once the person pauses, if it is another one', () => {
    show(InputDelayComponent, { delay: 1000 });
    // After 900 of 1000 ms the next text restarts the timer, so "a" is never emitted. In the same
    // way "abc" gives way to a second "ab", which equals the last reported text and is dropped.
    type('a', 900);
    type('ab');
    type('abc', 900);
    type('ab');
    expect(reported).toEqual(['ab']);
    type('');
    expect(reported).toEqual(['ab', '']);
  });

  it.each([
    ['shortly after the field has been left', new Event('blur'), 300],
    ['at once on Enter', new KeyboardEvent('keydown', { key: 'Enter' }), 0],
  ])('report a text %s', (_, event, pause) => {
    show(InputDelayComponent, { delay: 1000 });
    // With no time passed the text is still pending, so the event that follows decides when it is
    // emitted: blur restarts the timer with 300 ms, and Enter applies the text synchronously.
    type('ana', 0);
    field.dispatchEvent(event);
    vi.advanceTimersByTime(pause);
    expect(reported).toEqual(['ana']);
  });

  it('report the same text again after the filter was taken away', () => {
    show(InputDelayComponent, { delay: 1000 });
    type('ana');
    // Handing the value back matters: the directive forgets its last reported text only when its
    // text input changes. Without this step the input would stay "" through the null, and the
    // second "ana" would count as already reported.
    setValue('ana');
    setValue(null);
    expect(field.value).toBe('');
    type('ana');
    expect(reported).toEqual(['ana', 'ana']);
  });

  it('take amounts as people write them and report minor units', () => {
    const coin = { iso: 'EUR', symbol: '€', decimals: 2 };
    TestBed.inject(ClubsService).setClubData({ id: '1', clubConfig: { coin } } as ClubRecord);
    show(InputDelayMoneyComponent, { delay: 1000, value: 1250 });
    expect(field.value).toBe('12,5');
    // The mark is a comma here, yet "1.1" has one reading and gives 110. "1.500" can mean 1500 or
    // 1.5 and gives "", while "1.500,5" is clear again and gives 150050.
    for (const text of ['1.1', '1.500', '1.500,5', '0', '', '1.500,00 €']) type(text);
    expect(reported).toEqual([110, '', 150_050, 0, '', 150_000]);
  });

  it.each([
    [2, '1.500', '', ': 1500 / 1,5'],
    [2, 'mil', '', '.'],
    [2, '12,345', '', '.'],
    [0, '1.500', 1500, ''],
  ])('in a currency with %i decimals, take "%s" as %j', (decimals, text, expected, hint) => {
    const coin = { iso: 'EUR', symbol: '€', decimals };
    TestBed.inject(ClubsService).setClubData({ id: '1', clubConfig: { coin } } as ClubRecord);
    show(InputDelayMoneyComponent, { delay: 1000 });
    // No value is set, and an unclear text also means "", so the component goes on showing the
    // typed text and can explain what is wrong with it.
    type(text);
    // The tooltip is opened by an effect that runs after rendering, and it then needs its own
    // timer, hence the tick before the time is advanced.
    TestBed.tick();
    vi.advanceTimersByTime(1000);
    expect(reported).toEqual(expected === '' ? [''] : [expected]);
    // Every text contains "", so the row with an empty hint checks the amount alone.
    expect(document.querySelector('mat-tooltip-component')?.textContent ?? '').toContain(hint);
  });

  it('leave an amount as it is being typed when the table hands it back', () => {
    show(InputDelayMoneyComponent, { delay: 1000 });
    // "12.0" is emitted as 1200. When 1200 comes back it equals what the typed text means, so the
    // text stays instead of becoming "12"; null means something else and empties the field.
    type('12.0');
    setValue(reported[0]);
    expect(field.value).toBe('12.0');
    setValue(null);
    expect(field.value).toBe('');
  });

  it.each([
    [false, '2021-03-05'],
    [undefined, '2021-03-05T00:00:00.000+00:00'],
  ])('report a picked day (time zone: %s)', (timezone, expected) => {
    // The value makes the calendar open on March 2021. An undefined time zone counts as set,
    // because only false asks for the day alone.
    show(InputDateComponent, { timezone, value: '2021-03-04' });
    // The calendar is drawn in an overlay outside the fixture, and its cells exist only once it is
    // open, so they are looked up in the document on each call.
    const days = () => Array.from(document.querySelectorAll<HTMLElement>('.mat-calendar-body-cell'));
    field.click();
    TestBed.tick();
    days()
      .find((day) => day.textContent.trim() === '5')!
      .click();
    expect(reported).toEqual([expected]);
  });

  it('report a day once it is typed whole, and mark a text that is none when it is left', () => {
    show(InputDateComponent, { timezone: false });
    type('2021-03-0');
    // Typing alone does not mark the field, since an unfinished day is normal; the change event
    // does.
    field.dispatchEvent(new Event('change'));
    TestBed.tick();
    expect(field.ariaInvalid).toBe('true');
    type('2021-03-05');
    TestBed.tick();
    expect(field.ariaInvalid).toBe('false');
    expect(reported).toEqual(['2021-03-05']);
  });

  it('report no day once a text that is none has been deleted', () => {
    show(InputDateComponent, { timezone: false });
    setValue('2021-03-05');
    // This text is no day, so the filter keeps its former day. Only the empty field reports null.
    type('05/03/202');
    expect(reported).toEqual([]);
    type('');
    expect(reported).toEqual([null]);
  });

  it('take the digits that are typed while the calendar is open', () => {
    show(InputDateComponent);
    document.body.append(field);
    field.click();
    TestBed.tick();
    // The component listens on the document while the calendar is open. A synthetic key press
    // writes no character, so the test fills in the "1" itself.
    const press = (key: string) => document.dispatchEvent(new KeyboardEvent('keydown', { key }));
    press('1');
    expect(document.activeElement).toBe(field);
    // The calendar has not closed yet, and a selected text would be replaced.
    field.value = '1';
    // The listener ends after one digit, so the second one must not select the text again: equal
    // start and end mean that nothing is selected.
    press('4');
    expect(field.selectionStart).toBe(field.selectionEnd);
    field.remove();
  });
});
