/*
 * Asks for a last confirmation, sends the notification and closes with an outcome for the
 * composer. The recipients arrive already counted in the dialog data, so the numbers are only
 * shown here. The submission holds the running request and its error, and failure turns that error
 * into the outcome.
 */
import { Component, computed, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiMessagesService } from '@communications/api-messages.service';
import type { Channel, ClubNotification } from '@communications/api-messages.service';
import type { Message } from '@core/requests/api-error';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';
import { sendErrors } from './send-errors';

export interface SendQuestion {
  /** The recipients in words. */
  audience: string;
  /**
   * A channel with 0 people gets no line in the dialog, since the template takes 0 for false.
   */
  numUsers: Record<Channel, number>;
  notification: ClubNotification;
}

/**
 * Giving up the question yields no outcome at all, which the composer takes as a cancelled
 * sending.
 */
export type SendOutcome = { status: 'success' } | { status: 'error'; message: Message };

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
      [closesWith]="failure()"
      (accepted)="send()"
    >
      <p>
        <strong>{{ data.audience }}</strong>
      </p>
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
  protected readonly data = inject<SendQuestion>(MAT_DIALOG_DATA);
  protected readonly sending = submission();
  /**
   * Undefined as long as no sending has failed. The frame gets it too, as its closesWith.
   */
  protected readonly failure = computed<SendOutcome | undefined>(() => {
    const message = this.sending.error();
    return message ? { status: 'error', message } : undefined;
  });

  protected async send(): Promise<void> {
    const send = () => this.apiMessagesService.sendNotification(this.data.notification);
    const isSent = await this.sending.run(send, sendErrors);
    // Closes after a failure as well, so the composer shows the error beside the text that was
    // written. The error must be read after run has finished, since it is set by then.
    this.dialogRef.close(isSent ? { status: 'success' } : this.failure());
  }
}
