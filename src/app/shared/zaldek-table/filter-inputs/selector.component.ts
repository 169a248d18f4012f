import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { MatSelectSearchClearDirective, MatSelectSearchComponent } from 'ngx-mat-select-search';
import { plain } from '../filters';
import type { FilterOption, FilterValue } from '../table-settings';
import { TableTexts } from '../table-texts.service';

/** Material takes seconds to create thousands of options. The search finds the others. */
const listedAtOnce = 200;

/** A filter for one or several of the given options, found by searching their labels. */
@Component({
  selector: 'selector',
  imports: [
    MatOption,
    MatSelect,
    MatSelectSearchClearDirective,
    MatSelectSearchComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <mat-select
      multiple
      panelWidth=""
      [formControl]="chosen"
      [placeholder]="placeholder() ?? ''"
      [aria-label]="placeholder() ?? ''"
      (focus)="wasReached.set(true)"
      (click)="wasReached.set(true)"
      (selectionChange)="onChange.emit($event.value)"
    >
      <mat-option>
        <ngx-mat-select-search
          [formControl]="search"
          [placeholderLabel]="placeholder() ?? ''"
          [noEntriesFoundLabel]="'global.state.no_match' | translate"
          [ariaLabel]="'global.button.search' | translate"
        >
          <i ngxMatSelectSearchClear class="fas fa-xmark" aria-hidden="true"></i>
        </ngx-mat-select-search>
      </mat-option>
      @for (option of shown(); track option) {
        <mat-option [value]="option">{{ texts.optionName(option) }}</mat-option>
      }
    </mat-select>
  `,
  styleUrl: './filter-input.scss',
})
export class InputSelectorComponent {
  protected readonly texts = inject(TableTexts);

  readonly placeholder = input<string | null>('');
  readonly data = input<FilterOption[] | null>();
  /** The selected options, or the label or value of a single one. */
  readonly value = input<FilterValue>();
  readonly onChange = output<FilterOption[]>();

  protected readonly chosen = new FormControl<FilterOption[]>([], { nonNullable: true });
  protected readonly search = new FormControl('', { nonNullable: true });
  private readonly searched = toSignal(this.search.valueChanges, { initialValue: '' });

  /** Until then only the chosen options exist, so that a table with many selectors opens quickly. */
  protected readonly wasReached = signal(false);

  protected readonly shown = computed(() => {
    const options = this.data() ?? [];
    const chosen = chosenOptions(this.value(), options);
    if (!this.wasReached()) return options.filter((option) => chosen.includes(option));
    const sought = plain(this.searched());
    const found = sought ? options.filter((option) => plain(this.texts.optionName(option)).includes(sought)) : options;
    return found.filter((option, index) => index < listedAtOnce || chosen.includes(option));
  });

  constructor() {
    effect(() => {
      const options = this.data() ?? [];
      this.chosen.setValue(chosenOptions(this.value(), options), { emitEvent: false });
      if (options.length) this.chosen.enable({ emitEvent: false });
      else this.chosen.disable({ emitEvent: false });
    });
  }
}

function chosenOptions(value: FilterValue | undefined, options: FilterOption[]): FilterOption[] {
  if (Array.isArray(value)) return value;
  const option =
    options.find(({ nameValue }) => nameValue === value) ?? options.find(({ searchValue }) => searchValue === value);
  return option ? [option] : [];
}
