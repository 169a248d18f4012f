/*
 * Offers the actions for selected rows in a popup menu, grouped into sections. The parent supplies
 * the sections, a computed copy of them settles the headings, and the template draws that copy
 * without the actions whose condition does not hold. Choosing an action only emits its key, so
 * carrying it out is up to the parent. Without sections nothing is drawn, not even the button.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import type { MultipleSelectSection } from '../table-settings';

/** The menu of actions on the selected rows. */
@Component({
  selector: 'app-selection-menu',
  imports: [MatMenu, MatMenuItem, MatMenuTrigger, MatTooltip, TranslatePipe],
  template: `
    @if (sections().length) {
      @let name = 'global.table.headers.actions' | translate;
      <button type="button" class="toggle" [matMenuTriggerFor]="menu" [attr.aria-label]="name">
        @if (labelled()) {
          <span>{{ name }}</span>
        }
        <i class="fas fa-caret-down" aria-hidden="true"></i>
      </button>
      <mat-menu #menu>
        @for (section of titled(); track $index) {
          @if (section.title) {
            <h3>{{ 'global.table.multiple_action_titles.' + section.title | translate }}</h3>
          }
          @for (action of section.actions; track action.broadcastKey) {
            @if (!action.condition || action.condition()) {
              <button
                mat-menu-item
                type="button"
                matTooltipPosition="right"
                [matTooltip]="action.tooltip ?? '' | translate"
                (click)="chosen.emit(action.broadcastKey)"
              >
                @if (action.icon) {
                  <i [class]="action.icon" aria-hidden="true"></i>
                }
                {{ action.text ?? '' | translate }}
              </button>
            }
          }
        }
      </mat-menu>
    }
  `,
  styles: `
    h3 {
      padding: var(--space-3) var(--space-3) var(--space-1);
      color: var(--ink-soft);
      font-size: var(--text-s);
    }

    .toggle {
      min-width: 24px;
      height: 44px;
      padding: 0;
      border: 0;
      border-radius: var(--radius-s);
      background: none;
      color: var(--ink);
      cursor: pointer;
      vertical-align: middle;

      &:has(span) {
        padding: 0 var(--space-3);
      }

      &:hover {
        background: var(--ground);
      }
    }

    [mat-menu-item] i {
      width: 1.5em;
    }
  `,
})
export class SelectionMenuComponent {
  /**
   * The number of sections decides whether the button exists; the conditions of single actions are
   * only asked inside the menu. The `broadcastKey` identifies an action's button within its
   * section, so it should be unique there.
   */
  readonly sections = input.required<readonly MultipleSelectSection[]>();
  /** The button shows its name, not just an arrow. */
  readonly labelled = input(false);
  /** Emits the key of an action. */
  readonly chosen = output<string>();

  /**
   * Only the first section gets a fallback heading. With `||` an empty title counts as missing
   * too: the titles '', 'x' and '' become 'quick_actions', 'x' and '', and the template draws no
   * heading for the last. The spread makes new objects, so the caller's sections keep their own
   * titles.
   */
  protected readonly titled = computed(() =>
    this.sections().map((section, i) => ({ ...section, title: section.title || (i ? '' : 'quick_actions') })),
  );
}
