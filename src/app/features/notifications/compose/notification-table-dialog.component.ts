/*
 * Turns the rows of a filtered table into a list of user ids, asks the server whom a message would
 * reach, and sends it. The steps depend on each other: the ids load first, a change of ids,
 * channels or `force` then loads the recipients again, and `maySend` opens the button once
 * somebody is reached. The draft holds the channels and the form, and is shared with the fields
 * inside the dialog.
 */
import { Component, computed, inject, Injector, resource } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiMessagesService } from '@communications/api-messages.service';
import { withScheme } from '@core/addresses';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import { TableTexts } from '@shared/zaldek-table/table-texts.service';
import type { NotificationTableDialogData } from '../shared/open-dialogs';
import { MessageDraft } from './message-draft';
import { MessageFieldsComponent } from './message-fields.component';
import { sendErrors } from './send-errors';

/** Sends one message to the users that a table's filters keep when the dialog opens. */
@Component({
  selector: 'app-notification-table-dialog',
  imports: [DialogFrameComponent, LoadStateComponent, MessageFieldsComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    <app-dialog-frame
      icon="fas fa-circle-info"
      verb="global.button.send"
      busyText="module.shared.notify_dialog.sending"
      [heading]="'module.shared.dialog.notification.title' | translate"
      [submission]="sending"
      [disabled]="!maySend()"
    >
      @if (userIds.hasValue()) {
        <form [formGroup]="draft.form" (ngSubmit)="send()">
          <app-message-fields [draft]="draft" [recipients]="recipients" [audience]="audience()" />
        </form>
      } @else {
        <app-load-state [of]="userIds" />
      }
    </app-dialog-frame>
  `,
})
export class NotificationTableDialogComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly tableTexts = inject(TableTexts);
  private readonly translate = inject(TranslateService);
  private readonly table = inject<NotificationTableDialogData>(MAT_DIALOG_DATA).table;

  /**
   * The field initialiser is an injection context, which the draft's effect and `toSignal` need.
   * It stands before `sending` and `recipients`, which use it.
   */
  protected readonly draft = new MessageDraft();
  protected readonly sending = submission(this.draft.form);

  /**
   * There are no `params`, so the loader doesn't follow the table's signals: the list stays as it
   * was when the dialog opened. `exportData` is read only after `returnQuery` has finished.
   */
  protected readonly userIds = resource({
    loader: async () => {
      const source = this.table.tableDataSource;
      await source.returnQuery();
      // A table may list a person more than once.
      return [...new Set(source.exportData.map(({ id }) => id))];
    },
  });
  /**
   * Undefined params keep the resource idle until the ids are there. Typing in the subject or text
   * doesn't ask the server again, as only the ids, channels and `force` are read here.
   */
  protected readonly recipients = rxResource({
    params: () =>
      this.userIds.hasValue()
        ? { ids: this.userIds.value(), channels: this.draft.channels(), force: this.draft.force() }
        : undefined,
    stream: ({ params }) => this.apiMessagesService.getUserCountNotification(params.ids, params.channels, params.force),
  });
  /**
   * While a changed channel is being counted again the resource has no value, so sending waits for
   * the new count.
   */
  protected readonly maySend = computed(
    () => this.recipients.hasValue() && this.draft.countPeople(this.recipients.value()) > 0,
  );
  /** Nobody may think that only the selected rows get the message. */
  protected readonly audience = computed(() => {
    const { length } = this.userIds.hasValue() ? this.userIds.value() : [];
    const people = `${length} ${this.tableTexts.rowsName(this.table.settings().title, length)}`;
    const selected = this.table.selectedCount;
    // With 3 rows selected of 40 people, the wider text warns that all 40 get the message. With
    // none selected, or 40 of 40, the plain text is enough.
    const isWider = selected > 0 && selected < length;
    const key = isWider ? 'module.notification.beyond_selection' : 'module.notification.whole_list';
    return this.translate.instant(key, { people, selected });
  });

  protected async send(): Promise<void> {
    // The form's own submit, such as by the Enter key, doesn't pass through the frame's button.
    // The check also guarantees that `userIds` has a value for the request below.
    if (!this.maySend()) return;
    const { subject, text: body, url, urlText: linkText, force } = this.draft.form.getRawValue();
    const message = { link: withScheme(url), linkText, subject, body };
    const channels = { email: this.draft.email(), push: this.draft.push() };
    const send = () => this.apiMessagesService.sendUserNotification(this.userIds.value()!, message, channels, force);
    // After a failure the dialog stays open with the text still in it.
    if (!(await this.sending.run(send, sendErrors))) return;
    showSuccess(this.injector, 'module.shared.dialog.info.sucess-notification-delivery');
    this.dialogRef.close({ sended: true });
  }
}
