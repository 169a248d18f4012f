/*
 * Shows a text input for an amount, bound to a control that the parent owns and validates. The
 * sign in front is only a prefix drawn from `type`; the control's value does not include it. The
 * zero message appears only together with a pattern error, since any other error shows the
 * required message.
 */
import { Component, inject, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { ClubsService } from '@core/services/clubs.service';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import type { TransactionType } from './edit-rules';

/**
 * The ids are the values of `TransactionType`. Since 0 is falsy, code must compare with null to
 * find out whether a type is set, as the template does.
 */
export const transactionTypes = [
  { id: 0, name: 'module.accounting.expenses' },
  { id: 1, name: 'module.accounting.income' },
];

/** A field for an amount in whole currency units. Its control needs `amountValidator`. */
@Component({
  selector: 'app-amount-field',
  imports: [FormFields, TypedAmountDirective],
  template: `
    <mat-form-field floatLabel="always">
      <mat-label>{{ label() | translate: { coinSymbol } }}</mat-label>
      @if (type() !== null) {
        <span matTextPrefix>{{ type() ? '+' : '-' }}&nbsp;</span>
      }
      <input matInput appTypedAmount [formControl]="control()" />
      <mat-error>
        @if (!control().hasError('pattern')) {
          {{ 'global.validator.required' | translate }}
        } @else {
          {{ 'global.validator.invalid_digit' | translate }}.
          @if (control().hasError('zero')) {
            {{ 'global.validator.not_equal_zero' | translate }}.
          }
        }
      </mat-error>
    </mat-form-field>
  `,
  styles: `
    :host,
    mat-form-field {
      display: block;
    }
  `,
})
export class AmountFieldComponent {
  readonly control = input.required<FormControl<number | null>>();
  readonly label = input('module.accounting.value');
  /** Puts the sign of an income or an expense before the amount. */
  readonly type = input<TransactionType | null>(null);

  protected readonly coinSymbol = inject(ClubsService).getCoin().symbol;

  constructor() {
    // Passes the signal itself, because a required input cannot be read yet in the constructor.
    redrawWith(this.control);
  }
}
