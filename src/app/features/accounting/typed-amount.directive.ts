import { Directive, ElementRef, inject } from '@angular/core';
import { NG_VALIDATORS } from '@angular/forms';
import type { ValidationErrors, Validator } from '@angular/forms';
import { injectCoin } from './club-currency';

/**
 * Checks an amount as it was typed. A number field hands its control 1.5 for "1.500", which a Spanish treasurer means as
 * fifteen hundred, and nothing for a text that it cannot read.
 */
@Directive({
  selector: 'input[appTypedAmount]',
  providers: [{ provide: NG_VALIDATORS, useExisting: TypedAmountDirective, multi: true }],
})
export class TypedAmountDirective implements Validator {
  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly coin = injectCoin();

  validate(): ValidationErrors | null {
    const fraction = this.input.value.split('.').at(1) ?? '';
    return this.input.validity.badInput || fraction.length > this.coin.decimals ? { pattern: true } : null;
  }
}
