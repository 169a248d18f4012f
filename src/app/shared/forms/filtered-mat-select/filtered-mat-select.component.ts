import { Component, effect, input, output } from '@angular/core';
import { FormControl } from '@angular/forms';
import type { FormGroup } from '@angular/forms';
import type { MatSelectChange } from '@angular/material/select';
import type { Id } from '@core/records';
import { redrawWith } from '../redraw-with';
import { SelectFieldComponent } from '../select-field.component';

export interface SelectOption {
  id: Id | number | null;
  /** Plain text or a translation key. */
  name: string;
}

/**
 * A select with a search box, for long lists. It fills the control `formCName` of the host's form, and stores the
 * search text in `<formCName>_ctrl`, which hosts must not send.
 */
@Component({
  selector: 'app-filtered-mat-select',
  imports: [SelectFieldComponent],
  template: `
    @if (control(); as control) {
      <app-select-field
        [control]="control"
        [label]="placeholder() ?? ''"
        [options]="optionsData() ?? []"
        [nullable]="nullable()"
        [nullableText]="nullableString()"
        [multiple]="multiple()"
        [required]="required()"
        [isSubmitted]="isSubmitted()"
        [htmlId]="htmlId()"
        [searchControl]="search"
        [filter]="filterFunction()"
        (chosen)="onclick.emit($event)"
      />
    }
  `,
  styles: ':host { display: block; }',
})
export class FilteredMatSelectComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly formCName = input.required<string>();
  readonly optionsData = input<readonly SelectOption[] | null>([]);
  readonly placeholder = input<string | null>('');
  readonly required = input(false);
  /** Replaces the default filtering of options by the search text. */
  readonly filterFunction = input<(text: string) => readonly SelectOption[]>();
  readonly htmlId = input('');
  /** Shows validation errors even if the field is untouched. */
  readonly isSubmitted = input(false);
  /** Adds a "none" option. */
  readonly nullable = input(false);
  readonly nullableString = input('global.common.none');
  readonly multiple = input(false);
  /** Emits when the user changes the selection. */
  readonly onclick = output<MatSelectChange>();

  protected readonly search = new FormControl('');

  constructor() {
    effect(() => this.formGroup().setControl(`${this.formCName()}_ctrl`, this.search, { emitEvent: false }));
    redrawWith(() => this.formGroup().controls[this.formCName()] ?? this.formGroup());
  }

  protected control(): FormControl | undefined {
    return this.formGroup().controls[this.formCName()] as FormControl | undefined;
  }
}
