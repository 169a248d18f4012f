import { Component, computed, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { TreatmentDraft } from '@communications/api-injuries.service';
import { dayOf } from '@core/days/dates';
import type { Day, Id, InjuryTreatmentRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { mayReplaceTexts } from '@shared/forms/changes';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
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
    TranslatePipe,
  ],
  templateUrl: './treatment-dialog.component.html',
  styleUrl: './injury-dialog.component.scss',
})
export class InjuriesTreatmentCreateDialogComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly data = inject<TreatmentDialogData | null>(MAT_DIALOG_DATA);

  /** The treatment as its injury's panel shows it. Its names may be missing from the record that is read. */
  protected readonly row = this.data?.treatment;
  protected readonly form = inject(NonNullableFormBuilder).group({
    title: ['', notBlank],
    description: [''],
    medicalManagerId: [null as Id | null],
    healthcareId: [null as Id | null],
    initDate: [dayOf(new Date()) as Day | null, Validators.required],
    finalDate: [null as Day | null],
  });
  private readonly care = careChoices();
  protected readonly choices = rxResource({ stream: () => this.care });
  protected readonly treatment = editedRecord('injury', {
    load: () => (this.row ? this.read(this.row) : null),
    needs: this.choices,
    fill: (treatment) =>
      this.form.patchValue({
        ...treatment,
        initDate: storedDay(treatment.initDate),
        finalDate: storedDay(treatment.finalDate),
      }),
    body: () => this.body(),
  });
  protected readonly sending = submission(this.form);
  protected readonly people = computed(() => withManager(this.choices.value()?.people ?? [], this.treatment.stored()));

  constructor() {
    if (!this.data) this.dialogRef.close({ success: false, error: 'NOINJURY' });
  }

  protected async onConfirmForm(): Promise<void> {
    await this.sending.run(
      async () => {
        const data = this.row
          ? await this.edit(this.row.id)
          : await firstValueFrom(this.api.createTreatment(this.body()));
        if (data) this.dialogRef.close({ success: true, data });
        return !!data;
      },
      this.row ? undefined : creationErrors,
    );
  }

  /** The platform replaces the treatment whole. */
  private async edit(id: Id): Promise<InjuryTreatmentRecord | null> {
    const { title, description, medicalManagerId, healthcareId, ...dates } = await this.treatment.present();
    const present = {
      ...{ title, description, medicalManagerId, healthcareId, injuryId: this.data!.injuryId },
      ...{ initDate: dates.initDate, finalDate: dates.finalDate },
    };
    if (!(await mayReplaceTexts(this.injector, ['description'], this.treatment.texts(present)))) return null;
    return firstValueFrom(this.api.editTreatment(id, this.treatment.onTopOf(present)));
  }

  /** Names each field, because the searchable select adds a control of its own to the form. */
  private body(): TreatmentDraft {
    const { title, description, medicalManagerId, healthcareId, initDate, finalDate } = this.form.getRawValue();
    const stored = this.treatment.stored();
    return {
      ...{ title, description, medicalManagerId, healthcareId, injuryId: this.data!.injuryId },
      initDate: sentDate(initDate, stored?.initDate)!,
      finalDate: sentDate(finalDate, stored?.finalDate),
    };
  }

  /** The platform gives a treatment only with its injury. */
  private read(row: InjuryTreatmentRecord) {
    return this.api.getInjuryFromId(this.data!.injuryId).pipe(
      map((injury) => {
        const treatment = treatmentsOf(injury).find(({ id }) => id === row.id);
        return treatment && { ...row, ...treatment };
      }),
    );
  }
}
