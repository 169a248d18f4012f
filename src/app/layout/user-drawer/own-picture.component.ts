import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { InboxCounts } from './inbox-counts.service';
import { OwnPicture } from './own-picture.service';

/** The signed-in user's profile image in a navigation bar, with the number of unread notifications and open tasks. */
@Component({
  selector: 'app-own-picture',
  imports: [LabelPipe, LazyLoadImageDirective, TranslatePipe],
  template: `
    <img appLazyLoadImage type="user" [src]="address()" alt="" width="32" height="32" />
    @if (badge(); as text) {
      <span class="badge" aria-hidden="true">{{ text }}</span>
      <span class="visually-hidden">
        {{ 'global.common.notifications' | translate }}, {{ 'global.common.tasks' | translate | label: text }}.
      </span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      flex: none;
    }

    img {
      display: block;
      border: var(--picture-border, 0);
      border-radius: 50%;
      object-fit: cover;
    }

    .badge {
      position: absolute;
      top: -5px;
      right: -7px;
      min-width: 18px;
      padding: 0 var(--space-1);
      border-radius: 9px;
      background: var(--bad);
      color: #fff;
      font-size: 0.6875rem;
      font-weight: 700;
      line-height: 18px;
      text-align: center;
    }
  `,
})
export class OwnPictureComponent {
  protected readonly address = inject(OwnPicture).address;
  /**
   * Already a text: 4 unread notifications and 3 open tasks give "7", while 6 and 5 give "9+".
   */
  protected readonly badge = inject(InboxCounts).badge;
}
