/*
 * Draws a native select whose options may stand under headings. The parent owns the choice: the
 * option whose id equals the given value is marked as selected, and a pick by the user is only
 * reported through an output. The parent has to pass the new value back in to keep the two in
 * step.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import type { Id } from '@core/records';
import { EarlyChoiceDirective } from '@shared/forms/early-choice.directive';
import type { Option } from './option';

/** A labelled select for public pages. It is the browser's own, because Material's would exceed their weight limit. */
@Component({
  selector: 'app-choice',
  imports: [EarlyChoiceDirective, NgTemplateOutlet],
  template: `
    <label>
      <span class="visually-hidden">{{ label() }}</span>
      <select #select appEarlyChoice [disabled]="disabled()" (change)="chosen.emit(select.value)">
        @for (group of groups(); track group.heading) {
          @if (group.heading) {
            <optgroup [label]="group.heading">
              <ng-container [ngTemplateOutlet]="entries" [ngTemplateOutletContext]="group" />
            </optgroup>
          } @else {
            <ng-container [ngTemplateOutlet]="entries" [ngTemplateOutletContext]="group" />
          }
        }
      </select>
    </label>
    <!-- A legend is the one thing that interrupts a border. -->
    <fieldset aria-hidden="true">
      <legend>{{ label() }}</legend>
    </fieldset>
    <ng-template #entries let-options="options">
      @for (option of options; track option.id) {
        @let isSelected = option.id === value();
        <!-- The attribute serves the rendered page, the property every later change. -->
        <option [value]="option.id" [attr.selected]="isSelected ? '' : null" [selected]="isSelected">
          {{ option.name }}
        </option>
      }
    </ng-template>
  `,
  styles: `
    @use '../../shared/forms/plain-select' as *;

    :host {
      position: relative;
      display: block;
      min-width: 0;
    }

    select {
      @include plain-select;

      width: 100%;
      border-color: transparent;
    }

    fieldset {
      /* At least as high as the letters, which a person may have enlarged. */
      --line: max(var(--space-4), 1.25em);

      position: absolute;
      inset: calc(var(--line) / -2) 0 0;
      padding: 0 var(--space-3);
      border: 1px solid var(--mat-sys-outline);
      border-radius: 4px;
      color: var(--ink-soft);
      font-size: 0.75rem;
      line-height: var(--line);
      pointer-events: none;
    }

    legend {
      max-width: 100%;
      padding: 0 var(--space-1);
      overflow: hidden;
      font-weight: inherit;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class ChoiceComponent {
  readonly label = input.required<string>();
  readonly options = input.required<readonly Option[]>();
  /**
   * Without a value, or with one that matches no option, nothing is marked, and the browser falls
   * back to showing the first option that is not disabled.
   */
  readonly value = input<Id>();
  readonly disabled = input(false);
  /**
   * Carries the id of the picked option. A new value from the parent does not come back through
   * here, because browsers fire no change event for a selection made by code.
   */
  readonly chosen = output<Id>();

  /**
   * A Set keeps the order in which headings first appear and makes each one unique, which the
   * template needs to track the groups.
   */
  protected readonly groups = computed(() => {
    const headings = new Set(this.options().map(({ heading }) => heading));
    // Options with the same heading are gathered even if they are apart in the list: the headings
    // A, B, A give a group A with two options and then B with one. Options without a heading share
    // one group, which is drawn without an optgroup.
    return [...headings].map((heading) => ({
      heading,
      options: this.options().filter((option) => option.heading === heading),
    }));
  });
}
