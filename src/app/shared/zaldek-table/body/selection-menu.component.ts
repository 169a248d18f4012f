import { Component, computed, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import type { MultipleSelectSection } from '../table-settings';

/** What can be done with the chosen rows. */
@Component({
  selector: 'app-selection-menu',
  imports: [MatIconButton, MatMenu, MatMenuItem, MatMenuTrigger, MatTooltip, TranslatePipe],
  template: `
    @if (sections().length) {
      <button
        matIconButton
        class="toggle"
        type="button"
        [matMenuTriggerFor]="menu"
        [attr.aria-label]="'global.table.headers.actions' | translate"
      >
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
      --mat-icon-button-state-layer-size: 32px;
      --mat-icon-button-icon-size: 14px;
    }

    [mat-menu-item] i {
      width: 1.5em;
    }
  `,
})
export class SelectionMenuComponent {
  readonly sections = input.required<readonly MultipleSelectSection[]>();
  /** The key of an action. */
  readonly chosen = output<string>();

  protected readonly titled = computed(() =>
    this.sections().map((section, i) => ({ ...section, title: section.title || (i ? '' : 'quick_actions') })),
  );
}
