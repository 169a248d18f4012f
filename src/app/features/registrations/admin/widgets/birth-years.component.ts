import { Component, computed, input } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';

/** Catches a year written with two digits or one digit too many. */
const possible = { min: 1900, max: 2100 };

export const birthYearControl = (year: number | null, ...validators: ValidatorFn[]) =>
  new FormControl(year, {
    nonNullable: true,
    validators: [
      Validators.min(possible.min),
      Validators.max(possible.max),
      Validators.pattern(/^\d+$/),
      ...validators,
    ],
  });

/** Refuses a range that ends before it begins. The names are those of its two controls. */
export const yearsInOrder =
  (first: string, last: string): ValidatorFn =>
  ({ parent }) => {
    const [min, max] = [first, last].map((name) => parent?.get(name)?.value ?? null);
    return min !== null && max !== null && max < min ? { yearsInOrder: true } : null;
  };

/** The first and the last year of birth that a registration or a price is for. Either may stay empty. */
@Component({
  selector: 'app-birth-years',
  imports: [FormFields],
  template: `
    @for (field of fields(); track field.name) {
      <mat-form-field>
        <mat-label>{{ 'module.store.' + field.name | translate }}</mat-label>
        <input matInput type="number" [formControl]="field.year" (input)="check()" />
        <mat-error>
          {{
            (isPossible(field.year) ? 'global.validator.store_' + field.name : 'global.validator.range')
              | translate: possible
          }}
        </mat-error>
      </mat-form-field>
    }
  `,
  host: { class: 'form-grid' },
})
export class BirthYearsComponent {
  readonly min = input.required<FormControl<number | null>>();
  readonly max = input.required<FormControl<number | null>>();

  protected readonly possible = possible;
  protected readonly fields = computed(() => [
    { name: 'min_birthdate', year: this.min() },
    { name: 'max_birthdate', year: this.max() },
  ]);

  constructor() {
    redrawWith(this.min);
    redrawWith(this.max);
  }

  /** Each year is checked against the other. */
  protected check(): void {
    for (const { year } of this.fields()) year.updateValueAndValidity();
  }

  protected isPossible(year: AbstractControl): boolean {
    return !['min', 'max', 'pattern'].some((code) => year.hasError(code));
  }
}
