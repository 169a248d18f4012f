/*
 * Shows what a person's movements add up to per status, and tells the parent which sum was
 * pressed. A change of userId starts a new request, whose movements are settled and then summed
 * before the template sees them. The component does not navigate itself; it only emits the status.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { statusTotals } from '@features/accounting/shared/movement-copies';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { Relatives } from '@features/accounting/shared/relatives.service';
import { GlobalVars } from '@globals/globals.variable';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LabelPipe } from '@shared/text/label.pipe';

/**
 * CSS classes by payment status. The template uses them only for sums other than zero: 25 under
 * NOTPAID is shown as 'bad', but 0 under the same status as 'none'.
 */
const tones = { PAID: 'good', PENDING: 'info', NOTPAID: 'bad', VOIDED: 'warning' };

/**
 * The load state takes the place of the sums until there is a value. The button for all
 * transactions stands outside that condition, so it stays usable while loading or after a failure.
 */
@Component({
  selector: 'app-payment-summary',
  imports: [LabelPipe, LoadStateComponent, MatButton, TranslatePipe],
  template: `
    <section class="card">
      <h2>{{ 'global.common.paid-state' | translate }}</h2>
      @if (sums.hasValue()) {
        <div class="figures">
          @for (sum of sums.value(); track sum.status) {
            <button type="button" (click)="opened.emit(sum.status)">
              {{ 'module.accounting.' + sum.status | translate | label }}
              <b [class]="sum.amount ? tones[sum.status] : 'none'">{{
                globalVars.getFormattedStringMoney(sum.amount)
              }}</b>
            </button>
          }
        </div>
      } @else {
        <app-load-state size="small" [of]="sums" />
      }
      <button matButton="outlined" type="button" (click)="opened.emit()">
        {{ 'global.navigation.transactions' | translate }}
      </button>
    </section>
  `,
  styleUrl: '../person/person.scss',
  styles: `
    .figures {
      display: grid;
      gap: var(--space-2);
      grid-template-columns: 1fr 1fr;
      button {
        padding: var(--space-3) var(--space-4);
        border: 1px solid var(--line);
        border-radius: var(--radius-m);
        color: var(--ink-soft);
        font-size: var(--text-s);
        text-align: left;
      }
      button:hover {
        background: var(--ground);
      }
      b {
        display: block;
        font-size: var(--text-l);
        font-variant-numeric: tabular-nums;
      }
      .none {
        color: var(--ink-soft);
      }
    }
  `,
})
export class PaymentSummaryComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly relatives = inject(Relatives);
  protected readonly globalVars = inject(GlobalVars);
  protected readonly tones = tones;

  readonly userId = input.required<Id>();
  /** Emits the status whose movements make up the pressed sum, or nothing for all of them. */
  readonly opened = output<string | void>();

  /**
   * Naming 'movement' ties the sums to changes of that kind, besides the user id.
   */
  protected readonly sums = followingResource(['movement'], {
    params: this.userId,
    // The order matters: statusTotals has to count the movements that settle returns, not the raw
    // answer of the request.
    stream: async ({ params }) =>
      statusTotals(
        await this.relatives.settle(await firstValueFrom(this.apiAccountingService.getTransactionsByUser(params))),
      ),
  });
}
