import { Component, input, output } from '@angular/core';
import type { Id } from '@core/records';
import type { Option } from './option';

/** A labelled select for public pages. It is the browser's own, because Material's would exceed their weight limit. */
@Component({
  selector: 'app-choice',
  template: `
    <label>
      <span>{{ label() }}</span>
      <select #select [disabled]="disabled()" (change)="chosen.emit(select.value)">
        @for (option of options(); track option.id) {
          @let isSelected = option.id === value();
          <!-- The attribute serves the rendered page, the property every later change. -->
          <option [value]="option.id" [attr.selected]="isSelected ? '' : null" [selected]="isSelected">
            {{ option.name }}
          </option>
        }
      </select>
    </label>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }

    label {
      display: grid;
      gap: var(--space-1);
    }

    span {
      color: var(--ink-soft);
      font-size: var(--text-s);
    }

    select {
      width: 100%;
      min-width: 0;
      height: 44px;
      padding-inline: var(--space-3);
      border: 1px solid var(--mat-sys-outline);
      border-radius: var(--radius-s);
      background: var(--surface);
      color: var(--ink);
      font-size: 1rem;
      text-overflow: ellipsis;
    }
  `,
})
export class ChoiceComponent {
  readonly label = input.required<string>();
  readonly options = input.required<readonly Option[]>();
  readonly value = input<Id>();
  readonly disabled = input(false);
  readonly chosen = output<Id>();
}
