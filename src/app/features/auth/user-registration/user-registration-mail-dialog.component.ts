import { Component, inject } from '@angular/core';
import type { Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openDialog } from '@shared/dialogs/open-dialog';

/** The address of a sign-up has accounts already: a mail that lists them, or one more? */
@Component({
  selector: 'app-user-registration-mail-dialog',
  imports: [DialogFrameComponent, MatButton, TranslatePipe],
  template: `
    <app-dialog-frame icon="fas fa-triangle-exclamation" [heading]="'global.state.email_in_use' | translate">
      <p>{{ 'global.state.email_in_use_question' | translate }}</p>
      <button matButton="filled" type="button" dialogActions (click)="denied()">
        {{ 'module.auth.deny_mail' | translate }}
      </button>
      <button matButton="outlined" type="button" dialogActions (click)="accept()">
        {{ 'module.auth.confirm_mail' | translate }}
      </button>
    </app-dialog-frame>
  `,
})
export class UserRegistrationMailDialogComponent {
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);

  /** True: the mail; false: a new account; nothing: the person went back to the form. */
  static open(injector: Injector): Promise<boolean | undefined> {
    const dialog = openDialog<object, boolean>(injector, UserRegistrationMailDialogComponent, {});
    return firstValueFrom(dialog.afterClosed());
  }

  protected accept(): void {
    this.dialogRef.close(true);
  }

  protected denied(): void {
    this.dialogRef.close(false);
  }
}
