import { Component, inject, Injector } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionMail } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { mayReplaceTexts } from '@shared/forms/changes';
import { editedRecord } from '@shared/forms/edited-record';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { webLink } from '../conditions/condition';
import { findOrGone } from '../find-or-gone';
import { isInsideSite } from './mail-link';

const lengths = { minlength: 2, maxlength: 5000 };

/** Creates a mail, or edits one. Closes with `true` if it has saved. */
@Component({
  selector: 'app-registrations-mails-edit-dialog',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  template: `
    @let required = 'global.validator.required' | translate;
    <app-dialog-frame
      verb="global.common.confirm"
      [heading]="(id ? 'module.registrations.editing_mail' : 'module.registrations.create_mail') | translate"
      [submission]="sending"
      [record]="mail"
    >
      @if (mail.isReady()) {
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
            <mat-hint align="end" [typed]="message.value.length" [limit]="lengths.maxlength" />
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
      }
    </app-dialog-frame>
  `,
})
export class RegistrationsMailsEditDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly clubUrl = inject(ClubsService).getClubData()?.clubUrl;
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  private readonly injector = inject(Injector);

  protected readonly lengths = lengths;
  /** The id of the opened mail. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;
  protected readonly form = new FormGroup({
    subject: text(notBlank),
    message: text(notBlank, Validators.minLength(lengths.minlength)),
    actionUrl: text(({ value }) =>
      !value.trim() || isInsideSite(value, this.clubUrl) ? null : { internal_url: true },
    ),
    actionTitle: text(),
  });
  protected readonly mail = editedRecord('registration', {
    load: () => (this.id ? this.stored(this.id) : null),
    fill: (mail) => this.form.reset(textsOf(mail)),
    body: () => this.form.getRawValue(),
  });
  protected readonly sending = submission(this.form);

  protected onSubmit(): void {
    void this.sending.run(async () => {
      if (!(await this.save())) return false;
      this.dialogRef.close(true);
      return true;
    }, 'module.registrations.save_error');
  }

  /** The platform takes the four texts together, so those that the user has left alone are sent as they are now. */
  private async save(): Promise<boolean> {
    const { apiInscriptionsService: api, id, mail } = this;
    const present = id ? textsOf(await mail.present()) : this.form.getRawValue();
    if (id && !(await mayReplaceTexts(this.injector, ['message'], mail.texts(present)))) return false;
    const texts = mail.onTopOf(present);
    const body = { ...texts, actionUrl: webLink(texts.actionUrl) ?? '' };
    await firstValueFrom<object>(id ? api.updateInscriptionMail(id, body) : api.createInscriptionMail(body));
    return true;
  }

  private stored(id: Id): Observable<InscriptionMail> {
    return this.apiInscriptionsService.getAllInscriptionsMails().pipe(map((mails) => findOrGone(mails, id)));
  }
}

const textsOf = ({ subject, message, actionUrl, actionTitle }: InscriptionMail) => ({
  subject,
  message,
  actionUrl: actionUrl ?? '',
  actionTitle: actionTitle ?? '',
});

function text(...validators: ValidatorFn[]): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators });
}
