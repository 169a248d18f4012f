import { DestroyRef, ElementRef, inject } from '@angular/core';
import type { AbstractControl, ValidationErrors, Validator } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import { FieldDefaultsDirective } from './form-field';

/** Refuses a typed text that means no value, and gives the reason to its form field. */
export abstract class ReadableText implements Validator {
  protected readonly translateService = inject(TranslateService);
  protected readonly field = inject(FieldDefaultsDirective, { optional: true });
  protected readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private control?: AbstractControl;
  private isGone = false;

  constructor() {
    // Angular does not check a control again when its input leaves the page, so the form could never be sent.
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      if (this.control?.hasError('unreadable')) this.control.updateValueAndValidity();
    });
  }

  /** Returns the reason why the text cannot be read, or "". */
  protected abstract problem(): string;

  validate(control: AbstractControl): ValidationErrors | null {
    this.control = control;
    const problem = this.isGone ? '' : this.problem();
    this.field?.problem.set(problem);
    return problem ? { unreadable: true } : null;
  }
}

/** A text field whose control holds another value than the typed text. */
export abstract class TypedValue<Value> extends ReadableText {
  /** What the user has typed since the control last set the field. */
  protected typed = '';
  protected onChange?: (value: Value) => void;
  protected onTouched?: () => void;

  registerOnChange(onChange: (value: Value) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(onTouched: () => void): void {
    this.onTouched = onTouched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.input.disabled = isDisabled;
  }
}
