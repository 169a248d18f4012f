/*
 * Sends a title, a description and a link as one push message to the current club. The form is
 * checked by its validators and handed to `sending`, which runs the request and reports whether it
 * succeeded. The last text sent successfully is remembered, so that the same one goes out a second
 * time only after a confirmation.
 */
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, inject, Injector } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { ApiMessagesService } from '@communications/api-messages.service';
import { ClubsService } from '@core/services/clubs.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { clubPath, linkValidator } from './club-link';
import { sendErrors } from './send-errors';

/** Sends one push message to everybody who has the club's phone application. */
@Component({
  selector: 'app-notify-dialog',
  imports: [CdkTextareaAutosize, FormActionsComponent, FormFields],
  templateUrl: './notify-dialog.component.html',
  styles: `
    form {
      max-width: 760px;
    }

    p {
      margin-bottom: var(--space-5);
      color: var(--ink-soft);
    }
  `,
})
export default class NotifyDialogComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);

  protected readonly domain = this.clubsService.getClubData()?.clubUrl ?? '';
  protected readonly form = inject(NonNullableFormBuilder).group({
    title: requiredText('', Validators.maxLength(70)),
    description: requiredText('', Validators.maxLength(300)),
    link: ['', [Validators.required, linkValidator()]],
  });
  protected readonly sending = submission(this.form);
  /** The form keeps its text after sending, where another click would reach every phone again. */
  private lastSent = '';

  /**
   * Picks one message per field, the most specific first. The required text is what remains, even
   * for a field without an error, so only an invalid field should be asked about.
   */
  protected errorOf(field: 'title' | 'description' | 'link'): string {
    if (this.form.hasError('maxlength', field)) return 'global.validator.too_long';
    return this.form.hasError('document', field) ? 'global.validator.internal_url' : 'global.validator.required';
  }

  protected async send(): Promise<void> {
    const { title, description, link } = this.form.getRawValue();
    // JSON keeps the borders between the fields. Joined plainly, "ab" with "c" and "a" with "bc"
    // would both be "abc" and pass for the same message.
    const text = JSON.stringify([title, description, link]);
    if (text === this.lastSent && !(await openConfirmDialog(this.injector, { type: 'send-again' }))) return;
    const send = () =>
      this.apiMessagesService.notify(this.clubsService.getClubId(), {
        title,
        description,
        link: clubPath(link, this.domain)!,
      });
    if (await this.sending.run(send, sendErrors)) {
      // Only a success is remembered. Changing any of the three values afterwards makes the next
      // send go ahead without the question.
      this.lastSent = text;
      showSuccess(this.injector, 'module.shared.notify_dialog.notification_sent');
    }
  }
}
