import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { InscriptionMail } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { webLink } from '../conditions/condition';
import { isInsideSite } from './mail-link';

const lengths = { minlength: 2, maxlength: 5000 };

/** Creates a mail, or edits the one that it is given, and closes with the platform's answer. */
@Component({
  selector: 'app-registrations-mails-edit-dialog',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  template: `
    @let required = 'global.validator.required' | translate;
    <app-dialog-frame
      verb="global.common.confirm"
      [heading]="(mail ? 'module.registrations.editing_mail' : 'module.registrations.create_mail') | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="onSubmit()">
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.subject' | translate }}</mat-label>
          <input matInput required formControlName="subject" />
          <mat-error>{{ required }}</mat-error>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.message' | translate }}</mat-label>
          <textarea
            #message
            matInput
            required
            rows="6"
            formControlName="message"
            [maxlength]="lengths.maxlength"
          ></textarea>
          <mat-hint align="end">{{ message.value.length }} / {{ lengths.maxlength }}</mat-hint>
          <mat-error>{{
            form.controls.message.hasError('required') ? required : ('global.validator.length' | translate: lengths)
          }}</mat-error>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.link' | translate }}</mat-label>
          <input matInput inputmode="url" formControlName="actionUrl" />
          <mat-error>{{ 'global.validator.internal_url' | translate }}</mat-error>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'module.club.notification_button_text' | translate }}</mat-label>
          <input matInput formControlName="actionTitle" />
        </mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
export class RegistrationsMailsEditDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly clubUrl = inject(ClubsService).getClubData()?.clubUrl;
  private readonly dialogRef = inject(MatDialogRef);

  protected readonly lengths = lengths;
  protected readonly mail = inject<{ mail?: InscriptionMail }>(MAT_DIALOG_DATA).mail;
  protected readonly form = new FormGroup({
    subject: text(this.mail?.subject, notBlank),
    message: text(this.mail?.message, notBlank, Validators.minLength(lengths.minlength)),
    actionUrl: text(this.mail?.actionUrl, ({ value }) =>
      !value.trim() || isInsideSite(value, this.clubUrl) ? null : { internal_url: true },
    ),
    actionTitle: text(this.mail?.actionTitle),
  });
  protected readonly sending = submission(this.form);

  protected onSubmit(): void {
    void this.sending.run(async () => {
      const typed = this.form.getRawValue();
      const body = { ...typed, actionUrl: webLink(typed.actionUrl) ?? '' };
      const api = this.apiInscriptionsService;
      const saving: Observable<object> = this.mail
        ? api.updateInscriptionMail(this.mail.id, body)
        : api.createInscriptionMail(body);
      this.dialogRef.close({ ...body, ...(await firstValueFrom(saving)) });
    }, 'module.registrations.save_error');
  }
}

function text(value: string | null | undefined, ...validators: ValidatorFn[]): FormControl<string> {
  return new FormControl(value ?? '', { nonNullable: true, validators });
}
