/*
 * Draws a heading, an optional "+" button and the projected content, and makes the host a landmark
 * that is named by its heading. The parent passes in the texts and does the work; the box just
 * reports a press through `add`.
 */
import { _IdGenerator } from '@angular/cdk/a11y';
import { Component, inject, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';

/** A titled region of a page. Controls with the attribute `boxActions` stand beside the title. */
@Component({
  selector: 'app-competition-box',
  imports: [MatIconButton, MatTooltip, TranslatePipe],
  template: `
    <header>
      <h2 [id]="headingId">{{ heading() }}</h2>
      <ng-content select="[boxActions]" />
      @if (addText(); as text) {
        <button
          matIconButton
          class="add"
          type="button"
          [matTooltip]="text | translate"
          [attr.aria-label]="text | translate"
          (click)="add.emit()"
        >
          <i class="fas fa-circle-plus" aria-hidden="true"></i>
        </button>
      }
    </header>
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
    }

    header {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: 44px;
    }

    h2 {
      flex: 1;
      min-width: 0;
      font-size: var(--text-l);
    }

    .add {
      --mat-icon-button-icon-size: 24px;
      --mat-icon-button-state-layer-size: 44px;

      color: var(--link-ink);
    }
  `,
  host: { role: 'region', '[attr.aria-labelledby]': 'headingId' },
})
export class BoxComponent {
  /**
   * Shown as it is, so the caller translates it first, whereas `addText` is translated here.
   */
  readonly heading = input.required<string>();
  /** The catalogue key that names the "+" button. Without one there is no button. */
  readonly addText = input<string | false>(false);
  /**
   * Carries no value, and stays silent while `addText` is false or empty.
   */
  readonly add = output();

  /**
   * Ties `aria-labelledby` on the host to the `h2`. The id must be unique on the page, or several
   * boxes would all be named by the first one's heading.
   */
  protected readonly headingId = inject(_IdGenerator).getId('competition-box-');
}
