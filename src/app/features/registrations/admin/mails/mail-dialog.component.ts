/*
 * Edits the texts, link and button title of one registration mail. The dialog data decides the
 * mode: with an id the stored mail is loaded into the form, without one the form starts empty and
 * saving creates a mail. `recordForm` ties loading, form and saving together, and the template
 * shows the fields once it is ready. After a successful save the dialog closes with `true`, which
 * is what makes `MailDesk.edit` report success.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionMail } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { webLink } from '../conditions/condition';
import { findOrGone } from '../find-or-gone';
import { isInsideSite } from './mail-link';

/**
 * Used by the validator, the textarea's limit, the counter and the error text, so that they agree.
 */
const lengths = { minlength: 2, maxlength: 5000 };

/** Creates a mail, or edits one. Closes with `true` if it has saved. */
@Component({
  selector: 'app-registrations-mails-edit-dialog',
  imports: [DialogFrameComponent, FormFields],
  template: `
    @let required = 'global.validator.required' | translate;
    <app-dialog-frame
      verb="global.common.confirm"
      [heading]="(id ? 'module.registrations.editing_mail' : 'module.registrations.create_mail') | translate"
      [record]="mail"
    >
      @if (mail.isReady()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="onSubmit()">
          <app-text-field label="global.placeholder.subject" [control]="form.controls.subject" />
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
          <app-text-field label="module.club.notification_button_text" [control]="form.controls.actionTitle" />
        </form>
      }
    </app-dialog-frame>
  `,
})
export class RegistrationsMailsEditDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  /**
   * Read once when the dialog is created. It stands above `form`, whose link validator uses it.
   */
  private readonly clubUrl = inject(ClubsService).getClubData()?.clubUrl;
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);

  protected readonly lengths = lengths;
  /** The id of the opened mail. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;
  /**
   * The link is optional: blank text, even "   ", passes, and anything else has to be on the
   * club's site. The message has its minimum length here, while its maximum comes from the
   * `maxlength` binding in the template.
   */
  protected readonly form = new FormGroup({
    subject: requiredText(),
    message: requiredText('', Validators.minLength(lengths.minlength)),
    actionUrl: text(({ value }) =>
      !value.trim() || isInsideSite(value, this.clubUrl) ? null : { internal_url: true },
    ),
    actionTitle: text(),
  });
  /**
   * Needs `id` and `form`, so it comes after both. A new mail loads null.
   */
  protected readonly mail = recordForm('registration', {
    load: () => (this.id ? this.stored(this.id) : null),
    form: this.form,
    // Picks the four texts out of the stored mail. Link and button title may be missing there, and
    // become empty strings because the controls hold strings only.
    values: ({ subject, message, actionUrl, actionTitle }) => ({
      ...{ subject, message },
      ...{ actionUrl: actionUrl ?? '', actionTitle: actionTitle ?? '' },
    }),
  });

  protected onSubmit(): Promise<void> {
    const { apiInscriptionsService: api, id } = this;
    return this.mail.submit<object>(
      (texts) => {
        // Saves the link in the form that `webLink` gives it, not as typed. If it gives none, an
        // empty string is sent, so the field is present in the request either way.
        const body = { ...texts, actionUrl: webLink(texts.actionUrl) ?? '' };
        return id ? api.updateInscriptionMail(id, body) : api.createInscriptionMail(body);
      },
      () => this.dialogRef.close(true),
      'module.registrations.save_error',
    );
  }

  /**
   * Picks the mail out of the complete list. `findOrGone` deals with a mail that is no longer in
   * it, for example because somebody else has deleted it.
   */
  private stored(id: Id): Observable<InscriptionMail> {
    return this.apiInscriptionsService.getAllInscriptionsMails().pipe(map((mails) => findOrGone(mails, id)));
  }
}

/**
 * Being non-nullable, the control goes back to an empty string on reset rather than to null. The
 * link validator relies on this when it trims the value.
 */
function text(...validators: ValidatorFn[]): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators });
}
