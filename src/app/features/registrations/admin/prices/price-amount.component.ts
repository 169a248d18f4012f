/*
 * Edits one amount with its tax and its payment methods, on the set of controls that the parent
 * passes in. The template binds the price and the tax to their controls directly. The methods
 * share one control that holds a list of codes, so each checkbox reads its tick from that list and
 * writes a new list through mark(). The model supplies the coin, the taxes and the methods to
 * offer.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatTooltip } from '@angular/material/tooltip';
import { percentText } from '@core/money';
import type { PaymentMethodCode } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import type { AmountControls } from './price-controls';
import type { PriceForm } from './price-form';

/** The amount, the tax and the payment methods of a simple price or a payment. Its content goes before the methods. */
@Component({
  selector: 'app-price-amount',
  imports: [FormFields, MatCheckbox, MatTooltip, SelectFieldComponent, TypedAmountDirective],
  template: `
    @let coinSymbol = model().context.coin.symbol;
    @let marks = controls().paymentMethodForm;
    <mat-form-field>
      <mat-label>{{ 'module.store.price_without_taxes' | translate: { coinSymbol } }}</mat-label>
      <input matInput appTypedAmount [formControl]="controls().value" />
      <span matSuffix class="symbol">{{ coinSymbol }}</span>
      <mat-error>
        {{
          (controls().value.hasError('min') ? 'global.validator.not_negative' : 'global.validator.required') | translate
        }}
      </mat-error>
    </mat-form-field>
    <app-select-field label="module.store.tax" [control]="controls().tax" [options]="taxes()" />
    <ng-content />
    <fieldset [class.ng-invalid]="marks.invalid">
      <legend>{{ 'module.store.payment_methods' | translate }}</legend>
      @for (method of methods(); track method.code) {
        <mat-checkbox
          matTooltipTouchGestures="off"
          [matTooltip]="method.description"
          [checked]="marks.value.includes(method.code)"
          (change)="mark(method.code, $event.checked)"
        >
          {{ method.name || ('module.accounting.' + method.code | translate) }}
        </mat-checkbox>
      }
      @if (marks.invalid) {
        <p [class.missing]="marks.touched">{{ 'module.store.must_select_method' | translate }}</p>
      }
    </fieldset>
  `,
  styles: `
    .symbol {
      padding-right: var(--space-4);
    }

    fieldset {
      grid-column: 1 / -1;
    }

    mat-checkbox {
      margin-right: var(--space-3);
    }

    p {
      color: var(--ink-soft);
      font-size: var(--text-s);
    }

    .missing {
      color: var(--bad);
    }
  `,
  host: { class: 'form-grid' },
})
export class PriceAmountComponent {
  private readonly locale = inject(ClubsService).getLocale();

  readonly model = input.required<PriceForm>();
  readonly controls = input.required<AmountControls>();

  protected readonly taxes = computed(() =>
    this.model().context.taxes.map(({ id, title, percent }) => ({
      id,
      name: `${title} (${percentText(percent, this.locale)})`,
    })),
  );

  /** An unticked method stays in the list, so that it can be ticked again. */
  protected readonly methods = computed(() => this.model().methodsWith(this.controls().paymentMethodForm.value));

  constructor() {
    // Passed as a function because a required input has no value yet while the constructor runs,
    // and reading it here directly would throw.
    redrawWith(() => this.controls().paymentMethodForm);
  }

  /** The marks stay in the order of the club's configuration. */
  protected mark(changed: PaymentMethodCode, isMarked: boolean): void {
    const marks = this.controls().paymentMethodForm;
    // The computed list does not follow the control's value, which is no signal, so it still holds
    // methods that were unticked since it was last computed.
    const codes = this.methods().map(({ code }) => code);
    // With STR, TRA and CAS listed and CAS marked, ticking STR gives STR, CAS and not CAS, STR.
    // Unticking CAS after that leaves STR.
    marks.setValue(codes.filter((code) => (code === changed ? isMarked : marks.value.includes(code))));
    // Setting a value from code does not touch a control, and the hint about a missing method gets
    // its stronger style only once the control is touched.
    marks.markAsTouched();
  }
}
