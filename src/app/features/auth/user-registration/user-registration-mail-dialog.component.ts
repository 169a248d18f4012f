/*
 * Puts a question with two buttons and passes the choice to whoever opened the dialog, as its
 * close result. The component itself sends no mail and creates no account, so acting on the answer
 * is up to the opener.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';

/** Asks what to do about an e-mail address that already has accounts: `true` mails their list, `false` adds one. */
@Component({
  selector: 'app-user-registration-mail-dialog',
  imports: [DialogFrameComponent, MatButton, TranslatePipe],
  template: `
    <app-dialog-frame icon="fas fa-triangle-exclamation" [heading]="'global.state.email_in_use' | translate">
      <p>{{ 'global.state.email_in_use_question' | translate }}</p>
      <button matButton="outlined" type="button" dialogActions (click)="accept()">
        {{ 'module.auth.confirm_mail' | translate }}
      </button>
      <button matButton="filled" type="button" dialogActions (click)="denied()">
        {{ 'module.auth.deny_mail' | translate }}
      </button>
    </app-dialog-frame>
  `,
  styles: `
    :host {
      --dialog-icon-color: #9a5b00;
    }
  `,
})
export class UserRegistrationMailDialogComponent {
  /**
   * The second type argument is the result type, which limits `close` to a boolean or nothing.
   */
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);

  protected accept(): void {
    this.dialogRef.close(true);
  }

  protected denied(): void {
    // An explicit `false` differs from the `undefined` that Material reports when a dialog is
    // dismissed without a result.
    this.dialogRef.close(false);
  }
}
