/*
 * Wraps part of a wizard form in a block that folds. The heading button toggles the body, and the
 * heading shows a warning sign once the group is both invalid and touched, so an error is noticed
 * while the panel is closed. Folding only hides the body: its content stays in the page and keeps
 * its state. The styles set the grid on a body that is not hidden, since a plain display rule
 * would override the hidden attribute.
 */
import { Component, input, output, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { redrawWith } from '@shared/forms/redraw-with';
import { IconButtonComponent } from '@shared/icon-button.component';

/** A folding section of the form. Content marked `panelHeader` stands beside its button, so it never folds the panel. */
@Component({
  selector: 'app-wizard-panel',
  imports: [IconButtonComponent, TranslatePipe],
  template: `
    <header>
      <button class="fold" type="button" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
        <i aria-hidden="true" [class]="isOpen() ? 'fas fa-chevron-down' : 'fas fa-chevron-right'"></i>
        {{ heading() }}
        @if (group().invalid && group().touched) {
          <i
            class="fas fa-circle-exclamation"
            role="img"
            [attr.aria-label]="'global.validator.invalid' | translate"
          ></i>
        }
      </button>
      <ng-content select="[panelHeader]" />
      @if (removable()) {
        <app-icon-button icon="far fa-trash-can" [subject]="heading()" (click)="removed.emit()" />
      }
    </header>
    <div class="body" [hidden]="!isOpen()"><ng-content /></div>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-2) var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-m);
    }

    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2);
    }

    .fold {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--space-2);
      min-height: 44px;
      font-weight: 600;
      text-align: left;
    }

    [role='img'] {
      color: var(--bad);
    }

    .body:not([hidden]) {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
      padding-block: var(--space-3);
    }
  `,
})
export class WizardPanelComponent {
  readonly heading = input.required<string>();
  /** The heading is marked while these fields have errors. */
  readonly group = input.required<AbstractControl>();
  readonly removable = input(false);
  /**
   * The panel removes nothing itself; the parent has to take the entry out of its form.
   */
  readonly removed = output();

  /**
   * Panels start folded, and each instance keeps its own state.
   */
  protected readonly isOpen = signal(false);

  constructor() {
    // The template reads invalid and touched, which are no signals, so a change in them would not
    // redraw the heading by itself.
    redrawWith(this.group);
  }
}
