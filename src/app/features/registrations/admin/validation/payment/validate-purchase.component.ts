/*
 * Holds the state of the page on which movements are looked over and sent. The lines come from
 * `ValidationMoney`, and this class derives the formatted total from them and keeps the submission
 * with its error. `ValidationSender` and the last look are exposed for the template to use. A
 * change in the lines clears the error, so a message does not outlast the state it was about.
 */
import { Component, computed, effect, inject, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { sumOf } from '@core/money';
import { AccountingLabelCell } from '@features/accounting/shared/accounting-label-cell.component';
import { GlobalVars } from '@globals/globals.variable';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { ValidationSender } from '../end/validation-sender';
import { LastLookComponent } from '../summary/last-look.component';
import { PurchaseTableComponent } from './purchase-table.component';
import { ValidationMoney } from './validation-money';

/**
 * `timezone` is written after the spread so that it wins over whatever `dateColumn` sets.
 */
const errorsTable = (): TableConfigPrototype => ({
  title: 'transactions',
  paginator: { size: 20, paginatorType: 'vertical' },
  columns: {
    concept: { title: 'concept', type: 'text', filter: true },
    value: { title: 'value', type: 'money' },
    date: { ...dateColumn('date'), timezone: true },
    error: { title: 'errorUserAccounting', type: 'custom', role: 'line', renderComponent: AccountingLabelCell },
  },
});

/** The last step of a validation: the chosen prices become movements, which are reviewed and sent with it. */
@Component({
  selector: 'app-registration-id-validate-purchase',
  imports: [
    AlertsComponent,
    FormActionsComponent,
    LastLookComponent,
    LoadStateComponent,
    MatButton,
    MatSlideToggle,
    PurchaseTableComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './validate-purchase.component.html',
  styleUrl: '../../../requests/request-part.scss',
})
export class RegistrationIdValidatePurchaseComponent {
  private readonly globalVars = inject(GlobalVars);
  protected readonly money = inject(ValidationMoney);
  protected readonly sender = inject(ValidationSender);
  /**
   * Undefined as long as the template does not render the last look, so users of it have to allow
   * for that.
   */
  protected readonly lastLook = viewChild(LastLookComponent);

  /**
   * Adds up whole lines and not single dues: a monthly line of 120 with three dues counts as 360.
   */
  protected readonly total = computed(() =>
    this.globalVars.getFormattedStringMoney(sumOf(this.money.lines().map(({ total }) => total))),
  );
  protected readonly sending = submission();
  protected readonly errorsTable = errorsTable();

  constructor() {
    // What a changed line lacked may be there now.
    effect(() => {
      // The value is not used. Reading the signal is what makes the effect run again when the
      // lines change; without it the effect would run once.
      this.money.lines();
      this.sending.error.set('');
    });
  }
}
