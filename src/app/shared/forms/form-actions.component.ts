import { afterRenderEffect, booleanAttribute, Component, ElementRef, input, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '../feedback/alerts/alerts.component';
import { BusyLabelComponent } from '../feedback/busy-label.component';
import type { Submission } from './submission';

/** The last row of a form on a page: its error, any projected secondary buttons, and the submit button. */
@Component({
  selector: 'app-form-actions',
  imports: [AlertsComponent, BusyLabelComponent, MatButton, TranslatePipe],
  template: `
    @let busy = submission().busy();
    <app-alerts type="danger" [mensaje]="submission().error()" />
    <ng-content />
    <button [matButton]="look()" type="submit" [disabled]="busy || disabled()" [disabledInteractive]="busy">
      <app-busy-label
        [busy]="busy"
        [busyText]="busyText() ?? (verb() ? 'global.button.loading' : 'global.button.saving')"
      >
        {{ verb() ?? 'global.button.save_changes' | translate }}
      </app-busy-label>
    </button>
  `,
  styles: `
    :host {
      --mat-button-filled-container-height: 44px;
      --mat-button-outlined-container-height: 44px;

      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-3) var(--space-2);
      grid-column: 1 / -1;
      margin-top: var(--space-2);
    }

    app-alerts {
      width: 100%;
    }

    /* Lies over what scrolls beneath it, and otherwise ends the form. */
    :host(.in-view) {
      position: sticky;
      z-index: 2;
      bottom: var(--lower-bar, 0);
      margin-top: var(--space-4);
      padding-block: var(--space-3);
      border-top: 1px solid var(--line);
      background: var(--surface);
    }

    :host(.stretch) button {
      flex: 1;
    }

    @media (max-width: 599.98px) {
      button {
        flex: 1;
      }
    }
  `,
  host: { '[class.stretch]': 'stretch()', '[class.in-view]': 'inView()' },
})
export class FormActionsComponent {
  readonly submission = input.required<Submission>();
  /** The catalogue keys of the button's label, at rest and while sending. Without a verb, the button saves changes. */
  readonly verb = input<string>();
  /** Outlined where something else on the page is what people come for. */
  readonly look = input<'filled' | 'outlined'>('filled');
  readonly busyText = input<string>();
  readonly disabled = input(false);
  /** The button fills the row, as suits a narrow card. */
  readonly stretch = input(false, { transform: booleanAttribute });

  /** The button stays in view however long the page is. */
  readonly inView = input(false, { transform: booleanAttribute });

  private readonly alert = viewChild.required<AlertsComponent, ElementRef<HTMLElement>>(AlertsComponent, {
    read: ElementRef,
  });

  constructor() {
    // The message may stand below the window's edge, or under the lower bar of a phone.
    afterRenderEffect(() => {
      if (this.submission().error()) this.alert().nativeElement.scrollIntoView({ block: 'nearest' });
    });
  }
}
