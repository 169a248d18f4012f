import { inject, Injectable, Injector } from '@angular/core';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { Id, TransactionRecord } from '@core/records';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { AccountingService } from '../../accounting.service';
import type { MovementEvent } from '../../accounting.service';
import { openTransactionDialog } from '../../open-dialogs';
import type { TransactionEditDialogData } from '../../open-dialogs';
import type { MovementState } from '../locks';
import { actionErrors } from '../movement';
import { actionsOf, rowActions, settlingActions } from './row-actions';

type Named = Pick<TransactionRecord, 'id' | 'concept' | 'value'>;

/**
 * Builds the menus of movements and carries out what they ask for. There is one instance, so an action is sent once
 * however many lists are open.
 */
@Injectable({ providedIn: 'root' })
export class TransactionRowActions {
  private readonly accountingService = inject(AccountingService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);

  constructor() {
    const api = inject(ApiAccountingService);
    this.send('deleteTransaction', (id) => api.deleteMovement(id));
    this.send('confirmTransaction', (id) => api.payMovement(id));
    this.send('unpayTransaction', (id) => api.unPayMovement(id));
    this.send('sendConfirmTransaction', (id) => api.sendConfirmMovement(id));
    this.send('cancelTransaction', (id) => api.cancelTransaction(id));
    this.accountingService.subscribe('sendConfirmTransactionMail', async ({ id }) => {
      const isSent = await attempt(this.injector, api.sendConfirmTransactionMail(id), actionErrors);
      if (isSent) showSuccess(this.injector, 'module.accounting.confirmation_mail_sent');
    });
    this.accountingService.subscribe('manageUnpayTransaction', ({ id }) => this.edit({ id, duplicate: true }));
    this.accountingService.subscribe('editTransactions', (result) => {
      if (result) showSuccess(this.injector, 'module.accounting.create_transaction_success');
    });
  }

  /** Returns the menu: first what settles the movement, then "edit", and last what ends it. */
  menuOf(movement: Named & MovementState): RowAction[] {
    const entries = actionsOf(movement).map((event) => ({
      text: rowActions[event].text,
      icon: rowActions[event].icon,
      danger: event === 'deleteTransaction' || event === 'cancelTransaction',
      run: () => this.ask(event, movement),
      settles: settlingActions.includes(event),
    }));
    return [
      ...entries.filter(({ settles }) => settles),
      { text: 'global.button.edit', icon: 'fas fa-pen', run: () => this.edit({ id: movement.id }) },
      ...entries.filter(({ settles }) => !settles),
    ];
  }

  async edit(data: TransactionEditDialogData): Promise<void> {
    const result = await openTransactionDialog(this.injector, data);
    if (result) this.accountingService.broadcast('editTransactions', result);
  }

  private async ask(event: MovementEvent, { id, concept, value }: Named): Promise<void> {
    const subject = `${concept} (${this.globalVars.getFormattedStringMoney(value)})`;
    const isConfirmed = await openConfirmDialog(this.injector, { type: rowActions[event].question, subject });
    if (isConfirmed) this.accountingService.broadcast(event, { id });
  }

  private send(event: MovementEvent, request: (id: Id) => Observable<unknown>): void {
    this.accountingService.subscribe(event, ({ id }) => attempt(this.injector, request(id), actionErrors));
  }
}
