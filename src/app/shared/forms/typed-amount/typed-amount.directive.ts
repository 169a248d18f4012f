import { computed, Directive, ElementRef, inject, signal } from '@angular/core';
import { NG_VALIDATORS, NG_VALUE_ACCESSOR } from '@angular/forms';
import type { ControlValueAccessor, ValidationErrors, Validator } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import { amountOf, amountText, injectDecimalMark, readingsOf } from './amount-text';

/**
 * Makes a text field hold an amount: a number in major units, or null. A number field is not safe for money, because
 * it reads "1.500" as 1.5 and, depending on the browser's language, "19,99" as 1999.
 *
 *     <input matInput appTypedAmount #amount="appTypedAmount" [formControl]="price" />
 *     <mat-error>{{ amount.problem() || ('global.validator.required' | translate) }}</mat-error>
 *
 * A phone's decimal keypad may have no minus key, so a field for signed amounts sets `inputmode="text"`.
 */
@Directive({
  selector: 'input[appTypedAmount]',
  exportAs: 'appTypedAmount',
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: TypedAmountDirective, multi: true },
    { provide: NG_VALIDATORS, useExisting: TypedAmountDirective, multi: true },
  ],
  host: { inputmode: 'decimal', autocomplete: 'off', '(input)': 'read()', '(blur)': 'onTouched?.()' },
})
export class TypedAmountDirective implements ControlValueAccessor, Validator {
  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly translateService = inject(TranslateService);
  private readonly mark = injectDecimalMark();
  private readonly typed = signal('');
  private onChange?: (value: number | null) => void;
  protected onTouched?: () => void;

  /** The message for a text that cannot be accepted, or "". For an ambiguous one it offers both readings. */
  readonly problem = computed(() => {
    const readings = readingsOf(this.typed(), this.mark);
    if (!this.typed() || readings.length === 1) return '';
    const message: string = this.translateService.instant('global.validator.invalid_digit');
    const choices = readings.map((value) => amountText(value, this.mark)).join(' / ');
    return choices ? `${message}: ${choices}` : `${message}.`;
  });

  writeValue(value: number | null): void {
    this.input.value = value === null ? '' : amountText(value, this.mark);
    this.typed.set('');
  }

  registerOnChange(onChange: (value: number | null) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(onTouched: () => void): void {
    this.onTouched = onTouched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.input.disabled = isDisabled;
  }

  validate(): ValidationErrors | null {
    return this.problem() ? { amount: true } : null;
  }

  protected read(): void {
    this.typed.set(this.input.value.trim());
    this.onChange?.(amountOf(this.typed(), this.mark));
  }
}
