import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { dayOf } from '@core/dates';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { careChoices } from './care-choices';
import { creationErrors, sentDate, storedDay } from './injury-rules';
import type { TreatmentDialogData } from './open-dialogs';

@Component({
  selector: 'app-injuries-treament-create-dialog',
  imports: [
    DayFieldComponent,
    DialogFrameComponent,
    FilteredMatSelectComponent,
    FormFields,
    LoadStateComponent,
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
  private readonly data = inject<TreatmentDialogData | null>(MAT_DIALOG_DATA);

  protected readonly treatment = this.data?.treatment;
  protected readonly form = inject(NonNullableFormBuilder).group({
    title: [this.treatment?.title ?? '', notBlank],
    description: [this.treatment?.description ?? ''],
    medicalManagerId: [this.treatment?.medicalManagerId ?? null],
    healthcareId: [this.treatment?.healthcareId ?? null],
    initDate: [storedDay(this.treatment?.initDate) ?? dayOf(new Date()), Validators.required],
    finalDate: [storedDay(this.treatment?.finalDate)],
  });
  protected readonly sending = submission(this.form);
  private readonly care = careChoices(this.treatment);
  protected readonly choices = rxResource({ stream: () => this.care });

  constructor() {
    if (!this.data) this.dialogRef.close({ success: false, error: 'NOINJURY' });
  }

  protected async onConfirmForm(): Promise<void> {
    const { treatment } = this;
    const { title, description, medicalManagerId, healthcareId, initDate, finalDate } = this.form.getRawValue();
    const body = {
      ...{ title, description, medicalManagerId, healthcareId, injuryId: this.data!.injuryId },
      initDate: sentDate(initDate, treatment?.initDate)!,
      finalDate: sentDate(finalDate, treatment?.finalDate),
    };
    const request = treatment ? this.api.editTreatment(treatment.id, body) : this.api.createTreatment(body);
    const send = async () => this.dialogRef.close({ success: true, data: await firstValueFrom(request) });
    await this.sending.run(send, treatment ? undefined : creationErrors);
  }
}
