import { Directive, inject, input } from '@angular/core';
import { NG_VALIDATORS, NG_VALUE_ACCESSOR } from '@angular/forms';
import type { ControlValueAccessor } from '@angular/forms';
import { ClubsService } from '@core/services/clubs.service';
import { TypedValue } from '../readable-text';
import { amountText, injectDecimalMark, problemOf, readingsIn, readingsOf, withoutSign } from './amount-text';

/**
 * Makes a text field hold a number with decimals, such as an amount in major units, or null. A number field is not safe
 * for these, because it reads "1.500" as 1.5 and, depending on the browser's language, "19,99" as 1999. Other quantities
 * than money name their own message for a text that is no number.
 *
 *     <input matInput appTypedAmount [formControl]="price" />
 *     <input matInput appTypedAmount="global.validator.decimal" [formControl]="weight" />
 *
 * A phone's decimal keypad may have no minus key, so a field for signed amounts sets `inputmode="text"`.
 */
@Directive({
  selector: 'input[appTypedAmount]',
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: TypedAmountDirective, multi: true },
    { provide: NG_VALIDATORS, useExisting: TypedAmountDirective, multi: true },
  ],
  host: {
    inputmode: 'decimal',
    autocomplete: 'off',
    '(focus)': 'selectZero()',
    '(click)': 'selectZero()',
    '(input)': 'read()',
    '(blur)': 'onTouched?.()',
  },
})
export class TypedAmountDirective extends TypedValue<number | null> implements ControlValueAccessor {
  private readonly coin = inject(ClubsService).getCoin();
  private readonly mark = injectDecimalMark();

  readonly message = input('', { alias: 'appTypedAmount' });

  constructor() {
    super();
    if (this.field)
      this.field.textOf = (value) => (typeof value === 'number' ? amountText(value, this.mark) : undefined);
  }

  writeValue(value: number | null): void {
    this.input.value = value === null ? '' : amountText(value, this.mark);
    this.typed = '';
  }

  /** Lets the first digit replace the 0 of an untouched field. Typed before it, "12" would become 120. */
  protected selectZero(): void {
    const select = () => {
      if (this.input.value === '0' && this.input.matches(':focus')) this.input.select();
    };
    // A busy device may be late with the timer, and Safari moves the caret once more after a click.
    select();
    setTimeout(select);
  }

  protected read(): void {
    this.typed = this.message() ? this.input.value.trim() : withoutSign(this.input.value, this.coin);
    const readings = this.readings();
    this.onChange?.(readings.length === 1 ? readings[0] : null);
  }

  protected problem(): string {
    const message: string = this.translateService.instant(this.message() || 'global.validator.invalid_digit');
    const language = this.translateService.getCurrentLang();
    return problemOf(this.typed, this.readings(), this.mark, message, language);
  }

  private readings(): number[] {
    return this.message() ? readingsOf(this.typed, this.mark) : readingsIn(this.coin, this.typed, this.mark);
  }
}
