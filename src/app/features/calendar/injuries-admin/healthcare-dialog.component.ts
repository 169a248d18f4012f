import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { HealthcareRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';

@Component({
  selector: 'app-injuries-healthcare-create-dialog',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.common.save"
      [heading]="(entry ? 'module.injuries.edit-healthcare' : 'module.injuries.new-healthcare') | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="healthcareForm" (ngSubmit)="save()">
        <mat-form-field>
          <mat-label>{{ 'module.injuries.healthcare-name' | translate }}</mat-label>
          <input matInput formControlName="title" required />
          <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.description' | translate }}</mat-label>
          <textarea matInput rows="3" formControlName="description"></textarea>
        </mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
export class InjuriesHealthcareCreateDialogComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly dialogRef = inject(MatDialogRef);

  protected readonly entry = inject<HealthcareRecord | null>(MAT_DIALOG_DATA);
  protected readonly healthcareForm = inject(NonNullableFormBuilder).group({
    title: [this.entry?.title ?? '', notBlank],
    description: [this.entry?.description ?? ''],
  });
  protected readonly sending = submission(this.healthcareForm);

  protected async save(): Promise<void> {
    const [id, values] = [this.entry?.id, this.healthcareForm.getRawValue()];
    const request = id
      ? this.api.editHealthcare(id, values).pipe(map(() => ({ ...values, id })))
      : this.api.createHealthcare(values);
    await this.sending.run(async () => this.dialogRef.close({ success: true, data: await firstValueFrom(request) }));
  }
}
