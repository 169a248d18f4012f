import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { isChargedAgain, isChargedTwice, settlementOf } from '@features/accounting/shared/movement-copies';
import type { Counted } from '@features/accounting/shared/movement-copies';
import type { Money, TransactionStatus } from '@core/records';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import type { Status, StatusTone } from '@shared/zaldek-table/cells/status-chip.component';

export const statusTones: Partial<Record<TransactionStatus, StatusTone>> = {
  PENDING: 'info',
  PAID: 'success',
  NOTPAID: 'danger',
  ERRORPAID: 'danger',
  VOIDED: 'warning',
};

/** A state whose text names amounts. A narrow column shows it in brief. */
interface MovementStatus extends Status {
  brief?: string;
}

/**
 * A returned movement that is charged again reads so, since nobody owes it twice. The amount tells the copy apart, which
 * mostly has the same date. If the copies ask for less, what is missing counts more than they do.
 */
export function statusOf(movement: Counted, globalVars: GlobalVars): MovementStatus {
  const { paymentStatus } = movement;
  if (!isChargedAgain(movement))
    return { text: `module.accounting.${paymentStatus}`, tone: statusTones[paymentStatus] ?? 'neutral' };
  const valuesOf = (amounts: Money[]) => ({
    amount: amounts.map((amount) => globalVars.getFormattedStringMoney(amount)).join(' + '),
  });
  const { amount: rest, charges } = settlementOf(movement);
  if (rest) return { text: 'module.accounting.still_owed', tone: 'danger', values: valuesOf([rest]) };

  const amounts = charges.map((charge) => charge.value);
  const values = valuesOf(amounts);
  const chargedAgain = { text: 'module.accounting.charged_again', brief: 'module.accounting.charged_anew', values };
  if (isChargedTwice(movement, charges)) return { ...chargedAgain, tone: 'warning' };
  return charges.every((charge) => charge.paymentStatus === 'PAID')
    ? {
        text: 'module.accounting.collected_with',
        brief: 'module.accounting.collected_apart',
        tone: 'success',
        values,
      }
    : { ...chargedAgain, tone: 'info' };
}

/**
 * The status of a movement as a chip. In a table it is brief, and the open row tells the amounts, which screen readers hear
 * at once. A click on it is not a click on its row.
 */
@Component({
  selector: 'app-custom-render-transaction-status',
  imports: [StatusChipComponent, TranslatePipe],
  template: `
    @if (status(); as status) {
      @if (header() && status.brief) {
        @let whole = status.text | translate: status.values;
        <app-status-chip
          aria-hidden="true"
          class="long"
          [title]="whole"
          [status]="{ text: status.brief, tone: status.tone }"
        />
        <span class="visually-hidden">{{ whole }}</span>
      } @else {
        <app-status-chip [class.long]="status.values" [status]="status" />
      }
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
  readonly rowData = input<Counted>();
  /** The column, if the chip stands in a table. */
  readonly header = input<object>();

  protected readonly status = computed(() => {
    const code = this.value();
    if (typeof code !== 'string') return null;
    return statusOf({ id: '', value: 0, ...this.rowData(), paymentStatus: code as TransactionStatus }, this.globalVars);
  });
}
