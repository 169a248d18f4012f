/*
 * Offers a form for how often an event repeats, on which weekdays and until when. It starts from
 * the stored rule, overlaid with the choices made so far, and writes each later choice straight
 * into the `config` of the host's record instead of emitting it. Only fields the user has touched
 * are written, so the form's dirty flags decide what changes. Filling the form from code leaves
 * those flags alone.
 */
import { Component, effect, inject, input } from '@angular/core';
import type { OnInit } from '@angular/core';
import { FormControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { dayOf } from '@core/days/dates';
import type { Day } from '@core/records';
import { readRepetition, weekdayOf, weekdays } from '@core/days/repetition';
import type { Repetition, Weekday } from '@core/days/repetition';
import { setEnabledSilently } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { RecurrenceRecord } from './event-draft';
import { weekdayKeys } from './weekday-keys';

/**
 * Rounds down and never goes below one: 2.7 becomes 2, and 0 or -3 becomes 1.
 */
const wholeFromOne = (value: number) => Math.max(1, Math.floor(value));

/** Lets the user choose a repetition, and keeps the choices in the host's record. */
@Component({
  selector: 'app-calendar-recurrence',
  imports: [DayFieldComponent, FormFields, MatRadioButton, MatRadioGroup, SelectFieldComponent],
  templateUrl: './calendar-recurrence.component.html',
  styles: `
    h3 {
      font-size: var(--text-m);
    }

    mat-radio-group {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-3);
      margin-bottom: var(--space-3);
    }
  `,
})
export class CalendarRecurrenceComponent implements OnInit {
  /**
   * The host's own object, whose `config` is changed in place. Another copy of it would not see
   * the choices.
   */
  readonly recurrenceObject = input.required<RecurrenceRecord>();
  readonly startDate = input.required<Day | null>();

  protected readonly frequencies = [
    { id: 'YEARLY', name: 'module.calendar.year' },
    { id: 'MONTHLY', name: 'module.calendar.month' },
    { id: 'WEEKLY', name: 'module.calendar.week' },
    { id: 'DAILY', name: 'module.calendar.day' },
  ];
  protected readonly weekdays = weekdays.map((id) => ({ id, name: weekdayKeys[id] }));
  /**
   * Public because the host checks this form together with its own before it saves, and disables
   * it afterwards.
   */
  readonly form = inject(NonNullableFormBuilder).group({
    times: [1, Validators.required],
    freq: new FormControl<Repetition['freq']>('WEEKLY', { nonNullable: true }),
    days: [[] as Weekday[]],
    endType: new FormControl<'infinite' | 'date' | 'times'>('infinite', { nonNullable: true }),
    endDate: ['', Validators.required],
    endTimes: [1, Validators.required],
  });

  constructor() {
    // Until somebody picks days, they follow the start.
    effect(() => {
      // `patchValue` doesn't make `days` dirty, so the weekday goes on following each new start
      // until the user picks one. From then on the choice stays.
      const start = this.startDate();
      if (start && this.form.controls.days.pristine) this.form.patchValue({ days: this.daysOn(start) });
    });
    // The order matters: disabled fields don't count towards validity, so the unused end fields
    // have to be switched off before `keepChoices` looks at it. Otherwise an empty end date would
    // block an infinite repetition.
    this.form.valueChanges.subscribe(() => {
      this.applyEndType();
      this.keepChoices();
    });
  }

  ngOnInit(): void {
    // Inputs can't be read in the constructor yet, so the form is filled here.
    const { interval, freq, until, count } = this.repetition();
    // The suggested end is the later of start and today: a start next week wins, a past one gives
    // way to today. Without a start, the empty string compares as smaller, so today is taken. An
    // end date in the rule goes before both, and also before a count.
    const [today, start] = [dayOf(new Date()), this.startDate() ?? ''];
    this.form.patchValue({
      times: interval,
      freq,
      endType: until ? 'date' : count ? 'times' : 'infinite',
      endDate: until ?? (start > today ? start : today),
      endTimes: count ?? 1,
    });
  }

  protected atLeastOne(control: FormControl<number>): void {
    // An empty field is left alone, so that its error stays visible instead of turning into a 1.
    if (control.valid) control.setValue(wholeFromOne(control.value));
  }

  private repetition(): Repetition {
    const { recurrence, config, clock } = this.recurrenceObject();
    // `config` is spread last, so what the user has chosen wins over the stored rule.
    return { ...readRepetition(recurrence, clock), ...config };
  }

  private daysOn(start: Day): Weekday[] {
    // Days named by the rule or chosen earlier go first; the weekday of the start only fills the
    // gap.
    const { days } = this.repetition();
    return days.length ? days : [weekdayOf(start)];
  }

  private applyEndType(): void {
    const { endType, endDate, endTimes } = this.form.controls;
    setEnabledSilently(endType.value === 'date', endDate);
    setEnabledSilently(endType.value === 'times', endTimes);
  }

  /** Keeps only what the user has changed, so that the rest of a stored rule stays as it is. */
  private keepChoices(): void {
    // While a field is invalid nothing is written, and the record keeps the last valid choices.
    if (this.form.invalid) return;
    const { times, freq, days, endType, endDate, endTimes } = this.form.controls;
    const { config } = this.recurrenceObject();
    if (times.dirty) config.interval = wholeFromOne(times.value);
    if (freq.dirty) config.freq = freq.value;
    if (days.dirty) config.days = days.value;
    // The three end fields are one choice, so touching any of them writes both `until` and
    // `count`.
    if (![endType, endDate, endTimes].some(({ dirty }) => dirty)) return;
    // The undefined is written on purpose: `repetition` spreads `config` over the stored rule, so
    // it hides an end date stored there. Choosing 5 times thus gives a `count` of 5 and no
    // `until`.
    config.until = endType.value === 'date' ? endDate.value : undefined;
    config.count = endType.value === 'times' ? wholeFromOne(endTimes.value) : undefined;
  }
}
