/*
 * Draws one titled section of a page: the translated heading, an optional icon button beside it
 * and whatever content the parent projects below. The button's single translated text serves as
 * both its tooltip and its accessible name. A click is only passed on through the output, so the
 * parent decides what gets added.
 */
import { Component, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';

/** A titled block of the settings page, with its add button. */
@Component({
  selector: 'app-settings-block',
  imports: [MatIconButton, MatTooltip, TranslatePipe],
  template: `
    <section [attr.aria-label]="heading() | translate">
      <header>
        <h2>{{ heading() | translate }}</h2>
        @if (addText(); as key) {
          @let text = key | translate;
          <button matIconButton type="button" [matTooltip]="text" [attr.aria-label]="text" (click)="add.emit()">
            <i class="fas fa-circle-plus" aria-hidden="true"></i>
          </button>
        }
      </header>
      <ng-content />
    </section>
  `,
  styles: `
    :host {
      display: block;
    }

    header {
      display: flex;
      align-items: center;
      min-height: 48px;
    }

    h2 {
      flex: 1;
      font-size: var(--text-l);
    }

    button {
      --mat-icon-button-icon-size: 24px;

      color: var(--link-ink);
    }
  `,
})
export class SettingsBlockComponent {
  /** Both are catalogue keys. */
  readonly heading = input.required<string>();
  /**
   * Left out or empty, it removes the button, and `add` then never fires.
   */
  readonly addText = input<string>();
  readonly add = output();
}
