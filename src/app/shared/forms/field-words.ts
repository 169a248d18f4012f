import { DestroyRef, Directive, ElementRef, inject, Injectable } from '@angular/core';
import { NgControl } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';

/** How a field on the screen names itself and its values. */
export interface WordedField {
  readonly control: AbstractControl | null | undefined;
  readonly label: string;
  /** Undefined for a value that reads as it is stored. */
  textOf(value: unknown): string | undefined;
}

/** The fields on the screen. A question about a field and its values uses their words. */
@Injectable({ providedIn: 'root' })
export class FieldWords {
  private readonly fields = new Set<WordedField>();

  /** Call it while the field's component or directive is created. The field is forgotten when that is destroyed. */
  add(field: WordedField): void {
    this.fields.add(field);
    inject(DestroyRef).onDestroy(() => this.fields.delete(field));
  }

  /** Finds the field of a control, or one that bears the label. */
  of(control: AbstractControl | null | undefined, label?: string): WordedField | undefined {
    const fields = [...this.fields];
    return (
      fields.find((field) => control && field.control === control) ?? fields.find((field) => field.label === label)
    );
  }
}

/** Names a box to tick or a switch. Material's fields have `FieldDefaultsDirective` for this. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'mat-checkbox, mat-slide-toggle',
})
export class SwitchWordsDirective implements WordedField {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly model = inject(NgControl, { self: true, optional: true });

  constructor() {
    inject(FieldWords).add(this);
  }

  get control() {
    return this.model?.control;
  }

  get label() {
    return this.element.textContent.trim() || (this.element.querySelector('[aria-label]')?.ariaLabel ?? '');
  }

  textOf = () => undefined;
}
