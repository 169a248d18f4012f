import { Component, inject, input } from '@angular/core';
import type { OnInit } from '@angular/core';
import { FormControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { dayOf } from '@core/dates';
import type { Day } from '@core/records';
import { repetitionRule, weekdays } from '@core/recurrence';
import type { Repetition, Weekday } from '@core/recurrence';
import { setEnabledSilently } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { weekdayKeys } from './weekday-keys';

/** Owned by the host. It always holds the last valid rule, and the choices behind it. */
export interface RecurrenceRecord {
  recurrence: string;
  config: Partial<Repetition>;
}

const wholeFromOne = (value: number) => Math.max(1, Math.floor(value));

/** Composes a repetition and writes its rule into the host's record. */
@Component({
  selector: 'app-calendar-recurrence',
  imports: [DayFieldComponent, FormFields, MatRadioButton, MatRadioGroup, SelectFieldComponent, TranslatePipe],
  templateUrl: './calendar-recurrence.component.html',
  styles: `
    h3 {
      margin: 0;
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
  readonly recurrenceObject = input.required<RecurrenceRecord>();
  readonly startDate = input.required<Day | null>();

  protected readonly frequencies = [
    { id: 'YEARLY', name: 'module.calendar.year' },
    { id: 'MONTHLY', name: 'module.calendar.month' },
    { id: 'WEEKLY', name: 'module.calendar.week' },
    { id: 'DAILY', name: 'module.calendar.day' },
  ];
  protected readonly weekdays = weekdays.map((id) => ({ id, name: weekdayKeys[id] }));
  readonly form = inject(NonNullableFormBuilder).group({
    times: [1, Validators.required],
    freq: new FormControl<Repetition['freq']>('WEEKLY', { nonNullable: true }),
    days: [['MO'] as Weekday[]],
    endType: new FormControl<'infinite' | 'date' | 'times'>('infinite', { nonNullable: true }),
    endDate: ['', Validators.required],
    endTimes: [1, Validators.required],
  });

  ngOnInit(): void {
    const record = this.recurrenceObject();
    const { interval = 1, freq = 'WEEKLY', days, until, count } = record.config;
    const [today, start] = [dayOf(new Date()), this.startDate() ?? ''];
    this.form.setValue({
      times: interval,
      freq,
      days: days?.length ? days : ['MO'],
      endType: until ? 'date' : count ? 'times' : 'infinite',
      endDate: until ?? (start > today ? start : today),
      endTimes: count ?? 1,
    });
    this.applyEndType();
    // A stored rule may say more than this form can ("first Monday"), so it stays until the user changes something.
    if (!record.recurrence) this.write();
    this.form.valueChanges.subscribe(() => {
      this.applyEndType();
      if (this.form.dirty) this.write();
    });
  }

  protected atLeastOne(control: FormControl<number>): void {
    if (control.valid) control.setValue(wholeFromOne(control.value));
  }

  private applyEndType(): void {
    const { endType, endDate, endTimes } = this.form.controls;
    setEnabledSilently(endType.value === 'date', endDate);
    setEnabledSilently(endType.value === 'times', endTimes);
  }

  private write(): void {
    if (this.form.invalid) return;
    const { times, freq, days, endType, endDate, endTimes } = this.form.getRawValue();
    const config: Repetition = {
      freq,
      interval: wholeFromOne(times),
      days,
      ...(endType === 'date' && { until: endDate }),
      ...(endType === 'times' && { count: wholeFromOne(endTimes) }),
    };
    Object.assign(this.recurrenceObject(), { recurrence: repetitionRule(config), config });
  }
}
