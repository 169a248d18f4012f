import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import type { AbstractControl, FormGroup } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { MatSelectChange } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { MatSelectSearchClearDirective, MatSelectSearchComponent } from 'ngx-mat-select-search';
import type { Id } from '@core/records';
import { plainText } from '@shared/text/plain-text';
import { redrawWith } from '@shared/forms/redraw-with';
import { FormFields } from '@shared/forms/form-fields';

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
  imports: [FormFields, MatOption, MatSelect, MatSelectSearchClearDirective, MatSelectSearchComponent, TranslatePipe],
  templateUrl: './filtered-mat-select.component.html',
  styles: `
    :host {
      display: block;
    }

    mat-form-field {
      width: 100%;
    }
  `,
})
export class FilteredMatSelectComponent {
  private readonly translate = inject(TranslateService);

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
  private readonly searched = signal('');

  protected readonly shown = computed(() => {
    const text = this.searched();
    const options = this.optionsData() ?? [];
    if (!text) return options;
    const filter = this.filterFunction();
    return filter ? filter(text) : options.filter(({ name }) => plainText(this.label(name)).includes(plainText(text)));
  });

  protected readonly errors: ErrorStateMatcher = {
    isErrorState: (control: AbstractControl | null) =>
      !!control?.hasError('required') && (control.touched || this.isSubmitted()),
  };

  constructor() {
    this.search.valueChanges.pipe(takeUntilDestroyed()).subscribe((text) => this.searched.set(text ?? ''));
    effect(() => {
      this.optionsData();
      untracked(() => this.search.setValue(''));
    });
    effect(() => this.formGroup().setControl(`${this.formCName()}_ctrl`, this.search, { emitEvent: false }));
    redrawWith(() => this.formGroup().controls[this.formCName()] ?? this.formGroup());
  }

  private label(name: string): string {
    return name ? String(this.translate.instant(name)) : '';
  }
}
