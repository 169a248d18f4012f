/*
 * Draws a grid of counts, each with a translated label and, where there is one, the difference
 * from before. The parent passes the list through the input, and the template turns each entry
 * into one cell, which is a link only if the entry carries an address. A change of zero is left
 * out just like a missing one, because the template tests it for truth.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { numberFormatter } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';

/**
 * The template shows a change of -3 as a down icon, a hidden minus sign for screen readers and the
 * number 3, so the sign must stay in the value passed here.
 */
export interface Figure {
  /**
   * Serves both as translation key and as the identity of the cell in the loop, so labels should
   * differ within one list.
   */
  label: string;
  count: number;
  /** The difference from the season before. */
  change?: number;
  /** Without a link the figure is plain text. */
  link?: string | false;
}

/** A row of counts with their labels. */
@Component({
  selector: 'app-figures',
  imports: [AppLinkDirective, ForCountPipe, TranslatePipe],
  template: `
    @for (figure of figures(); track figure.label) {
      <a [appLink]="figure.link || null">
        <strong>{{ numbers.format(figure.count) }}</strong>
        &ngsp;{{ figure.label | forCount: figure.count | translate }}
        @if (figure.change; as change) {
          <small [class.loss]="change < 0">
            <i aria-hidden="true" [class]="change < 0 ? 'fas fa-angles-down' : 'fas fa-angles-up'"></i>
            <span class="visually-hidden">{{ change < 0 ? '−' : '+' }}</span>
            {{ numbers.format(change < 0 ? -change : change) }}
          </small>
        }
      </a>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(120px, 1fr));
      gap: var(--space-2);
    }

    a {
      position: relative;
      display: grid;
      align-content: start;
      padding: var(--space-3);
      border-radius: var(--radius-m);
      background: var(--ground);
      color: var(--ink-soft);
      font-size: var(--text-s);
      text-decoration: none;

      &[href] strong {
        color: var(--link-ink);
      }

      &[href]:hover {
        text-decoration: underline;
      }
    }

    strong {
      color: var(--ink);
      font: 700 var(--text-2xl) / 1.2 var(--font-main);
    }

    small {
      color: var(--good);
      font-size: inherit;
    }

    .loss {
      color: var(--bad);
    }
  `,
})
export class FiguresComponent {
  /**
   * The locale is read once, when the component is created.
   */
  protected readonly numbers = numberFormatter(inject(ClubsService).getLocale());

  readonly figures = input.required<readonly Figure[]>();
}
