/*
 * Draws a bar without a known end, in CSS alone. The host is a pale track that cuts off what lies
 * outside it, and its `::after` is the moving stripe. The stripe is 40% as wide as the track, so a
 * shift of 250% of its own width is exactly one track: it starts hidden on one side and ends
 * hidden on the other.
 */
import { Component } from '@angular/core';
import { translate } from '@ngx-translate/core';

/** Shows progress along the edge of content that stays visible. Part of the initial bundle, so it uses no Material. */
@Component({
  selector: 'app-loading-bar',
  template: '',
  host: { role: 'progressbar', '[attr.aria-label]': 'label()' },
  styles: `
    :host {
      display: block;
      overflow: hidden;
      height: 4px;
      background: color-mix(in srgb, var(--link-color) 18%, transparent);
    }

    :host::after {
      display: block;
      width: 40%;
      animation: run 1.3s ease-in-out infinite;
      /* A border, because forced colours remove backgrounds. */
      border-top: 4px solid var(--link-ink);
      content: '';
    }

    @media (prefers-reduced-motion: reduce) {
      :host::after {
        width: 100%;
        animation: none;
        opacity: 0.5;
      }
    }

    @keyframes run {
      from {
        translate: -100%;
      }

      to {
        translate: 250%;
      }
    }
  `,
})
export class LoadingBarComponent {
  /**
   * Must be set in a field initializer, where injection works. The host binding calls it as a
   * function.
   */
  protected readonly label = translate('global.common.loading');
}
