/*
 * Displays an inbox item that its opener passes in, keeping the line breaks of the description,
 * and leaves following the link to that opener.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import type { InboxItem } from './inbox-item';

/** Shows the whole text of a notification. Closes with true if the reader wants to follow its link. */
@Component({
  selector: 'app-notification-info-dialog',
  imports: [DialogFrameComponent],
  template: `
    <app-dialog-frame
      icon="fas fa-circle-info"
      [heading]="item.title"
      [verb]="item.link ? 'global.in_app_notifications.go_to_content' : undefined"
      (accepted)="dialogRef.close(true)"
    >
      <p>{{ item.description }}</p>
    </app-dialog-frame>
  `,
  styles: `
    p {
      white-space: pre-line;
    }
  `,
})
export class NotificationInfoDialogComponent {
  /**
   * Escape or a click on the backdrop closes the dialog with undefined, so the opener has to test
   * the result for true.
   */
  protected readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  protected readonly item = inject<InboxItem>(MAT_DIALOG_DATA);
}
