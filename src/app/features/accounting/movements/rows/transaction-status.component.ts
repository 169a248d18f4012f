import { Component, computed, input } from '@angular/core';
import type { TransactionStatus } from '@core/records';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import type { StatusTone } from '@shared/zaldek-table/cells/status-chip.component';

export const statusTones: Partial<Record<TransactionStatus, StatusTone>> = {
  PENDING: 'info',
  PAID: 'success',
  NOTPAID: 'danger',
  ERRORPAID: 'danger',
  VOIDED: 'warning',
};

/** The status of a movement as a chip. A click on it is not a click on its row. */
@Component({
  selector: 'app-custom-render-transaction-status',
  imports: [StatusChipComponent],
  template: `
    @if (status(); as status) {
      <app-status-chip [status]="status" />
    } @else {
      -
    }
  `,
  host: { '(click)': '$event.stopPropagation()' },
})
export class CustomRenderTransactionStatusComponent {
  readonly value = input<unknown>();

  protected readonly status = computed(() => {
    const code = this.value();
    if (typeof code !== 'string') return null;
    return { text: `module.accounting.${code}`, tone: statusTones[code as TransactionStatus] ?? 'neutral' };
  });
}
