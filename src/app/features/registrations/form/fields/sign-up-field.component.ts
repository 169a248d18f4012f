/*
 * Prepares what the template needs to draw one SignUpField: its control, choices, keyboard and
 * error texts. These derive from the `field` input through computed signals and follow when
 * another field is passed in. The control's own state is not a signal, so redrawWith takes care of
 * that.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { FormArray, FormControl, FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { FieldOption } from '../../schema/option-lists';
import { FormLists } from '../form-lists.service';
import { FileFieldComponent } from './file-field.component';
import { keyboardOf } from './keyboards';
import type { SignUpField } from './sign-up-field';

/**
 * A mark's id is the mark itself, from 1 to 5, unlike the ids of an entry's own options, which
 * start at 0.
 */
const marks: readonly FieldOption[] = [1, 2, 3, 4, 5].map((id) => ({ id, name: String(id) }));

/**
 * Pairs each validator's error key with its text, in the order in which the texts are listed. An
 * error that is missing here adds no text.
 */
const errorTexts = Object.entries({
  pattern: 'global.validator.invalid',
  email: 'global.validator.email',
  maxlength: 'global.validator.max_length',
  invalidIBAN: 'global.validator.iban',
  invalidLength: 'global.validator.identification_document',
});

/** Draws one field of the sign-up form with the widget of its kind. Object and list fields have inputs of their own. */
@Component({
  selector: 'app-sign-up-field',
  imports: [
    DayFieldComponent,
    FileFieldComponent,
    FilteredMatSelectComponent,
    FormFields,
    MatCheckbox,
    MatRadioButton,
    MatRadioGroup,
    SelectFieldComponent,
  ],
  templateUrl: './sign-up-field.component.html',
  styleUrls: ['./field.scss', './sign-up-field.component.scss'],
  host: { '[class.wide]': 'isWide()' },
})
export class SignUpFieldComponent {
  protected readonly lists = inject(FormLists);

  readonly field = input.required<SignUpField>();

  protected readonly control = computed(() => this.field().control as FormControl);
  /**
   * The parent is there only once groupOf has put the control into a group.
   */
  protected readonly group = computed(() => this.field().control.parent as FormGroup);
  /**
   * This holds only for a checkbox field, whose control ticksBody builds as a FormArray with one
   * tick for each option.
   */
  protected readonly ticks = computed(() => (this.field().control as FormArray<FormControl<boolean>>).controls);
  protected readonly keyboard = computed(() => keyboardOf(this.field()));
  protected readonly isWide = computed(() =>
    ['textarea', 'checkbox', 'radiobutton', 'mark', 'boolean'].includes(this.field().widget),
  );
  protected readonly options = computed((): readonly FieldOption[] => {
    const { widget, entry } = this.field();
    if (widget === 'mark') return marks;
    // An option's id is its index, the same number that ticksBody looks for in a stored answer:
    // `['x', 'y']` gets the ids 0 and 1. The shared lists are asked only when the entry has no
    // options of its own.
    return entry.options?.map((name, id) => ({ id, name })) ?? this.lists.listOf(entry.selectorData);
  });

  constructor() {
    redrawWith(this.control);
  }

  /** An empty field is only told that it is required. */
  protected errors(): string[] {
    const { errors } = this.control();
    if (errors?.['required']) return ['global.validator.required'];
    return errorTexts.filter(([error]) => errors?.[error]).map(([, text]) => text);
  }

  protected showsError(): boolean {
    // An untouched field shows no error, so a new form does not open full of them.
    return this.control().invalid && this.control().touched;
  }
}
