/*
 * Shows the movements of one person or one registration request, with totals by status above the
 * table. The route data decides which of the two it is, and this choice runs through the loading,
 * the columns and the presets of a new movement. The movements load by the owner's id and are
 * loaded again when movement records change; signals derived from the rows then shape the table's
 * settings. The table's buttons come back through selectAction, which exports or opens the dialog
 * for a new movement.
 */
import { Component, computed, inject, Injector, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { switchMap } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { followingResource } from '@core/requests/following-resource';
import type { TransactionRow } from '@core/records';
import { bookkeepingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { UserService } from '@core/services/user.service';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { personTableSettings } from './person-table-settings';
import { shownRow } from '../movement';
import { methodNames } from '../rows/method-names';
import { isPaidByOther } from '../rows/person-cell.component';
import { StatusTotalsComponent } from '../rows/status-totals.component';
import { AccountingService } from '../../accounting.service';
import { openTransactionDialog } from '../../open-dialogs';
import type { TransactionEditDialogData } from '../../open-dialogs';
import { Relatives } from '../../shared/relatives.service';

const accepted = 5;

/**
 * The movements of the person in the page's slot or, with the route data `isRequest`, of its registration request.
 * With the route data `fullHeightTable` the table fills the window.
 */
@Component({
  selector: 'app-accounting-transactions-table-info',
  imports: [LoadStateComponent, StatusTotalsComponent, ZaldekTableComponent],
  template: `
    @if (movements.hasValue()) {
      <app-status-totals [movements]="rows()" />
      <app-zaldek-table [settings]="settings()" [source]="rows()" (onButtonClicked)="selectAction($event)" />
    } @else {
      <app-load-state [of]="movements" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    app-status-totals {
      margin-bottom: var(--space-4);
    }
  `,
})
export default class AccountingTransactionsTableInfoComponent {
  private readonly accountingService = inject(AccountingService);
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly injector = inject(Injector);
  private readonly relatives = inject(Relatives);
  private readonly requestsService = inject(RegistrationsRequestsService);
  private readonly routeData = inject(ActivatedRoute).snapshot.data;
  /** Set by a link to the movements that make up a sum. */
  private readonly status: string | undefined = inject(ActivatedRoute).snapshot.queryParams['status'];
  private readonly slot = injectSlot();

  /**
   * Has to stand above the fields that use it while they are initialised, such as request and
   * ownerId.
   */
  private readonly isRequest = !!this.routeData['isRequest'];
  private readonly keepsBooks = inject(AuthService).hasSomeRole(bookkeepingRoles);
  /**
   * Null on a person's page, so the methods below can tell the two cases apart by whether there is
   * a request.
   */
  private readonly request = computed(() => (this.isRequest ? this.requestsService.getData(this.slot()) : null));
  /** Read once, because the next page's guard puts its own person into the slot while this page is still open. */
  private readonly userId = inject(UserService).getData(this.slot())?.id;
  /** The id of the request or of the person. */
  private readonly ownerId = computed(() => (this.isRequest ? this.request()?.id : this.userId));

  private readonly methods = methodNames();
  private readonly table = viewChild(ZaldekTableComponent);

  protected readonly movements = followingResource(['movement'], {
    params: this.ownerId,
    // The rows are put into their shown form first and then settled by Relatives, so the totals
    // and the table work on the same finished rows. switchMap drops a settling still under way if
    // a newer answer arrives.
    stream: ({ params: id }) =>
      (this.isRequest
        ? this.apiAccountingService.getTransactionsByRequest(id)
        : this.apiAccountingService.getTransactionsByUser(id)
      ).pipe(switchMap((rows) => this.relatives.settle(rows.map(shownRow)))),
  });

  /**
   * An empty list stands in while there is no value, so the signals below need no check of their
   * own.
   */
  protected readonly rows = computed((): TransactionRow[] => this.movements.value() ?? []);

  /**
   * Compares as text, so the number 7 and the string "7" are the same person. On a request's page
   * nobody counts as own.
   */
  private readonly isOwn = (id: unknown) => !this.isRequest && String(id) === String(this.userId);
  /**
   * On the page of person 3, a row paid by 3 for a child does not count, but one paid by 9 for
   * somebody else does. On a request's page any payer other than the holder counts.
   */
  private readonly hasOtherPayers = computed(() =>
    this.rows().some((row) => isPaidByOther(row) && !this.isOwn(row.payUser_id)),
  );
  /**
   * False for a request, whoever its movements are for. Rows without a holder are passed over.
   */
  private readonly isForOthers = computed(
    () => !this.isRequest && this.rows().some(({ user_id: holder }) => !!holder && !this.isOwn(holder)),
  );

  /**
   * The two flags about people are computed booleans, so a reload that leaves both as they were
   * does not by itself rebuild the settings.
   */
  protected readonly settings = computed(() =>
    personTableSettings(this.injector, this.methods, {
      keepsBooks: this.keepsBooks,
      fillsWindow: this.routeData['fullHeightTable'] === true,
      status: this.status,
      hasOtherPayers: this.hasOtherPayers(),
      isForOthers: this.isForOthers(),
      // A function, so the request's status is read when the button is checked. On a person's page
      // a bookkeeping role is enough; on a request's page the request must have been accepted,
      // too.
      canAdd: () => this.keepsBooks && (!this.isRequest || this.request()?.status === accepted),
    }),
  );

  constructor() {
    usePage(() => ({
      title: 'global.navbar.navtabs.transactions',
      backLink: false,
      customBackLink: this.slot() ? '../../' : '../',
      bottomItem: 'more',
    }));
  }

  /**
   * Every key but "export" opens the dialog, so another button in the settings needs its own
   * branch here. The table exists only once the movements are loaded, hence the optional call.
   */
  protected selectAction(key: ButtonEvent): void {
    void (key === 'export' ? this.table()?.exportTable() : this.addTransaction());
  }

  private async addTransaction(): Promise<void> {
    // The null id asks for a new movement, and the presets fill in whom it is for and who pays.
    const result = await openTransactionDialog(this.injector, { id: null, ...this.presets() });
    // Read after the dialog has closed, so the purchase is added to the request's current data and
    // not to a state from before.
    const request = this.request();
    // A result with the id -1 carries a list of movements as its value, and the first one's
    // purchase is taken. With any other id, or an empty list, there is nothing to store.
    const purchaseId = result?.transaction.id === -1 && result.transaction.value[0]?.purchaseId;
    // The first movement of a request opens its purchase, which the next one must join.
    if (request && purchaseId) this.requestsService.setData({ ...request, purchaseId }, this.slot());
    // Sent after the purchase is stored, so listeners already find it in the request. A dialog
    // closed without a result passes on undefined.
    this.accountingService.broadcast('editTransactions', result);
  }

  private presets(): Omit<TransactionEditDialogData, 'id'> {
    const request = this.request();
    // On a person's page that person is preset both as the holder and as the payer.
    if (!request) return { userId: this.ownerId(), payUserId: this.ownerId(), isRequest: false };
    const { id: requestId, userId, purchaseId } = request;
    // Here the payer is the ownerId in the request's record, which may differ from the holder in
    // userId. It is not the ownerId signal of this class, which holds the request's own id. A
    // purchaseId stored by addTransaction is handed on from here to the next movement.
    return { userId, payUserId: request['ownerId'] as string | null, isRequest: true, purchaseId, requestId };
  }
}
