import {
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import type { AbstractControl, FormGroupDirective, NgForm } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MatOptgroup, MatOption, MatSelect } from '@angular/material/select';
import type { MatSelectChange } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { MatSelectSearchClearDirective, MatSelectSearchComponent } from 'ngx-mat-select-search';
import type { Message } from '@core/requests/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FieldDefaultsDirective } from '@shared/forms/form-field';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { plainText, plainTexts } from '@shared/text/plain-text';
import { firstOptions } from './first-options';
import { CameBackDirective } from './read-again';
import { SelectSearchDirective } from './select-search.directive';

export interface SelectChoice {
  id: unknown;
  /** A catalogue key or a text. */
  name: string;
  disabled?: boolean;
  /** A catalogue key or a text. Choices under the same heading follow each other. */
  heading?: string;
  /** Lines below the name, for choices without a heading. */
  details?: readonly string[];
  /** Shown before the name, for choices without a heading. Screen readers leave it out. */
  mark?: string;
}

/** Some records have a title in place of a name. */
const named = (choices: readonly (SelectChoice | { id: unknown; title: string })[]): SelectChoice[] =>
  choices.map((choice) => ('name' in choice ? choice : { ...choice, name: choice.title }));

/** A longer list gets a search box. */
const shortList = 15;

/** A labelled choice out of a list of any length, with its message. */
@Component({
  selector: 'app-select-field',
  imports: [
    AlertsComponent,
    CameBackDirective,
    FormFields,
    MatOptgroup,
    MatOption,
    MatSelect,
    MatSelectSearchClearDirective,
    MatSelectSearchComponent,
    SelectSearchDirective,
  ],
  templateUrl: './select-field.component.html',
  styles: `
    :host,
    mat-form-field {
      display: block;
      min-width: 0;
    }

    /* In one of two columns the notice would be squeezed beside its link. */
    :host(:has(app-alerts)) {
      grid-column: 1 / -1;
    }

    mat-option:has(.detail) {
      padding-block: var(--space-2);
      border-bottom: 1px solid var(--line);
    }

    mat-option[data-mark]::before {
      white-space: pre;
      content: attr(data-mark) / '';
    }

    .detail {
      display: block;
      color: var(--ink-soft);
      font-size: var(--text-s);
      line-height: 1.35;
    }
  `,
})
export class SelectFieldComponent {
  private readonly translate = inject(TranslateService);

  readonly control = input.required<FormControl>();
  /** A catalogue key or a text. */
  readonly label = input.required<string>();
  readonly options = input.required({ transform: named });
  /** Adds a "none" option. */
  readonly nullable = input(false, { transform: booleanAttribute });
  readonly nullableText = input('global.common.none');
  readonly multiple = input(false, { transform: booleanAttribute });
  /** Marks the field as required. One whose control has the validator is marked by itself. */
  readonly required = input(false, { transform: booleanAttribute });
  /** What a required choice says if there is nothing to choose from, such as in a new club. */
  readonly whenNone = input<Message | null>(null);
  readonly requiredText = input('global.validator.required');
  /** Shows the message even if the field is untouched. */
  readonly isSubmitted = input(false);
  readonly htmlId = input('');
  /** Holds the text of the search box, which then is there for short lists too. */
  readonly searchControl = input<FormControl<string | null>>();
  /** Replaces the search in the names. */
  readonly filter = input<(text: string) => readonly SelectChoice[]>();
  /** Emits when the user comes back to a choice that had no options, which then reads them again (`readChoicesAgain`). */
  readonly lacking = output();
  /** Emits when the user changes the choice. */
  readonly chosen = output<MatSelectChange>();

  private readonly select = viewChild.required(MatSelect);
  private readonly field = viewChild.required(FieldDefaultsDirective);
  private readonly ownSearch = new FormControl('');
  protected readonly search = computed(() => this.searchControl() ?? this.ownSearch);
  protected readonly hasSearch = computed(() => !!this.searchControl() || this.options().length > shortList);
  protected readonly searched = signal('');
  private readonly value = signal<unknown>(null);
  /** Until then only the chosen options of a long list exist, so that a form with several of them opens quickly. */
  protected readonly wasReached = signal(false);

  /** Names with blanks are no catalogue keys, and a look-up for each of 5,000 people takes long. */
  private readonly textOf = (name = '') => (!name || name.includes(' ') ? name : this.translate.instant(name));
  private readonly nameOf = ({ name, details = [], heading }: SelectChoice) =>
    [this.textOf(name), ...details, this.textOf(heading)].join(' ');
  private readonly isChosen = computed(() => {
    const chosen = new Set([this.value()].flat());
    return ({ id }: SelectChoice) => chosen.has(id);
  });
  /** What the search compares, by the option's place. */
  private readonly names = computed(() => plainTexts(this.options().map(this.nameOf)));
  protected readonly listed = computed(() => {
    const [options, text, isChosen] = [this.options(), this.searched(), this.isChosen()];
    // Material opens no list without an option, and a long one always has that of the search.
    if (this.hasSearch() && !this.wasReached()) return { options: options.filter(isChosen), more: 0 };
    if (!text) return firstOptions(options, isChosen);
    const sought = plainText(text);
    const found = this.filter()?.(text) ?? options.filter((_, place) => this.names()[place].includes(sought));
    return firstOptions(found, isChosen);
  });
  protected readonly groups = computed(() => {
    const { options } = this.listed();
    const headings = new Set(options.map(({ heading }) => heading));
    return [...headings].map((heading) => ({
      heading,
      options: options.filter((option) => option.heading === heading),
    }));
  });

  protected readonly errors: ErrorStateMatcher = {
    isErrorState: (control: AbstractControl | null, form: FormGroupDirective | NgForm | null) =>
      !!control?.invalid && (control.touched || this.isSubmitted() || !!form?.submitted),
  };

  constructor() {
    redrawWith(this.control);
    // The list holds only some of the options.
    afterNextRender(() => (this.field().textOf = (value) => this.chosenNames(value)));
    // Material draws the chosen options' names once, but a visitor's page may get some texts only later.
    afterRenderEffect(() => {
      this.translate.instant(this.label());
      const select = this.select();
      untracked(() => select.setDisabledState(select.disabled));
    });
    effect((onCleanup) => {
      const control = this.control();
      this.value.set(control.value);
      const changes = control.valueChanges.subscribe((value) => this.value.set(value));
      onCleanup(() => changes.unsubscribe());
    });
    effect((onCleanup) => {
      const changes = this.search().valueChanges.subscribe((text) => this.searched.set(text ?? ''));
      onCleanup(() => changes.unsubscribe());
    });
    effect(() => {
      this.options();
      untracked(() => this.search().setValue(''));
    });
  }

  private chosenNames(value: unknown): string {
    const chosen = this.options().filter(({ id }) => [value].flat().includes(id));
    return chosen.map(({ name }) => (name ? this.translate.instant(name) : '')).join(', ');
  }

  protected isRequired(): boolean {
    return this.required() || this.control().hasValidator(Validators.required);
  }
}
