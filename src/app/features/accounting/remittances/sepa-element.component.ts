/*
 * Loads one remittance by the id in the route and shows its movements in a table, with totals
 * above it. The loaded record feeds the rows, and the rows decide whether the remittance is still
 * open, which both the notice and the table settings depend on. A button in the table either
 * exports it or starts a confirmation. Confirming reads the remittance again, asks the user with
 * the fresh total, and sends the request only after a yes.
 */
import { Component, computed, inject, Injector, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom, switchMap } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { totalWith } from '@features/accounting/shared/movement-copies';
import { outcomeAt, Refused, StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { followingResource } from '@core/requests/following-resource';
import type { SepaRemittance, TransactionRow } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { changeText } from '@shared/dialogs/confirm-changes';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { Relatives } from '../shared/relatives.service';
import { methodNames } from '../movements/rows/method-names';
import { StatusTotalsComponent } from '../movements/rows/status-totals.component';
import { elementTableSettings } from './element-table-settings';
import { buildRows } from './remittance';

const isPending = ({ paymentStatus }: TransactionRow) => paymentStatus === 'PENDING';

/** One remittance: its totals and its movements. */
@Component({
  selector: 'app-accounting-sepa-element',
  imports: [AlertsComponent, LoadStateComponent, StatusTotalsComponent, ZaldekTableComponent],
  template: `
    @if (sepa.hasValue()) {
      <h2>{{ sepa.value().name }}</h2>
      <app-status-totals [movements]="rows()" />
      @if (isOpen()) {
        <app-alerts type="info" mensaje="module.accounting.sepa-element-info" dismissable />
      }
      <app-zaldek-table
        [settings]="settings"
        [source]="rows()"
        (onButtonClicked)="selectAction($event, sepa.value())"
      />
    } @else {
      <app-load-state [of]="sepa" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }
  `,
})
export default class AccountingSepaElementComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  /**
   * Route params emit on subscription, as requireSync demands; in return the signal holds a value
   * from the start.
   */
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });
  private readonly relatives = inject(Relatives);
  private readonly table = viewChild(ZaldekTableComponent);

  /**
   * The relatives are settled before the remittance is emitted, so the rows are built from the
   * settled transactions. A remittance without a transaction list is treated as having an empty
   * one.
   */
  protected readonly sepa = followingResource(['movement', 'remittance'], {
    params: (): string => this.params()['id'],
    stream: ({ params: id }) =>
      this.api
        .getSepaById(id)
        .pipe(
          switchMap(async (sepa) => ({ ...sepa, transactions: await this.relatives.settle(sepa.transactions ?? []) })),
        ),
  });
  /**
   * The assertion relies on the template, which reads the rows only where sepa has a value. Code
   * that reads them, or isOpen, elsewhere has to make the same check first.
   */
  protected readonly rows = computed(() => buildRows(this.sepa.value()!));
  protected readonly isOpen = computed(() => this.rows().some(isPending));
  /**
   * The settings are built once, before the remittance has loaded, so isOpen is passed as a signal
   * and not as its current value.
   */
  protected readonly settings = elementTableSettings(this.injector, methodNames(), this.isOpen);

  constructor() {
    usePage({ backLink: true, customLink: null, customBackLink: '/admin/accounting/sepa/list' });
  }

  protected selectAction(key: ButtonEvent, sepa: SepaRemittance): void {
    // Every key other than export leads to the confirmation, so a further button needs its own
    // branch here.
    void (key === 'export' ? this.table()?.exportTable() : this.confirm(sepa));
  }

  /** The bank collects what is pending now, which may differ from what the page shows. */
  private async confirm({ id, name, transactions }: SepaRemittance): Promise<void> {
    const errorKeys = { unanswered: outcomeAt(`/admin/accounting/sepa/element/${id}`) };
    const pendingIn = (rows?: TransactionRow[] | null) =>
      this.globalVars.getFormattedStringMoney(totalWith('PENDING', rows ?? []));
    // Sets the pending total on the page against the one just read. If the page shows 10 and 20
    // pending and the 10 has since been settled, before is 30 and now is 20, and the subject names
    // 20.
    const questionOf = (present: SepaRemittance) => {
      const [before, now] = [transactions, present.transactions].map(pendingIn);
      const warning = changeText(this.injector, { label: 'module.accounting.PENDING', before, now });
      return { type: 'confirm-sepa', subject: `${name} (${now})`, warning } as const;
    };
    const read = async () => {
      const present = await beforeSave(this.api.getSepaById(id));
      // The user may cancel now, and no write would tell the page of what somebody else has done.
      if (pendingIn(present.transactions) !== pendingIn(transactions)) this.sepa.reload();
      // Stands after the reload, so a page whose pending total has dropped to nothing is refreshed
      // even though the confirmation ends here. A missing list counts as nothing pending.
      if (!present.transactions?.some(isPending)) throw new Refused('module.accounting.lock_changed');
      return present;
    };
    // A declined question is thrown, so the promise rejects instead of resolving as if the
    // remittance had been confirmed.
    const confirmed = async () => {
      if (!(await confirmUntilKnown(this.injector, read, questionOf))) throw new StillEditing();
      return firstValueFrom(this.api.confirmSepa(id));
    };
    // The promise covers the reading, the question and the request, so a failure in any of these
    // steps reaches the same error handling.
    await attemptOnRows(this.injector, { rows: 'sepa-list' }, 1, confirmed(), errorKeys);
  }
}
