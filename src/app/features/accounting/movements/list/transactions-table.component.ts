/*
 * Lists movements in a table that the route's `positive` data narrows and the query parameters
 * catName and catId open on a category. Button events pass through selectAction to the search
 * dialog, the row actions or the table's own export. The search in force is held in one signal: it
 * refills the dialog, tells the settings whether filters are in use and is kept for later visits.
 * Its translated form goes to the desk's rows, which the table takes as its source.
 */
import { Location } from '@angular/common';
import { afterNextRender, Component, computed, inject, Injector, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { PageVisits } from '@core/services/page-visits.service';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { showFailure, showSuccess } from '@shared/feedback/attempt';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { TransactionRowActions } from '../rows/transaction-row-actions.service';
import { ClubChoices } from './club-choices.service';
import { clubTableSettings } from './club-table-settings';
import { MovementDesk } from './movement-desk.service';
import type { SearchValues, TransactionFilterResult } from './search';
import { viewOf } from './views';

/**
 * The dynamic import loads the dialog's code when it is first opened rather than with the list.
 */
const openSearch = dialogOpener<{ filter: SearchValues }, TransactionFilterResult>(
  async () => (await import('./filter-dialog.component')).AccountingTransactionsFilterDialogComponent,
);

/** The club's movements, as far as the route's view shows them. */
@Component({
  selector: 'app-accounting-transactions-table',
  imports: [ZaldekTableComponent],
  providers: [MovementDesk],
  template: `
    <app-zaldek-table
      #table
      [settings]="settings()"
      [source]="desk.rows"
      (onButtonClicked)="selectAction($event)"
      (onSelectAllActionClicked)="table.clearAfter(desk.runOnSelected($event))"
    />
  `,
})
export default class AccountingTransactionsTableComponent {
  private readonly actions = inject(TransactionRowActions);
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  private readonly route = inject(ActivatedRoute);
  protected readonly desk = inject(MovementDesk);

  protected readonly view = viewOf(this.route.snapshot.data['positive']);
  private readonly choices = inject(ClubChoices);
  /**
   * The route's query parameters emit on subscription, so requireSync gives a signal without an
   * undefined start; it would throw if no value came at once.
   */
  private readonly query = toSignal(this.route.queryParamMap, { requireSync: true });
  private readonly table = viewChild(ZaldekTableComponent);
  /** The values of the search in force. */
  private readonly filters = signal(
    inject(PageVisits).keepList('search', (): SearchValues | null => this.filters()) ?? null,
  );

  /**
   * Rebuilt when the query parameters change. A missing parameter gives null, and usingFilters is
   * a function so that each call sees the filters of that moment.
   */
  protected readonly settings = computed(() => {
    const [catName, catId] = ['catName', 'catId'].map((name) => this.query().get(name));
    const opening = { view: this.view, catName, catId, usingFilters: () => !!this.filters() };
    return clubTableSettings(this.injector, this.choices, opening);
  });

  constructor() {
    // The tabs component subscribes in its constructor, which has run by the time its outlet
    // creates this list.
    inject(AppService).broadcast('changeTransactionNavigation', this.view.navigation);
    if (this.view.statuses?.includes('PENDING')) this.desk.rows.changeSort({ id: 'date', start: 'asc' });

    // Values other than success and danger show no message but are still removed from the URL.
    const outcome = this.query().get('transactionCreated');
    if (outcome) afterNextRender(() => this.forgetOutcome());
    if (outcome === 'success') showSuccess(this.injector, 'module.accounting.create_transaction_success');
    if (outcome === 'danger') showFailure(this.injector, 'module.accounting.create_transaction_error');
  }

  protected selectAction(key: ButtonEvent): void {
    if (key === 'add_filters') void this.search();
    if (key === 'remove_filters') this.applySearch(null);
    if (key === 'add_transaction') void this.actions.edit({ id: null });
    if (key === 'export') void this.table()?.exportTable();
  }

  /** Takes the outcome out of the URL, or every reload would report it again. */
  private forgetOutcome(): void {
    // For '/list?transactionCreated=success&catId=3' this leaves '/list?catId=3'. Without a
    // question mark the query is undefined and gives empty parameters. The history state is passed
    // on because replaceState would otherwise overwrite it.
    const [path, query] = this.location.path().split('?');
    const kept = new URLSearchParams(query);
    kept.delete('transactionCreated');
    this.location.replaceState(path, kept.toString(), this.location.getState());
  }

  private async search(): Promise<void> {
    const result = await openSearch(this.injector, { filter: this.filters() ?? {} });
    // Closing the dialog without a result keeps the current search; only remove_filters passes
    // null to clear it.
    if (result) this.applySearch(result);
  }

  private applySearch(result: TransactionFilterResult | null): void {
    // Both lines belong together: the raw values refill the dialog, while the rows work with the
    // translated filters.
    this.filters.set(result?.dataFromFilter ?? null);
    this.desk.rows.receiveExternalFilters(result?.filters);
  }
}
