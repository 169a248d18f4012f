/*
 * Drives the day field through Material's harnesses, as a user would: text is typed and the field
 * left, or a day is picked in the calendar. `create` loads a locale, empties the shared form and
 * draws the field; the tests then compare what the control holds with what the input shows, or
 * read the errors.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatDatepickerInputHarness } from '@angular/material/datepicker/testing';
import { MatFormFieldHarness } from '@angular/material/form-field/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { InitializeMomentService } from '@core/services/initialize-moment.service';
import { DayFieldComponent } from './day-field.component';

describe('DayFieldComponent', () => {
  // Shared by all tests, so `create` resets it; otherwise a day from one test would still be there
  // in the next.
  const form = new FormGroup({ birthdate: new FormControl<string | null>(null, Validators.required) });

  async function create(locale: string, inputs: object = {}) {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    // Loaded before the component exists, so that its first drawing already uses the locale's
    // order and format.
    await TestBed.inject(InitializeMomentService).loadLocale(locale);
    form.reset();
    const fixture = TestBed.createComponent(DayFieldComponent);
    for (const [name, value] of Object.entries({ control: form.controls.birthdate, label: 'Day', ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    const loader = TestbedHarnessEnvironment.loader(fixture);
    const [date, field] = await Promise.all([
      loader.getHarness(MatDatepickerInputHarness),
      loader.getHarness(MatFormFieldHarness),
    ]);
    const type = async (text: string) => {
      await date.setValue(text);
      // Leaving the field marks the control as touched, without which no error shows, and rewrites
      // a valid day in the locale's full format, as "5/3/2012" to "05/03/2012".
      await date.blur();
    };
    return { date, field, type };
  }

  // Columns: locale, typed text, day in the control, and text shown after leaving the field.
  it.each([
    ['es-ES', '5/3/2012', '2012-03-05', '05/03/2012'],
    ['es-ES', '05-03-2012', '2012-03-05', '05/03/2012'],
    ['en-us', '3/5/2012', '2012-03-05', '03/05/2012'],
    ['es-ES', '05032012', '2012-03-05', '05/03/2012'],
    ['eu-ES', '20120305', '2012-03-05', '2012/03/05'],
    ['eu-ES', '2012-3-5', '2012-03-05', '2012/03/05'],
    ['fi-FI', '5.3.2012', '2012-03-05', '05.03.2012'],
    ['es-ES', '29/02/2012', '2012-02-29', '29/02/2012'],
  ])('in %s takes %s as the day %s', async (locale, typed, day, written) => {
    const { date, type } = await create(locale);
    await type(typed);
    expect(form.value.birthdate).toBe(day);
    expect(await date.getValue()).toBe(written);
  });

  it.each([
    ['', 'global.validator.required'],
    ['29/02/2011', 'global.validator.invalid-date'],
    ['5/3/12', 'global.validator.invalid-date'],
    ['tomorrow', 'global.validator.invalid-date'],
    ['06/03/2012', 'global.validator.invalid_max_date: 05/03/2012'],
    ['31/12/1999', 'global.validator.invalid_min_date: 01/01/2000'],
  ])('of "%s" says %s alone', async (typed, message) => {
    const { field, type } = await create('es-ES', { min: '2000-01-01', max: '2012-03-05' });
    // Starts from a valid day within the limits, so that the error comes from the text typed next,
    // and typing nothing really empties the field.
    await type('01/01/2010');
    expect(await field.hasErrors()).toBe(false);
    await type(typed);
    // Comparing the whole list proves that no second message appears: "tomorrow" also leaves the
    // control null, yet "required" must not show. The template's line breaks are reduced to single
    // blanks first.
    expect((await field.getTextErrors()).map((text) => text.replace(/\s+/g, ' '))).toEqual([message]);
  });

  it('shows a stored day, and hands over the one picked in the calendar', async () => {
    const { date } = await create('es-ES');
    form.setValue({ birthdate: '2012-03-05' });
    expect(await date.getValue()).toBe('05/03/2012');
    await date.openCalendar();
    const calendar = await date.getCalendar();
    expect(await calendar.getCurrentViewLabel()).toMatch(/mar.* 2012/i);
    // March has 31 days, so the cell exists, and the result shows that the calendar had opened at
    // the stored month.
    await calendar.selectCell({ text: '31' });
    expect(form.value.birthdate).toBe('2012-03-31');
  });
});
