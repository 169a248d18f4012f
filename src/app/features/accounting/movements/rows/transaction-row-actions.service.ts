/*
 * Turns a choice in a movement's menu into a request and reports how it went. The two halves meet
 * only through events on `AccountingService`: the entries from `menuOf` ask for confirmation and
 * broadcast an event, and the handlers subscribed in the constructor send the request. "Edit" asks
 * nothing and opens the dialog, whose result is broadcast as `editTransactions`.
 */
import { inject, Injectable, Injector } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { errorKey } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { doneText } from '@shared/feedback/done-rows';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { AccountingService } from '../../accounting.service';
import type { MovementEvent } from '../../accounting.service';
import { openTransactionDialog } from '../../open-dialogs';
import type { TransactionEditDialogData } from '../../open-dialogs';
import { Charges } from '../charges.service';
import type { Shown } from '../charges.service';
import { actionErrors } from '../movement';
import { actionsOf, rowActions, settlingActions } from './row-actions';

/**
 * Builds the menus of movements and carries out what they ask for. There is one instance, so an action is sent once
 * however many lists are open.
 */
@Injectable({ providedIn: 'root' })
export class TransactionRowActions {
  private readonly accountingService = inject(AccountingService);
  private readonly charges = inject(Charges);
  private readonly injector = inject(Injector);

  /**
   * Subscribing here means that the handlers are in place before `menuOf` can hand out an entry
   * that broadcasts.
   */
  constructor() {
    const api = inject(ApiAccountingService);
    this.send('deleteTransaction', (id) => api.deleteMovement(id));
    this.send('confirmTransaction', (id) => api.payMovement(id));
    this.send('unpayTransaction', (id) => api.unPayMovement(id));
    this.send('sendConfirmTransaction', (id) => api.sendConfirmMovement(id));
    this.send('cancelTransaction', (id) => api.cancelTransaction(id));
    // Not done through `send`, because its success message is a fixed text and not a count of
    // changed rows.
    this.accountingService.subscribe('sendConfirmTransactionMail', async ({ id }) => {
      const isSent = await attempt(this.injector, api.sendConfirmTransactionMail(id), actionErrors(this.injector));
      if (isSent) showSuccess(this.injector, 'module.accounting.confirmation_mail_sent');
    });
    // Sends no request itself but opens the dialog on a copy. `charged` brings the id and the
    // warning from `ask`, so the dialog knows what the user has already been told.
    this.accountingService.subscribe('manageUnpayTransaction', (charged) => this.edit({ ...charged, duplicate: true }));
    // The message hangs on the event and not on `edit`, so a result broadcast from elsewhere is
    // reported as well.
    this.accountingService.subscribe('editTransactions', (result) => {
      if (result) showSuccess(this.injector, 'module.accounting.create_transaction_success');
    });
  }

  /** Returns the menu: first what settles the movement, then "edit", and last what ends it. */
  menuOf(movement: Shown): RowAction[] {
    const entries = actionsOf(movement).map((event) => ({
      text: rowActions[event].text,
      icon: rowActions[event].icon,
      danger: event === 'deleteTransaction' || event === 'cancelTransaction',
      run: () => this.ask(event, movement),
      settles: settlingActions.includes(event),
    }));
    // Filtering twice keeps the order of `actionsOf` within each part: confirm, unpay and delete
    // become confirm, edit, unpay, delete. A movement without actions still gets "edit".
    return [
      ...entries.filter(({ settles }) => settles),
      { text: 'global.button.edit', icon: 'fas fa-pen', run: () => this.edit({ id: movement.id }) },
      ...entries.filter(({ settles }) => !settles),
    ];
  }

  /**
   * A dialog that is closed without saving gives no result, and then nothing is broadcast.
   */
  async edit(data: TransactionEditDialogData): Promise<void> {
    const result = await openTransactionDialog(this.injector, data);
    if (result) this.accountingService.broadcast('editTransactions', result);
  }

  private async ask(event: MovementEvent, movement: Shown): Promise<void> {
    try {
      // Nothing is broadcast unless `confirm` yields a value. The warning is worked out from that
      // same value, so both rest on one state of the movement.
      const present = await this.charges.confirm(event, movement);
      const { id } = movement;
      if (present) this.accountingService.broadcast(event, { id, warning: this.charges.warningFor(event, present) });
    } catch (error) {
      // This is for a question that could not be prepared. A request that fails later is handled
      // by `attempt` in the event's handler.
      showFailure(this.injector, errorKey(error, 'global.state.load_failed'));
    }
  }

  /**
   * Ties an event to one request. `request` is called when the event arrives, and the success
   * message, which counts one row, appears only if `attempt` reports that it worked.
   */
  private send(event: MovementEvent, request: (id: Id) => Observable<unknown>): void {
    this.accountingService.subscribe(event, async ({ id }) => {
      const isDone = await attempt(this.injector, request(id), actionErrors(this.injector));
      // The row shows it too, but a screen reader reads out only the message.
      const done = { rows: 'transactions', action: rowActions[event].text };
      if (isDone) showSuccess(this.injector, doneText(this.injector, done, 1));
    });
  }
}
