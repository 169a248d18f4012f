/*
 * Sends a comment on one publication and hands the stored comment to the parent. The typed text
 * lives in a signal that feeds the field, the submit button and the check for unsent changes.
 * Sending goes through a submission, which gives the template its busy state and error text.
 */
import type { ElementRef } from '@angular/core';
import { afterRenderEffect, Component, inject, input, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { outcomeAt } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { submission } from '@shared/forms/submission';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import type { CommentRecord } from '../publication';

/** Lets a signed-in user write a comment. If sending fails, the text stays in the field. */
@Component({
  selector: 'app-comment-box',
  imports: [AlertsComponent, LazyLoadImageDirective, TranslatePipe],
  template: `
    <img
      appLazyLoadImage
      type="user"
      alt=""
      width="32"
      height="32"
      [src]="imagesService.getUserLogoMediumUrl(authService.getId())"
    />
    <form (submit)="send($event)">
      @let placeholder = 'module.publications.write_comment' | translate;
      <div class="field" [attr.data-text]="text() || placeholder">
        <textarea
          #field
          rows="1"
          [placeholder]="placeholder"
          [attr.aria-label]="placeholder"
          [value]="text()"
          (input)="text.set(field.value)"
        ></textarea>
      </div>
      @if (text().trim()) {
        <button type="submit" [disabled]="sending.busy()">{{ 'global.button.comment' | translate }}</button>
      }
    </form>
    <app-alerts type="danger" [mensaje]="sending.error()" />
  `,
  styleUrl: './comment-box.component.scss',
})
export class CommentBoxComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  protected readonly authService = inject(AuthService);
  protected readonly imagesService = inject(ImagesService);

  readonly publicationId = input.required<Id>();
  readonly isFocused = input(false);
  readonly added = output<CommentRecord>();

  protected readonly text = signal('');
  /**
   * Text made only of spaces does not count as a change, in line with the button and the check in
   * send.
   */
  protected readonly sending = submission(null, { isChanged: () => !!this.text().trim() });
  private readonly field = viewChild.required<ElementRef<HTMLTextAreaElement>>('field');

  constructor() {
    // Runs after rendering, when the field exists, and again whenever isFocused changes. It does
    // not run on the server, where nothing can be focused.
    afterRenderEffect(() => {
      if (this.isFocused()) this.field().nativeElement.focus();
    });
  }

  protected async send(event: Event): Promise<void> {
    // Without this the browser would submit the form itself and leave the page.
    event.preventDefault();
    // The untrimmed text is kept to find out later what was added. If "Well done" was sent and the
    // field now holds "Well done, all", then ", all" stays. If the beginning was edited meanwhile,
    // the whole text stays.
    const sent = this.text();
    const text = sent.trim();
    // Pressing the button is not the only way here, so empty text and a missing COM permission are
    // checked again before sending.
    if (!text || !this.authService.hasPermission('COM')) return;
    await this.sending.run(
      async () => {
        const comment = await firstValueFrom(this.apiPublicationsService.addComment(this.publicationId(), { text }));
        // The signed-in user is added as the author, so the parent can show the comment without
        // loading it again. This runs only after the server has answered, so a failed request
        // neither emits a comment nor clears the text.
        this.added.emit({ ...comment, user: this.authService.getMe() });
        // What was typed meanwhile stays.
        this.text.update((now) => (now.startsWith(sent) ? now.slice(sent.length) : now));
      },
      { unanswered: outcomeAt(`/publication/${this.publicationId()}`) },
    );
  }
}
