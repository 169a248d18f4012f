/*
 * Two cells for the table of sent notifications, both fed with the whole row through rowData. One
 * draws the channels as icons, the other the sender with picture and name.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import type { SentNotificationRow } from './sent-row';

/**
 * Both icons are drawn in every row, and a channel that was not used is dimmed and hidden from
 * screen readers instead of being left out.
 */
@Component({
  selector: 'app-channels-cell',
  imports: [TranslatePipe],
  template: `
    @for (channel of channels; track channel.code) {
      @if (rowData().channels.includes(channel.code)) {
        <i role="img" [class]="channel.icon" [attr.aria-label]="channel.text | translate"></i>
      } @else {
        <i class="unused" aria-hidden="true" [class]="channel.icon"></i>
      }
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      gap: var(--space-1);
    }

    .unused {
      opacity: 0.2;
    }
  `,
})
export class ChannelsCellComponent {
  readonly rowData = input.required<SentNotificationRow>();

  /**
   * The order here is the order on screen. A channel whose code is missing from this list gets no
   * icon.
   */
  protected readonly channels = [
    { code: 'PUSH', icon: 'fas fa-mobile-screen', text: 'global.common.app' },
    { code: 'MAIL', icon: 'far fa-envelope', text: 'global.common.email' },
  ] as const;
}

/**
 * sentRow turns a missing sender into null, and that leads to the dash.
 */
@Component({
  selector: 'app-sender-cell',
  imports: [LazyLoadImageDirective],
  template: `
    @if (rowData().sender; as sender) {
      <img appLazyLoadImage alt="" type="user" [src]="images.getUserClubLogoThumbnailUrl(sender.id)" />
      {{ fullNameOf(sender) }}
    } @else {
      -
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: var(--space-2);
      min-width: 160px;
      white-space: normal;
    }

    img {
      flex: none;
      width: 28px;
      height: 28px;
      border-radius: 50%;
    }
  `,
})
export class SenderCellComponent {
  protected readonly images = inject(ImagesService);
  /**
   * A template reaches only members of its class, so the imported function is held in a field.
   */
  protected readonly fullNameOf = fullNameOf;

  readonly rowData = input.required<SentNotificationRow>();
}
