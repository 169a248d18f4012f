/*
 * Folds projected content behind a toggle button and reports presses of a second button that sits
 * outside the fold. The fold state is a local signal; the body is hidden rather than removed, so
 * what the page projects into it keeps its own state while folded. The page supplies the title and
 * the count and decides what continuing means. From a width of 960px the element isn't displayed
 * at all.
 */
import { Component, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';

/** A panel at the foot of a phone's screen: its content folds away, and its button stays in reach. Put it last in a page. */
@Component({
  selector: 'app-fixed-summary',
  imports: [MatButton, TranslatePipe],
  template: `
    <div class="room"></div>
    <div class="panel">
      <button class="toggle" type="button" [attr.aria-expanded]="expanded()" (click)="expand()">
        {{ componentTitle() | translate }}
        @if (count()) {
          <span class="count">{{ count() }}</span>
        }
        <i [class]="expanded() ? 'fas fa-chevron-down' : 'fas fa-chevron-up'" aria-hidden="true"></i>
      </button>
      <div class="body" [hidden]="!expanded()"><ng-content /></div>
      <button matButton="filled" type="button" (click)="continue()">{{ 'global.button.continue' | translate }}</button>
    </div>
  `,
  styles: `
    :host {
      display: contents;

      @media (min-width: 960px) {
        display: none;
      }
    }

    /* The cookie notice lies above the panel, so the page's end must scroll out from between them. */
    .room {
      display: var(--notice-display, none);
      height: var(--notice-room);
    }

    .panel {
      --mat-button-filled-container-height: 44px;

      position: sticky;
      z-index: 10;
      bottom: 0;
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      margin: auto calc(-1 * var(--space-4)) calc(-1 * var(--space-4) - var(--notice-room, 0px));
      padding: 0 var(--space-4) calc(var(--space-3) + env(safe-area-inset-bottom));
      border-radius: var(--radius-m) var(--radius-m) 0 0;
      background: var(--surface);
      box-shadow: 0 -4px 16px rgb(16 24 40 / 16%);

      @media (max-height: 479.98px) {
        position: relative;
      }
    }

    .toggle {
      display: flex;
      min-height: 48px;
      align-items: center;
      gap: var(--space-2);
      font-weight: 700;

      i {
        margin-left: auto;
      }
    }

    .count {
      min-width: 24px;
      border-radius: 12px;
      background: var(--ground);
    }

    .body {
      overflow-y: auto;
      max-height: 45dvh;
      padding-bottom: var(--space-3);
    }
  `,
})
export class FixedSummaryComponent {
  /** A catalogue key. */
  readonly componentTitle = input.required<string>();
  /** How many things the folded panel holds. */
  readonly count = input(0);
  /**
   * Carries no value and fires on each press, so the listener must itself check whether the
   * visitor may go on.
   */
  readonly continueEvent = output();

  /**
   * The arrow, aria-expanded and the body's hidden attribute all read this one signal, so they
   * can't disagree.
   */
  protected readonly expanded = signal(false);

  /**
   * Flips the state rather than just opening: the same button folds the panel again.
   */
  protected expand(): void {
    this.expanded.update((isExpanded) => !isExpanded);
  }

  /**
   * Folds the panel before telling the page, because the page may lead to a place that the open
   * body, up to 45dvh high, would cover.
   */
  protected continue(): void {
    this.expanded.set(false);
    this.continueEvent.emit();
  }
}
