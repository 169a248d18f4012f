/*
 * Creates or edits one treatment of an injury in a dialog. The dialog data decides which: with a
 * `treatment` in it, `load` fetches the record through `read`, and without one it gives null and
 * the form keeps its defaults. `values` turns a record into form values and `onConfirmForm` turns
 * form values into a request, with `storedDay` and `sentDate` handling the dates in either
 * direction. A saved treatment closes the dialog with `success: true` and the answer.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { dayOf } from '@core/days/dates';
import type { Day, Id, InjuryTreatmentRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { recordForm } from '@shared/forms/record-form';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { careChoices, withManager } from './care-choices';
import { creationErrors, sentDate, storedDay, treatmentsOf } from './injury-rules';
import type { TreatmentDialogData } from './open-dialogs';

@Component({
  selector: 'app-injuries-treament-create-dialog',
  imports: [
    DayFieldComponent,
    DialogFrameComponent,
    FilteredMatSelectComponent,
    FormFields,
    RichTextComponent,
    SelectFieldComponent,
  ],
  templateUrl: './treatment-dialog.component.html',
  styleUrl: './injury-dialog.component.scss',
})
export class InjuriesTreatmentCreateDialogComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly data = inject<TreatmentDialogData | null>(MAT_DIALOG_DATA);

  /** The treatment as its injury's panel shows it. Its names may be missing from the record that is read. */
  protected readonly row = this.data?.treatment;
  /**
   * `initDate` starts as the day on which the dialog is opened. It is built directly because it
   * may be empty while the user edits it. A reset would therefore set it to null, whereas the
   * other controls return to their initial values.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    title: requiredText(),
    description: [''],
    medicalManagerId: [null as Id | null],
    healthcareId: [null as Id | null],
    initDate: new FormControl<Day | null>(dayOf(new Date()), Validators.required),
    finalDate: [null as Day | null],
  });
  private readonly care = careChoices();
  protected readonly choices = rxResource({ stream: () => this.care });
  protected readonly treatment = recordForm('injury', {
    load: () => (this.row ? this.read(this.row) : null),
    needs: this.choices,
    form: this.form,
    values: ({ title, description, medicalManagerId, healthcareId, initDate, finalDate }) => ({
      ...{ title, description, medicalManagerId, healthcareId },
      initDate: storedDay(initDate),
      finalDate: storedDay(finalDate),
    }),
    labels: { description: 'global.common.description' },
  });
  protected readonly people = computed(() => withManager(this.choices.value()?.people ?? [], this.treatment.stored()));

  /**
   * The methods below use `this.data!` and rely on this check. Without data `row` is undefined, so
   * `load` gives null and never reaches `read`.
   */
  constructor() {
    if (!this.data) this.dialogRef.close({ success: false, error: 'NOINJURY' });
  }

  protected onConfirmForm(): Promise<void> {
    return this.treatment.submit(
      ({ initDate, finalDate, ...values }, present) => {
        // The dates are taken out of `values` because each is converted together with the date of
        // the present record, if there is one. `finalDate` may stay empty, while `initDate` is
        // required by the form.
        const treatment = {
          ...{ ...values, injuryId: this.data!.injuryId },
          initDate: sentDate(initDate, present?.initDate)!,
          finalDate: sentDate(finalDate, present?.finalDate),
        };
        // The present record, not `row`, chooses between editing and creating, and supplies the
        // id.
        return present ? this.api.editTreatment(present.id, treatment) : this.api.createTreatment(treatment);
      },
      (data) => this.dialogRef.close({ success: true, data }),
      this.row ? undefined : creationErrors(this.injector),
    );
  }

  /** The platform gives a treatment only with its injury. */
  private read(row: InjuryTreatmentRecord) {
    return this.api.getInjuryFromId(this.data!.injuryId).pipe(
      map((injury) => {
        // Undefined if the injury no longer lists the treatment. Otherwise the fields just read
        // win, and `row` fills in only the keys that they lack, such as names.
        const treatment = treatmentsOf(injury).find(({ id }) => id === row.id);
        return treatment && { ...row, ...treatment };
      }),
    );
  }
}
