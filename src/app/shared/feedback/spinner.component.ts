import { Component, input } from '@angular/core';
import { translate } from '@ngx-translate/core';

/** The application's spinner. It is part of the initial bundle, so it uses no Material. */
@Component({
  selector: 'app-spinner',
  template: '',
  host: { role: 'progressbar', '[attr.aria-label]': 'label()', '[class]': 'size()' },
  styles: `
    :host {
      display: block;
      flex: none;
      width: 40px;
      margin: var(--space-7) auto;
      border: 4px solid var(--link-ink);
      border-right-color: transparent;
      border-radius: 50%;
      animation: spin 0.9s linear infinite;
      aspect-ratio: 1;
    }

    :host(.small) {
      width: 28px;
      margin-block: var(--space-4);
      border-width: 3px;
    }

    :host(.inline) {
      display: inline-block;
      width: 18px;
      margin: 0;
      border-width: 2px;
      border-color: currentcolor transparent currentcolor currentcolor;
    }

    /* Forced colours would close the ring, and nobody would see it turn. */
    @media (forced-colors: active) {
      :host,
      :host(.inline) {
        border-right-color: Canvas;
      }
    }

    /* A ring that stands still would look like a fault. */
    @media (prefers-reduced-motion: reduce) {
      :host {
        display: grid;
      }

      :host(.inline) {
        display: inline-grid;
      }

      :host,
      :host(.inline) {
        place-content: center;
        border-color: transparent;
        color: var(--link-ink);
        font-size: 10px;
      }

      :host::before {
        content: '•••' / '';
      }
    }

    @keyframes spin {
      to {
        rotate: 1turn;
      }
    }
  `,
})
export class SpinnerComponent {
  /** "large" stands in for a page or a dialog, "small" for a box or a field; "inline" sits in a line of text. */
  readonly size = input<'large' | 'small' | 'inline'>('large');

  protected readonly label = translate('global.common.loading');
}
