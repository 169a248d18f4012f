/*
 * Lets a month be chosen in the datepicker without ever reaching its days. The input is read-only
 * and opens the picker on a click; once a month is selected, the handler stores its first day in
 * the parent's control and reports it, and the template closes the picker before a day can be
 * asked for.
 */
import { Component, input, output } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MAT_DATE_FORMATS } from '@angular/material/core';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import type { Day } from '@core/records';
import { LabelPipe } from '@shared/text/label.pipe';
import { dayFormats, provideDays } from './day-adapter';
import { FormFields } from '../form-fields';
import { redrawWith } from '../redraw-with';

/**
 * Changes the input's pattern alone, so 2012-03-01 shows as "03/2012" while the calendar keeps its
 * other labels.
 */
const monthFormats = { ...dayFormats, display: { ...dayFormats.display, dateInput: 'MM/YYYY' } };

/** A required month, picked by year and month. Its control holds the first day of the month. */
@Component({
  selector: 'app-month-field',
  imports: [FormFields, LabelPipe, MatDatepicker, MatDatepickerInput, MatDatepickerToggle],
  providers: [provideDays(), { provide: MAT_DATE_FORMATS, useValue: monthFormats }],
  template: `
    <mat-form-field>
      <mat-label>{{ label() | translate }}</mat-label>
      <input
        matInput
        readonly
        [formControl]="control()"
        [matDatepicker]="picker"
        [min]="min()"
        (click)="picker.open()"
      />
      <mat-datepicker-toggle
        matSuffix
        [for]="picker"
        [aria-label]="'global.common.choose_date' | translate | label: (label() | translate)"
      />
      <mat-datepicker #picker startView="multi-year" (monthSelected)="chosenMonthHandler($event); picker.close()" />
      <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
    </mat-form-field>
  `,
  styles: ':host { display: grid; grid-template-columns: minmax(0, 1fr); }',
})
export class MonthFieldComponent {
  readonly control = input.required<FormControl>();
  readonly label = input.required<string>();
  /**
   * Compared with the first day of the chosen month, so pass a first day too: 2012-03-15 would
   * rule out March.
   */
  readonly min = input<Day | null>(null);
  readonly chosen = output<Day>();

  constructor() {
    redrawWith(this.control);
  }

  protected chosenMonthHandler(day: Day): void {
    const month = `${day.slice(0, 7)}-01`;
    // Set before `chosen` emits, so that a listener already finds the new month in the control.
    this.control().setValue(month);
    this.chosen.emit(month);
  }
}
