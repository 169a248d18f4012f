/*
 * Lists the sum of each status and recomputes the list when the `movements` input changes.
 * `statusTotals` does the adding, and the component joins each sum with the tone of its status.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { statusTotals } from '@features/accounting/shared/movement-copies';
import type { TransactionRow } from '@core/records';
import { LabelPipe } from '@shared/text/label.pipe';
import { MoneyPipe } from '../../money.pipe';
import { statusTones } from './transaction-status.component';

/** The signed sums of movements by status. */
@Component({
  selector: 'app-status-totals',
  imports: [LabelPipe, MoneyPipe, TranslatePipe],
  template: `
    <dl>
      @for (total of totals(); track total.status) {
        <div [attr.data-tone]="total.amount ? total.tone : null">
          <dt>{{ 'module.accounting.' + total.status | translate | label }}</dt>
          &ngsp;
          <dd>{{ total.amount | money }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './status-totals.component.scss',
})
export class StatusTotalsComponent {
  readonly movements = input.required<readonly TransactionRow[]>();

  /**
   * A status that `statusTones` lacks gets an undefined tone and so no colour. A sum of 0 gets
   * none either, since the template then sets the attribute to null.
   */
  protected readonly totals = computed(() =>
    statusTotals(this.movements()).map((total) => ({ ...total, tone: statusTones[total.status] })),
  );
}
