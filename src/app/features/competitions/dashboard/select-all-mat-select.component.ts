/*
 * Wraps a multiple select whose selection is a two-way model, so parent, options and box work on
 * one array. Ticking the box replaces that array with all elements or with none, and the state of
 * the box is derived back from the array.
 */
import { Component, computed, input, model } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatOption, MatSelect } from '@angular/material/select';
import { FormFields } from '@shared/forms/form-fields';

/** Chooses several sections, with a box that chooses all or none. */
@Component({
  selector: 'app-select-all-mat-select',
  imports: [FormFields, MatCheckbox, MatOption, MatSelect],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'global.common.sections' | translate }}</mat-label>
      <mat-select multiple [value]="selected()" [compareWith]="isSame" (selectionChange)="selected.set($event.value)">
        <!-- The box is no option, because one inside a disabled option gets no clicks. Ctrl+A does the same by key. -->
        <mat-checkbox
          [checked]="allSelected()"
          [indeterminate]="indeterminateSelected()"
          (change)="selected.set($event.checked ? elements() : [])"
        >
          {{ 'global.common.select_all' | translate }}
        </mat-checkbox>
        @for (element of elements(); track element.id) {
          <mat-option [value]="element">{{ element.name }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      width: 100%;
    }

    mat-checkbox {
      display: block;
      padding: var(--space-1) 5px;
      border-bottom: 1px solid var(--line);
    }
  `,
})
export class SelectAllMatSelectComponent<T extends { id: string; name: string }> {
  readonly elements = input.required<readonly T[]>();
  readonly selected = model.required<readonly T[]>();

  /**
   * Only the counts are compared, so `selected` must be a subset of `elements` without duplicates.
   * With 3 of 5 chosen the box is indeterminate, with 5 of 5 it is ticked.
   */
  protected readonly allSelected = computed(() => this.selected().length === this.elements().length);
  protected readonly indeterminateSelected = computed(() => this.selected().length > 0 && !this.allSelected());
  /**
   * Compares ids because a selected record may be another object than the listed one, for example
   * after the list was loaded again.
   */
  protected readonly isSame = (one: T, other: T) => one.id === other.id;
}
