/*
 * Offers the conditions of the shared table for one row, with an extra entry on top that creates a
 * new one. An ordinary choice goes straight to the table, while the extra entry opens a dialog
 * first. Opening or closing the list marks the table as complete again, which withdraws the result
 * of a failed check.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { MatOption, MatSelect, MatSelectTrigger } from '@angular/material/select';
import type { MatSelectChange } from '@angular/material/select';
import { FormFields } from '@shared/forms/form-fields';
import { openConditionDialog } from '../../dialogs/open-dialogs';
import type { ConditionRow, ConditionTable } from './condition-table';

/** Chooses the condition of a row, or creates one on the spot. */
@Component({
  selector: 'app-condition-selector-cell',
  imports: [FormFields, MatOption, MatSelect, MatSelectTrigger],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-select
        required
        [placeholder]="'module.registrations.condition' | translate"
        [aria-label]="'module.registrations.condition' | translate"
        [value]="row().conditionId"
        (openedChange)="table().isComplete.set(true)"
        (selectionChange)="choose($event)"
      >
        <mat-select-trigger>{{ table().descriptionOf(row()) }}</mat-select-trigger>
        <mat-option [value]="create">{{ 'module.registrations.create_new_condition' | translate }}...</mat-option>
        @for (option of table().options(); track option.id) {
          <mat-option [value]="option.id" [disabled]="option.disabled && option.id !== row().conditionId">
            {{ option.description }}
          </mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      padding-block: var(--space-2);
    }

    /* A condition is a whole sentence. */
    mat-select-trigger {
      white-space: normal;
    }
  `,
})
export class ConditionSelectorCellComponent {
  private readonly injector = inject(Injector);

  readonly table = input.required<ConditionTable>();
  /**
   * The condition of this row counts as taken in options(), so the template has to exempt it from
   * being disabled.
   */
  readonly row = input.required<ConditionRow>();

  /**
   * A symbol equals nothing but itself, so this entry can never be mistaken for the id of a
   * condition.
   */
  protected readonly create = Symbol();

  /**
   * The select has already switched to the extra entry when this runs. The bound value has not
   * changed, so Angular would not write it again, and it has to be put back by hand.
   */
  protected async choose({ source, value }: MatSelectChange): Promise<void> {
    if (value !== this.create) return this.table().change(this.row(), { conditionId: value });
    // The row keeps its condition unless a new one is really created.
    source.value = this.row().conditionId;
    const created = await openConditionDialog(this.injector);
    // Adds the condition to the options before the row takes it, so the row has a description to
    // show.
    if (created) this.table().addNewCheckForm(this.row(), created);
  }
}
