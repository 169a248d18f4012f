/*
 * Shows one row for each informative price, with a description, an amount and a button that
 * removes it. The rows are the controls of an array that belongs to the registration's form, so
 * adding and removing lines changes that form directly. Rows are tracked by their control, and
 * removing one leaves the inputs of the others in place.
 */
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import { IconButtonComponent } from '@shared/icon-button.component';
import { priceLineForm } from '../registration-form';
import type { RegistrationForm } from '../registration-form';

/** The prices that applicants see as information. What is charged comes from the price configurator. */
@Component({
  selector: 'app-price-lines-block',
  imports: [AlertsComponent, FormFields, IconButtonComponent, MatButton, TypedAmountDirective],
  template: `
    <h2>{{ 'module.registrations.prices' | translate }}</h2>
    <app-alerts mensaje="module.registrations.prices-warning" />
    @for (line of lines().controls; track line) {
      <div class="fields">
        <app-text-field
          class="description"
          label="global.placeholder.description"
          [control]="line.controls.description"
        />
        <mat-form-field>
          <mat-label>{{ 'module.registrations.price' | translate }}</mat-label>
          <input matInput appTypedAmount [formControl]="line.controls.price" />
          <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
        </mat-form-field>
        <app-icon-button [subject]="line.controls.description.value" (click)="lines().removeAt($index)" />
      </div>
    }
    <button matButton="outlined" class="add" type="button" (click)="add()">
      {{ 'module.registrations.add_price' | translate }}
    </button>
  `,
  styleUrl: '../../widgets/card.scss',
  styles: '.fields .description { flex: 2; }',
})
export class PriceLinesBlockComponent {
  /**
   * This is the form's own array and not a copy: its values and its validity count in the whole
   * registration.
   */
  readonly lines = input.required<RegistrationForm['controls']['prices']>();

  constructor() {
    // Passes the input unread, since a required input has no value while the constructor runs.
    redrawWith(this.lines);
  }

  protected add(): void {
    // The null id marks a line that has not been stored yet. The price starts as null and not as
    // 0, so that the field is empty and no amount is suggested.
    this.lines().push(priceLineForm({ id: null, description: '', price: null }));
  }
}
