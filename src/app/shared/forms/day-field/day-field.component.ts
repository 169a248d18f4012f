/*
 * Draws one Material input with a calendar, bound to a control that the parent owns. Typed text
 * and picked days reach that control through the date adapter provided here, so it receives
 * strings and never `Date` objects. The datepicker input adds its checks for unparsable text and
 * for the limits to the parent's own validators, and the error component shows one message for
 * them all.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import type { Day } from '@core/records';
import { redrawWith } from '@shared/forms/redraw-with';
import { FormFields } from '@shared/forms/form-fields';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { DateErrorsComponent } from './date-errors.component';
import { provideDays } from './day-adapter';

/** A field for a calendar day, typed or picked, with its errors. Its control holds a `Day`, or null. */
@Component({
  selector: 'app-day-field',
  imports: [
    DateErrorsComponent,
    FormFields,
    IconButtonComponent,
    LabelPipe,
    MatDatepicker,
    MatDatepickerInput,
    MatDatepickerToggle,
  ],
  providers: [provideDays()],
  template: `
    <mat-form-field>
      <mat-label>{{ label() | translate }}</mat-label>
      <input
        matInput
        inputmode="decimal"
        [formControl]="control()"
        [matDatepicker]="picker"
        [min]="min()"
        [max]="max()"
        [attr.autocomplete]="autocomplete()"
      />
      @if (clearable() && control().value) {
        <app-icon-button matSuffix icon="fas fa-xmark" text="global.button.remove" (click)="control().setValue(null)" />
      }
      <mat-datepicker-toggle
        matSuffix
        [for]="picker"
        [aria-label]="'global.common.choose_date' | translate | label: (label() | translate)"
      />
      <mat-datepicker #picker [startView]="startView()" />
      <mat-error><app-date-errors controlName="day" [fGroup]="{ controls: { day: control() } }" /></mat-error>
    </mat-form-field>
  `,
  styles: `
    :host {
      display: block;
    }

    mat-form-field {
      width: 100%;
    }
  `,
})
export class DayFieldComponent {
  /**
   * Whether a day is required is up to the parent's validators; this component adds no such rule.
   */
  readonly control = input.required<FormControl>();
  /** A catalogue key or a text. */
  readonly label = input.required<string>();
  /**
   * Both limits are themselves allowed: with a `max` of 2012-03-05 that day passes and 2012-03-06
   * does not. Null sets no limit.
   */
  readonly min = input<Day | null>(null);
  readonly max = input<Day | null>(null);
  /** "multi-year" starts with the year selection, which suits birth dates. */
  readonly startView = input<'month' | 'year' | 'multi-year'>('month');
  /** Shows a button that empties the field. */
  readonly clearable = input(false, { transform: booleanAttribute });
  readonly autocomplete = input('off');

  constructor() {
    // Hands over the signal and not its value, as a required input cannot be read yet while the
    // constructor runs.
    redrawWith(this.control);
  }
}
