/*
 * Offers options in a multiple select with a search box, taking them from data or, once the list
 * is opened, from load. The value input is the source of truth: an effect copies it into the form
 * control, and a choice by the user leaves through onChange, to come back as a new value. The
 * offered list is derived from the options, the value and the search text. Focus or a click makes
 * it more than the chosen options, and opening starts the loading.
 */
import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { MatSelectSearchClearDirective, MatSelectSearchComponent } from 'ngx-mat-select-search';
import type { Observable } from 'rxjs';
import { firstOptions } from '@shared/forms/first-options';
import { SelectTextDirective } from '@shared/forms/form-fields';
import { SelectSearchDirective } from '@shared/forms/select-search.directive';
import { plainTexts } from '@shared/text/plain-text';
import { plain } from '../filters';
import type { FilterOption, FilterValue } from '../table-settings';
import { TableTexts } from '../table-texts.service';

/** A filter for one or several of the given options, found by searching their labels. */
@Component({
  selector: 'selector',
  imports: [
    MatOption,
    MatSelect,
    MatSelectSearchClearDirective,
    MatSelectSearchComponent,
    ReactiveFormsModule,
    SelectSearchDirective,
    SelectTextDirective,
    TranslatePipe,
  ],
  template: `
    <mat-select
      multiple
      panelWidth=""
      [formControl]="chosen"
      [compareWith]="isSame"
      [placeholder]="placeholder() ?? ''"
      [aria-label]="name()"
      (focus)="wasReached.set(true)"
      (click)="wasReached.set(true)"
      (openedChange)="$event && requestOptions()"
      (selectionChange)="onChange.emit($event.value)"
    >
      <mat-option>
        <ngx-mat-select-search
          appSelectSearch
          [formControl]="search"
          [placeholderLabel]="placeholder() ?? ''"
          [noEntriesFoundLabel]="'global.state.no_match' | translate"
          [ariaLabel]="'global.button.search' | translate"
          [searching]="loaded.isLoading()"
        >
          <i ngxMatSelectSearchClear class="fas fa-xmark" aria-hidden="true"></i>
        </ngx-mat-select-search>
      </mat-option>
      @for (option of shown().options; track option) {
        <mat-option [value]="option">{{ texts.optionName(option) }}</mat-option>
      }
      @if (loaded.error()) {
        <mat-option disabled>{{ 'global.state.load_failed' | translate }}</mat-option>
      }
      @if (shown().more; as count) {
        <mat-option disabled>{{ 'global.state.more_options' | translate: { count } }}</mat-option>
      }
    </mat-select>
  `,
  styleUrl: './filter-input.scss',
})
export class InputSelectorComponent {
  protected readonly texts = inject(TableTexts);

  readonly placeholder = input<string | null>('');
  readonly data = input<FilterOption[] | null>();
  /** Loads the options when the list is first opened, and again after a failure. */
  readonly load = input<() => Observable<FilterOption[]>>();
  /** The selected options, or the label or value of a single one. */
  readonly value = input<FilterValue>();
  /**
   * Emits the whole selection after a choice by the user, not when the effect writes the control.
   */
  readonly onChange = output<FilterOption[]>();

  protected readonly chosen = new FormControl<FilterOption[]>([], { nonNullable: true });
  protected readonly search = new FormControl('', { nonNullable: true });
  /**
   * The search text as a signal, so that the offered list follows each change.
   */
  private readonly searched = toSignal(this.search.valueChanges, { initialValue: '' });

  /** Until then only the chosen options exist, so that a table with many selectors opens quickly. */
  protected readonly wasReached = signal(false);

  protected readonly isSame = isSameOption;

  private readonly wasOpened = signal(false);
  protected readonly loaded = rxResource({
    // Undefined parameters keep the resource idle, so nothing is loaded before the first opening.
    // Afterwards another load function starts a new request.
    params: () => (this.wasOpened() ? this.load() : undefined),
    stream: ({ params: load }) => load(),
  });
  /**
   * Given data wins over loaded options. The check comes first because reading the value of a
   * failed resource throws.
   */
  private readonly options = computed(() => this.data() ?? (this.loaded.hasValue() ? this.loaded.value() : []));

  /** What the search compares, by the option's place. */
  private readonly names = computed(() =>
    plainTexts(
      this.options().map((option) => this.texts.optionName(option)),
      plain,
    ),
  );
  /** A label hides the chosen options from screen readers unless it names them. */
  protected readonly name = computed(() => {
    const chosen = chosenOptions(this.value(), this.options()).map((option) => this.texts.optionName(option));
    // With the placeholder "Team" and two chosen options this reads "Team, Ana, Eva".
    return [this.placeholder() ?? '', ...chosen].join(', ');
  });
  /**
   * Puts the offered list together: chosen options that the source does not contain come first,
   * then the options that match the search.
   */
  protected readonly shown = computed(() => {
    const options = this.options();
    const chosen = chosenOptions(this.value(), options);
    if (!this.wasReached()) return { options: chosen, more: 0 };
    const isChosen = (option: FilterOption) => chosen.some((one) => isSameOption(one, option));
    // A value can hold options that are not loaded yet or no longer offered. They stay in the list
    // so that they can still be seen and deselected.
    const unlisted = chosen.filter((one) => !options.some((option) => isSameOption(one, option)));
    const sought = plain(this.searched());
    // Names and options share their order, so the place of an option finds its normalised label.
    // "José P" is sought as "josep"; an empty search skips the comparison and keeps all options.
    const found = sought ? options.filter((_, place) => this.names()[place].includes(sought)) : options;
    const others = unlisted.filter((option) => plain(this.texts.optionName(option)).includes(sought));
    return firstOptions([...others, ...found], isChosen);
  });

  constructor() {
    // Runs again when the value, the options or the state of loading changes, and brings the
    // control in line with them.
    effect(() => {
      const options = this.options();
      // An unloaded list must stay enabled, or nobody could open it to start the request; the same
      // holds after a failure, so that opening can try again. A source that turned out to be empty
      // disables the field.
      const mayHaveOptions = options.length > 0 || (!!this.load() && !this.loaded.hasValue());
      // The search box learns the chosen options from this event, and adds those that it hides to the next choice.
      this.chosen.setValue(chosenOptions(this.value(), options));
      // The value was announced just before, so switching the state must not send it a second
      // time.
      if (mayHaveOptions) this.chosen.enable({ emitEvent: false });
      else this.chosen.disable({ emitEvent: false });
    });
  }

  protected requestOptions(): void {
    // The first opening starts the request through the resource's parameters. Later openings
    // change nothing here, and only a failed request is repeated.
    this.wasOpened.set(true);
    if (this.loaded.error()) this.loaded.reload();
  }
}

/** Options that were loaded again are other records with the same content. */
export const isSameOption = (a: FilterOption | null, b: FilterOption | null): boolean =>
  a?.nameValue === b?.nameValue && a?.searchValue === b?.searchValue;

/**
 * Brings the forms of a filter value down to a list. An array is returned as it is, even if its
 * options are not offered; a single value that matches no option gives an empty list.
 */
function chosenOptions(value: FilterValue | undefined, options: FilterOption[]): FilterOption[] {
  if (Array.isArray(value)) return value;
  // Labels are tried on all options before values, so "1" picks an option labelled "1" even if an
  // earlier one has it as its value. The comparison is strict: "1" does not find the value 1.
  const option =
    options.find(({ nameValue }) => nameValue === value) ?? options.find(({ searchValue }) => searchValue === value);
  return option ? [option] : [];
}
