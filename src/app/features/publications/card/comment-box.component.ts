import type { ElementRef } from '@angular/core';
import { afterRenderEffect, Component, inject, input, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '../../../../globals/globals.variable';
import { ApiPublicationsService } from '../../../communications/api-publications.service';
import type { Id } from '../../../core/records';
import { AuthService } from '../../../core/services/auth.service';
import { ImagesService } from '../../../core/services/images.service';
import { LazyLoadImageDirective } from '../../../shared/lazy-load-image.directive';
import type { CommentRecord } from '../publication';

/** Where a signed-in person writes a comment. What could not be sent stays in the field. */
@Component({
  selector: 'app-comment-box',
  imports: [LazyLoadImageDirective, TranslatePipe],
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
      <textarea
        #field
        rows="1"
        [placeholder]="placeholder"
        [attr.aria-label]="placeholder"
        [value]="text()"
        (input)="text.set(field.value)"
      ></textarea>
      @if (text().trim()) {
        <button type="submit" [disabled]="isSending()">{{ 'global.button.comment' | translate }}</button>
      }
    </form>
  `,
  styleUrl: './comment-box.component.scss',
})
export class CommentBoxComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly globalVars = inject(GlobalVars);
  protected readonly authService = inject(AuthService);
  protected readonly imagesService = inject(ImagesService);

  readonly publicationId = input.required<Id>();
  readonly isFocused = input(false);
  readonly added = output<CommentRecord>();

  protected readonly text = signal('');
  protected readonly isSending = signal(false);
  private readonly field = viewChild.required<ElementRef<HTMLTextAreaElement>>('field');

  constructor() {
    afterRenderEffect(() => {
      if (this.isFocused()) this.field().nativeElement.focus();
    });
  }

  protected async send(event: Event): Promise<void> {
    event.preventDefault();
    const text = this.text().trim();
    if (!text || this.isSending() || !this.authService.hasPermission('COM')) return;
    this.isSending.set(true);
    try {
      const comment = await firstValueFrom(this.apiPublicationsService.addComment(this.publicationId(), { text }));
      this.added.emit({ ...comment, user: this.authService.getMe() });
      this.text.set('');
    } catch {
      Object.assign(this.globalVars.alerts, { type: 'danger', mensaje: 'global.state.action_failed' });
    }
    this.isSending.set(false);
  }
}
