import { Component, input, model } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { Id, SeasonRecord } from '@core/records';
import { FormFields } from '@shared/forms/form-fields';

@Component({
  selector: 'app-season-select',
  imports: [FormFields, MatOption, MatSelect],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'global.placeholder.season' | translate }}</mat-label>
      <mat-select required [(value)]="seasonId">
        @for (season of seasons(); track season.id) {
          <mat-option [value]="season.id">{{ season.title }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
})
export class SeasonSelectComponent {
  readonly seasons = input.required<readonly SeasonRecord[]>();
  readonly seasonId = model<Id>();
}
