import type { ElementRef } from '@angular/core';
import { afterRenderEffect, Component, inject, Injector, input, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import { attempt } from '@shared/feedback/attempt';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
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
  private readonly injector = inject(Injector);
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
    const saving = this.apiPublicationsService.addComment(this.publicationId(), { text }).pipe(
      tap((comment) => {
        this.added.emit({ ...comment, user: this.authService.getMe() });
        this.text.set('');
      }),
    );
    await attempt(this.injector, saving);
    this.isSending.set(false);
  }
}
