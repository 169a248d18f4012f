import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { payerIdOf } from '@core/pending-charges';
import type { TransactionRow } from '@core/records';
import { LabelPipe } from '@shared/text/label.pipe';
import { plain } from '@shared/zaldek-table/filters';

/** Whether somebody else pays for the person whom the movement concerns. */
export const isPaidByOther = (row: TransactionRow): boolean => payerIdOf(row) !== row.user_id;

/** Whether the cell names somebody who is called so. */
export const isAbout = ({ user_firstName: holder, payUser_firstName: payer }: TransactionRow, name: string): boolean =>
  [holder, payer].some((one) => plain(one).includes(plain(name)));

/** The person whom a movement concerns, and the payer if that is somebody else. */
@Component({
  selector: 'app-movement-person-cell',
  imports: [LabelPipe, TranslatePipe],
  template: `
    {{ rowData().user_firstName || '-' }}
    @if (payer(); as payer) {
      <small>{{ 'module.accounting.payer' | translate | label }} {{ payer }}</small>
    }
  `,
  styles: `
    small {
      display: block;
      font-size: var(--text-s);
      font-weight: 400;
    }
  `,
})
export class MovementPersonCellComponent {
  readonly rowData = input.required<TransactionRow>();
  protected readonly payer = computed(() => isPaidByOther(this.rowData()) && this.rowData().payUser_firstName);
}
