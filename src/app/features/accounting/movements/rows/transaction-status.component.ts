import { Component, computed, inject, input } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { chargesBy, replacementOf } from '@core/movement-copies';
import type { TransactionRow, TransactionStatus } from '@core/records';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import type { Status, StatusTone } from '@shared/zaldek-table/cells/status-chip.component';

export const statusTones: Partial<Record<TransactionStatus, StatusTone>> = {
  PENDING: 'info',
  PAID: 'success',
  NOTPAID: 'danger',
  ERRORPAID: 'danger',
  VOIDED: 'warning',
};

/**
 * A returned movement that is charged again reads so, since nobody owes it twice. The amount tells the copy apart, which
 * mostly has the same date.
 */
export function statusOf(
  movement: Pick<TransactionRow, 'paymentStatus' | 'childrenTransactions'>,
  globalVars: GlobalVars,
): Status {
  const { paymentStatus } = movement;
  const copy = replacementOf(movement);
  if (!copy) return { text: `module.accounting.${paymentStatus}`, tone: statusTones[paymentStatus] ?? 'neutral' };
  const charges = chargesBy(movement);
  const amounts = charges.length > 1 ? charges : [copy];
  const values = { amount: amounts.map(({ value }) => globalVars.getFormattedStringMoney(value)).join(' + ') };
  if (charges.length > 1) return { text: 'module.accounting.charged_again', tone: 'warning', values };
  return copy.paymentStatus === 'PAID'
    ? { text: 'module.accounting.collected_with', tone: 'success', values }
    : { text: 'module.accounting.charged_again', tone: 'info', values };
}

/** The status of a movement as a chip. A click on it is not a click on its row. */
@Component({
  selector: 'app-custom-render-transaction-status',
  imports: [StatusChipComponent],
  template: `
    @if (status(); as status) {
      <app-status-chip [class.long]="status.values" [status]="status" />
    } @else {
      -
    }
  `,
  styles: `
    .long {
      max-width: 11rem;
      white-space: normal;
    }
  `,
  host: { '(click)': '$event.stopPropagation()' },
})
export class CustomRenderTransactionStatusComponent {
  private readonly globalVars = inject(GlobalVars);

  readonly value = input<unknown>();
  /** Without the row only the status itself is shown. */
  readonly rowData = input<TransactionRow>();

  protected readonly status = computed(() => {
    const code = this.value();
    if (typeof code !== 'string') return null;
    return statusOf({ ...this.rowData(), paymentStatus: code as TransactionStatus }, this.globalVars);
  });
}
