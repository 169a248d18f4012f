import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiMessagesService } from '@communications/api-messages.service';
import type { Channel, ClubNotification } from '@communications/api-messages.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';

export interface SendOutcome {
  status: 'success' | 'error';
}

/** Repeats how many people a bulk notification reaches, and sends it on confirmation. */
@Component({
  selector: 'app-club-notification-dialog-sender',
  imports: [DialogFrameComponent, TranslatePipe],
  template: `
    @let texts = 'module.shared.dialog.confirm.';
    <app-dialog-frame
      icon="fas fa-triangle-exclamation"
      verb="global.button.accept"
      busyText="module.shared.notify_dialog.sending"
      [heading]="texts + 'title' | translate"
      [submission]="sending"
      (accepted)="send()"
    >
      @if (data.numUsers.push; as numUsers) {
        <p>{{ texts + 'confirm-notification-send-push' | translate: { numUsers } }}</p>
      }
      @if (data.numUsers.email; as numUsers) {
        <p>{{ texts + 'confirm-notification-send-mail' | translate: { numUsers } }}</p>
      }
      <p>{{ texts + 'are-you-sure' | translate }}</p>
    </app-dialog-frame>
  `,
})
export class ClubNotificationDialogSenderComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly dialogRef = inject<MatDialogRef<unknown, SendOutcome>>(MatDialogRef);
  protected readonly data = inject<{ numUsers: Record<Channel, number>; notification: ClubNotification }>(
    MAT_DIALOG_DATA,
  );
  protected readonly sending = submission();

  protected async send(): Promise<void> {
    const isSent = await this.sending.run(() => this.apiMessagesService.sendNotification(this.data.notification));
    this.dialogRef.close({ status: isSent ? 'success' : 'error' });
  }
}
