import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import type { AfterViewChecked, AfterViewInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatError, MatFormField, MatHint, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { CharacterCountComponent } from './character-count.component';
import { FieldDefaultsDirective, FieldErrorComponent } from './form-field';
import { SwitchWordsDirective } from './field-words';
import { WholeNumberDirective } from './whole-number.directive';

// The compiler looks for the parts of `FieldParts` in the file that exports it.
export {
  CharacterCountComponent,
  FieldDefaultsDirective,
  FieldErrorComponent,
  SwitchWordsDirective,
  WholeNumberDirective,
};

/**
 * Firefox calls an empty field with the attribute `required` invalid before anything is typed, so this leaves only
 * `aria-required`. The field counts as invalid as soon as it shows an error, which Material denies for an empty one.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'input[matInput], textarea[matInput]',
})
export class FieldValidityDirective implements AfterViewChecked {
  private readonly field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly input = inject(MatInput);

  ngAfterViewChecked(): void {
    this.field.removeAttribute('required');
    if (this.input.empty && this.input.required) this.field.setAttribute('aria-invalid', `${this.input.errorState}`);
  }
}

/**
 * Keeps what visitors have typed, or had filled in by the browser, before the scripts have loaded. Angular writes its
 * empty control into the field that the server has drawn.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'input[matInput], textarea[matInput]',
})
export class EarlyTextDirective {
  constructor() {
    const field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const text = field.value;
    if (!text) return;
    afterNextRender(() => {
      if (field.value) return;
      field.value = text;
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });
  }
}

/**
 * Lets the chosen text be the select's own. Firefox otherwise shows screen readers boxes inside the select, and some
 * read nothing of them.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'mat-select',
})
export class SelectTextDirective implements AfterViewInit {
  private readonly select = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterViewInit(): void {
    for (const box of Array.from(this.select.querySelectorAll('div'))) box.setAttribute('role', 'none');
  }
}

/** What a `<mat-form-field>` consists of. */
export const FieldParts = [
  CharacterCountComponent,
  EarlyTextDirective,
  FieldDefaultsDirective,
  FieldErrorComponent,
  FieldValidityDirective,
  MatError,
  MatFormField,
  MatHint,
  MatInput,
  MatLabel,
  MatPrefix,
  MatSuffix,
  ReactiveFormsModule,
  SelectTextDirective,
  SwitchWordsDirective,
  WholeNumberDirective,
] as const;
