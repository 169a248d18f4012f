/*
 * Offers the seasons in a select and hands the chosen id to the parent through a two-way model.
 * The model changes only after the unsaved changes may be lost.
 */
import { Component, inject, input, model } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { Id, SeasonRecord } from '@core/records';
import { FormFields } from '@shared/forms/form-fields';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';

@Component({
  selector: 'app-season-select',
  imports: [FormFields, MatOption, MatSelect],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'global.placeholder.season' | translate }}</mat-label>
      <mat-select #list required [value]="seasonId()" (selectionChange)="choose(list)">
        @for (season of seasons(); track season.id) {
          <mat-option [value]="season.id">{{ season.title }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
})
export class SeasonSelectComponent {
  private readonly unsavedChanges = inject(UnsavedChanges);

  readonly seasons = input.required<readonly SeasonRecord[]>();
  readonly seasonId = model<Id>();

  /** Another season takes away what was typed into the page for this one. */
  protected async choose(list: MatSelect): Promise<void> {
    // The select already shows the new season when this runs. On a refusal `seasonId` has not
    // changed, so its binding would not write the old value back, and the list must be reset by
    // hand.
    if (await this.unsavedChanges.mayLose()) this.seasonId.set(list.value);
    else list.value = this.seasonId();
  }
}
