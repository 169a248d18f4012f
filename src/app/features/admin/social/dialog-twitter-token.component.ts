/*
 * Shows a form with a single field in a dialog and hands the typed code to whoever opened it. It
 * sends nothing itself: the opener waits for the result, joins the code with its request token and
 * makes the request. Closing without a result means that the linking was given up.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';

/** Asks for the code that Twitter shows after the authorization. */
@Component({
  selector: 'app-dialog-twitter-token',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame
      icon="fas fa-circle-info"
      verb="global.button.link"
      [heading]="'module.admin.confirm_validation' | translate"
      [keepsOpen]="true"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="submit()">
        <p id="twitter-code">{{ 'module.admin.twitter_code' | translate }}</p>
        <mat-form-field>
          <input matInput autocomplete="one-time-code" aria-labelledby="twitter-code" formControlName="token" />
          <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
        </mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
export class DialogTwitterTokenComponent {
  private readonly dialogRef = inject(MatDialogRef);

  /**
   * The control starts as an empty string and never holds null, so the code can be trimmed without
   * a check.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({ token: ['', Validators.required] });
  private readonly sending = submission(this.form);

  protected async submit(): Promise<void> {
    // Copied codes often bring spaces along, which are cut off here. The opener reads the field
    // "token" of this object, so its name must stay the same on both sides.
    await this.sending.run(() => this.dialogRef.close({ token: this.form.controls.token.value.trim() }));
  }
}
