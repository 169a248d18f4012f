/*
 * Draws the fields that schedule a series: the day of payment, the interval, the start, and the
 * end as either a date or a number of dues. The form controls belong to the parent, so typing here
 * changes the parent's form directly and nothing is saved by this component. The parent also works
 * out the first due and passes it in as start, which limits the end date and is shown below the
 * fields. The current value of endType decides which of the two end fields is drawn.
 */
import { Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import type { Day } from '@core/records';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FirstDueComponent } from '@shared/forms/first-due.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { dueIntervals, seriesEnds } from './series-choices';

/**
 * Both endDate and endTimes must be supplied, although the template draws just one of them at a
 * time.
 */
type SeriesControls = Record<'dayPay' | 'times' | 'date' | 'endType' | 'endDate' | 'endTimes', FormControl>;

/** Says when the dues of a series are charged. The fields are items of the grid around them. */
@Component({
  selector: 'app-series-fields',
  imports: [DayFieldComponent, FirstDueComponent, FormFields, SelectFieldComponent],
  template: `
    @let fields = controls();
    <mat-form-field>
      <mat-label>{{ 'module.accounting.payday' | translate }}</mat-label>
      <input matInput type="number" min="1" max="28" [formControl]="fields.dayPay" />
      <mat-error>{{ 'global.validator.range' | translate: { min: 1, max: 28 } }}</mat-error>
    </mat-form-field>
    <app-select-field label="module.accounting.times" [control]="fields.times" [options]="intervals" />
    <app-day-field label="module.accounting.startMonth" [control]="fields.date" />
    <app-select-field label="module.calendar.ends" [control]="fields.endType" [options]="ends" />
    @if (fields.endType.value === 'date') {
      <app-day-field class="wide" label="module.accounting.end_date" [control]="fields.endDate" [min]="start()" />
    } @else {
      <mat-form-field class="wide">
        <mat-label>{{ 'module.calendar.each' | translate }}</mat-label>
        <input matInput type="number" min="1" [formControl]="fields.endTimes" />
        <mat-error>{{ 'global.validator.number' | translate }}</mat-error>
      </mat-form-field>
    }
    <app-first-due class="wide" [due]="start()" [start]="fields.date.value" />
  `,
  styles: `
    :host {
      display: contents;
    }

    .wide {
      grid-column: 1 / -1;
    }
  `,
})
export class SeriesFieldsComponent {
  readonly controls = input.required<SeriesControls>();
  /** The day of the first due, before which the series cannot end. */
  readonly start = input.required<Day | null>();

  protected readonly intervals = dueIntervals;
  protected readonly ends = seriesEnds;

  constructor() {
    // The template reads endType.value, which is not a signal, so a new choice does not by itself
    // tell Angular to swap the end field. The control is passed inside a function because a
    // required input cannot be read yet while the constructor runs.
    redrawWith(() => this.controls().endType);
  }
}
