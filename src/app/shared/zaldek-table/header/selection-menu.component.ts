/*
 * Shows the number of selected rows, as a button with a menu if there are sections and as plain
 * text otherwise. The parent owns the state: it passes in the count, the sections and whether an
 * action is being prepared, and hears of choices and cancellations through outputs. The same
 * button either opens the menu or cancels, depending on the preparing state. A click on it and a
 * call of pressFrom lead to the same result, except for where the focus goes when the menu closes.
 */
import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { MatMenu, MatMenuContent, MatMenuItem } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { take } from 'rxjs';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import type { MultipleSelectSection } from '../table-settings';
import { TableTexts } from '../table-texts.service';

/** Says how many rows are selected, and opens the menu of actions on them. While an action is prepared, it cancels it. */
@Component({
  selector: 'app-selection-menu',
  imports: [ForCountPipe, MatMenu, MatMenuContent, MatMenuItem, MenuTriggerDirective, MatTooltip, TranslatePipe],
  template: `
    @let selected = 'global.table.selected' | forCount: count() | translate;
    @if (sections().length) {
      <!-- The button stays the same element while an action is prepared, because the menu returns the focus to it. -->
      <button
        #trigger="matMenuTrigger"
        type="button"
        [matMenuTriggerFor]="preparing() ? null : menu"
        (click)="preparing() && cancelled.emit()"
      >
        @if (preparing()) {
          {{ 'global.state.preparing' | translate }} · {{ 'global.button.cancel' | translate }}
          <i class="fas fa-xmark" aria-hidden="true"></i>
        } @else {
          {{ texts.number(count()) }} {{ selected }} · {{ 'global.table.headers.actions' | translate }}
          <i class="fas fa-caret-down" aria-hidden="true"></i>
          <kbd aria-hidden="true">↵</kbd>
        }
      </button>
      <mat-menu #menu class="wide-menu">
        <ng-template matMenuContent>
          <div class="sections">
            @for (section of titled(); track $index) {
              <div [class.long]="section.actions.length > 8">
                @if (section.title) {
                  <h3>{{ 'global.table.multiple_action_titles.' + section.title | translate }}</h3>
                }
                @for (action of section.actions; track action.broadcastKey) {
                  @if (!action.condition || action.condition()) {
                    @let reason = reasonAgainst()(action.broadcastKey);
                    <!-- The reason why an entry is disabled can be reached with the keys, too. -->
                    <button
                      mat-menu-item
                      type="button"
                      matTooltipPosition="right"
                      disabledInteractive
                      [disabled]="!!reason"
                      [matTooltip]="action.tooltip ?? '' | translate"
                      (click)="trigger.menuOpen && !reason && chosen.emit(action.broadcastKey)"
                    >
                      @if (action.icon) {
                        <i [class]="action.icon" aria-hidden="true"></i>
                      }
                      {{ action.text ?? '' | translate }}
                      @if (reason) {
                        <small class="hint">{{ reason }}</small>
                      }
                    </button>
                  }
                }
              </div>
            }
          </div>
        </ng-template>
      </mat-menu>
    } @else {
      <span>{{ texts.number(count()) }} {{ selected }}</span>
    }
  `,
  styleUrl: './selection-menu.component.scss',
  host: { '[class.floating]': 'floating()' },
})
export class SelectionMenuComponent {
  protected readonly texts = inject(TableTexts);

  readonly count = input.required<number>();
  /**
   * With an empty list there is no button and no menu, so pressFrom returns false. An action whose
   * own condition fails is left out, while one with a reason against it stays listed but emits
   * nothing when clicked.
   */
  readonly sections = input.required<readonly MultipleSelectSection<never>[]>();
  /** Lies over the rows, at the bottom of the window, and not over the headings. */
  readonly floating = input(false);
  /** The chosen action waits for its rows. */
  readonly preparing = input(false);
  /** Returns why an action applies to none of the rows, or "". */
  readonly reasonAgainst = input.required<(action: string) => string>();
  /** Emits the key of an action. */
  readonly chosen = output<string>();
  /**
   * Emitted only while an action is prepared, by a click on the button or by pressFrom. The
   * preparing state is an input, so the button keeps its cancel text until the parent changes it.
   */
  readonly cancelled = output();

  /**
   * Only the first section gets a default title. Of three untitled sections, the first is headed
   * by quick_actions and the other two get an empty title, for which the template draws no
   * heading. The sections are copied, so the settings they come from stay as they are.
   */
  protected readonly titled = computed(() =>
    this.sections().map((section, i) => ({ ...section, title: section.title || (i ? '' : 'quick_actions') })),
  );
  /**
   * Undefined as long as the template shows the plain text instead of the button.
   */
  private readonly trigger = viewChild(MenuTriggerDirective);

  /** Does what the button does, for somebody at a row, who gets the focus back. Returns whether there is a button. */
  pressFrom(row: HTMLElement): boolean {
    const trigger = this.trigger();
    if (!trigger) return false;
    if (this.preparing()) {
      // The menu is detached from the button in this state, so there is nothing to open and no
      // focus to give back.
      this.cancelled.emit();
    } else {
      // Must be off before the menu closes, or the trigger would take the focus to its button
      // instead of leaving it for the row.
      trigger.restoreFocus = false;
      trigger.openMenu();
      // Taking one event ties this to the current opening. Without that, closing the menu after a
      // later click on the button would also move the focus to this row. The flag is set back to
      // true so that such a click returns the focus to the button as usual.
      trigger.menuClosed.pipe(take(1)).subscribe(() => {
        trigger.restoreFocus = true;
        row.focus({ preventScroll: true });
      });
    }
    return true;
  }
}
