import { Directive } from '@angular/core';
import { NG_VALIDATORS } from '@angular/forms';
import { ReadableText } from './readable-text';

/**
 * Refuses a text that is no whole number, such as "182 cm". Firefox and Safari let people type it into a number field
 * and report it as empty, so that a save would delete the stored value. Fields for decimals use `appTypedAmount`.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'input[type=number][formControl], input[type=number][formControlName], input[type=number][ngModel]',
  providers: [{ provide: NG_VALIDATORS, useExisting: WholeNumberDirective, multi: true }],
})
export class WholeNumberDirective extends ReadableText {
  protected problem(): string {
    const { badInput, stepMismatch } = this.input.validity;
    return badInput || stepMismatch ? this.translateService.instant('global.validator.whole_number') : '';
  }
}
