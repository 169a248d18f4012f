import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { FormControl, FormGroup } from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import type { Day } from '@core/records';
import { redrawWith } from '@shared/forms/redraw-with';
import { FormFields } from '@shared/forms/form-fields';
import { LabelPipe } from '@shared/text/label.pipe';
import { DateErrorsComponent } from './date-errors.component';
import { provideDays } from './day-adapter';

/** A field for a calendar day, typed or picked, with its errors. Its control holds a `Day`, or null. */
@Component({
  selector: 'app-day-field',
  imports: [
    DateErrorsComponent,
    FormFields,
    LabelPipe,
    MatDatepicker,
    MatDatepickerInput,
    MatDatepickerToggle,
    MatIconButton,
  ],
  providers: [provideDays()],
  template: `
    <mat-form-field>
      <mat-label>{{ label() }}</mat-label>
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
        <button
          matSuffix
          matIconButton
          type="button"
          [attr.aria-label]="'global.button.remove' | translate"
          (click)="control().setValue(null)"
        >
          <i class="fas fa-xmark" aria-hidden="true"></i>
        </button>
      }
      <mat-datepicker-toggle
        matSuffix
        [for]="picker"
        [aria-label]="'global.common.choose_date' | translate | label: label()"
      />
      <mat-datepicker #picker [startAt]="startAt()" [startView]="startView()" />
      <mat-error><app-date-errors [fGroup]="fGroup()" [controlName]="controlName()" /></mat-error>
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
  readonly fGroup = input.required<FormGroup>();
  readonly controlName = input.required<string>();
  readonly label = input.required<string>();
  readonly min = input<Day | null>(null);
  readonly max = input<Day | null>(null);
  /** Where the calendar opens while the field is empty. */
  readonly startAt = input<Day | null>(null);
  /** "multi-year" starts with the year selection, which suits birth dates. */
  readonly startView = input<'month' | 'year' | 'multi-year'>('month');
  /** Shows a button that empties the field. */
  readonly clearable = input(false, { transform: booleanAttribute });
  readonly autocomplete = input('off');

  protected readonly control = computed(() => this.fGroup().controls[this.controlName()] as FormControl<Day | null>);

  constructor() {
    redrawWith(this.control);
  }
}
