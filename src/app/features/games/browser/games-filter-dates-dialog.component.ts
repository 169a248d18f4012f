/*
 * Lets the user change a range of days and hands the result back to whoever opened the dialog. The
 * range passed in fills the form, and the form stays the only place where the choice is kept.
 * Saving checks both ends again, reads them and closes the dialog with them as a window.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import {
  MatDatepickerToggle,
  MatDateRangeInput,
  MatDateRangePicker,
  MatEndDate,
  MatStartDate,
} from '@angular/material/datepicker';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { DateErrorsComponent } from '@shared/forms/day-field/date-errors.component';
import { provideDays } from '@shared/forms/day-field/day-adapter';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import type { GameWindow } from '../shared/game-window';

/** Asks for the first and the last day of the games to show. */
@Component({
  selector: 'app-games-filter-dates-dialog',
  imports: [
    DateErrorsComponent,
    DialogFrameComponent,
    FormFields,
    MatDatepickerToggle,
    MatDateRangeInput,
    MatDateRangePicker,
    MatEndDate,
    MatStartDate,
  ],
  providers: [provideDays()],
  template: `
    <app-dialog-frame
      [heading]="'module.games.choose_dates' | translate"
      icon="far fa-calendar"
      verb="global.common.save"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
        <mat-form-field>
          <mat-label>{{ 'global.common.date' | translate }}</mat-label>
          <mat-date-range-input [rangePicker]="picker">
            <input
              matStartDate
              formControlName="selectedFromDate"
              [attr.aria-label]="'global.common.start' | translate"
            />
            <input matEndDate formControlName="selectedToDate" [attr.aria-label]="'global.common.end' | translate" />
          </mat-date-range-input>
          <mat-datepicker-toggle matSuffix [for]="picker" />
          <mat-date-range-picker #picker />
          <mat-error>
            @if (
              form.hasError('matStartDateInvalid', 'selectedFromDate') ||
              form.hasError('matEndDateInvalid', 'selectedToDate')
            ) {
              {{ 'module.games.dates_out_of_order' | translate }}
            } @else {
              <app-date-errors
                [fGroup]="form"
                [controlName]="form.controls.selectedFromDate.invalid ? 'selectedFromDate' : 'selectedToDate'"
              />
            }
          </mat-error>
        </mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
export class GamesFilterDatesDialogComponent {
  /**
   * Material closes a dismissed dialog without a value, so the opener has to expect undefined as
   * well as a window.
   */
  private readonly dialogRef = inject<MatDialogRef<unknown, GameWindow>>(MatDialogRef);
  /**
   * The opener must pass a window, because the form below reads its two days while the component
   * is being built. For the same reason this field has to stay above the form.
   */
  private readonly data = inject<GameWindow>(MAT_DIALOG_DATA);

  /**
   * A reset of these non-nullable controls returns to the days passed in, not to null. An end can
   * still be emptied by hand, which the required validator reports.
   */
  protected readonly form = new FormGroup({
    selectedFromDate: new FormControl(this.data.first, { nonNullable: true, validators: Validators.required }),
    selectedToDate: new FormControl(this.data.last, { nonNullable: true, validators: Validators.required }),
  });
  private readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    // Typing in one end does not check the other end again, which would keep an outdated error.
    for (const end of Object.values(this.form.controls)) end.updateValueAndValidity();
    // The raw value types both days as present, where the plain value would make each optional.
    // The renaming gives the shape of a window: 4 March and 10 March in the two inputs become a
    // first day of 4 March and a last day of 10 March.
    const { selectedFromDate: first, selectedToDate: last } = this.form.getRawValue();
    await this.sending.run(() => this.dialogRef.close({ first, last }));
  }
}
