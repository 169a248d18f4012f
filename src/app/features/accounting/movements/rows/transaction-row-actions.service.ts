import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { TranslateService } from '@ngx-translate/core';
import { errorKey, errorStatus } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { countedElsewhere, settlementOf } from '@core/movement-copies';
import type { Counted } from '@core/movement-copies';
import { RecordChanges } from '@core/requests/record-changes';
import type { Id, Money, TransactionChanges, TransactionRecord, TransactionRow } from '@core/records';
import { DateService } from '@core/services/date.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { doneText } from '@shared/feedback/done-rows';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { AccountingService } from '../../accounting.service';
import type { MovementEvent } from '../../accounting.service';
import { openTransactionDialog } from '../../open-dialogs';
import type { TransactionEditDialogData } from '../../open-dialogs';
import type { MovementState } from '../locks';
import { actionErrors, movementDay } from '../movement';
import { linksCopies, Relatives } from '../../shared/relatives.service';
import type { Settled } from '../../shared/relatives.service';
import { actionsOf, rowActions, settlingActions } from './row-actions';
import { statusOf } from './transaction-status.component';

type Named = Counted & Pick<TransactionRecord, 'concept'> & Partial<TransactionRow>;
type Shown = Named & MovementState;

/** These ask for the movement's money, which another one may have brought in already. */
const chargingActions: readonly MovementEvent[] = ['manageUnpayTransaction', 'confirmTransaction'];

/**
 * Builds the menus of movements and carries out what they ask for. There is one instance, so an action is sent once
 * however many lists are open.
 */
@Injectable({ providedIn: 'root' })
export class TransactionRowActions {
  private readonly accountingService = inject(AccountingService);
  private readonly globalVars = inject(GlobalVars);
  private readonly dates = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly recordChanges = inject(RecordChanges);
  private readonly relatives = inject(Relatives);
  private readonly translate = inject(TranslateService);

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
    this.accountingService.subscribe('manageUnpayTransaction', (charged) => this.edit({ ...charged, duplicate: true }));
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

  /** Returns whether the form may copy the movement, which somebody else may have settled since the user began. */
  async mayCopy(movement: Shown, known: string | undefined, explain: (problem: Message) => void): Promise<boolean> {
    const event = 'manageUnpayTransaction';
    return !!(await this.warned(event, () => this.present(event, movement, explain), known));
  }

  /** Returns whether the form may mark the movement as paid, with what was typed. Another one may charge its money. */
  async mayPay(id: Id, { concept, value }: TransactionChanges): Promise<boolean> {
    const read = async () => {
      const present = await this.read(id, value);
      return { ...present, concept: concept ?? present.concept };
    };
    return !!(await this.warned('confirmTransaction', read));
  }

  private async ask(event: MovementEvent, movement: Shown): Promise<void> {
    const present = await this.present(event, movement);
    if (!present || !(await this.confirm(event, present))) return;
    // The question may have stood there for long.
    const latest = await this.warned(event, () => this.present(event, present), this.warningOf(event, present));
    if (!latest) return;
    const { rest } = settlementOf(latest);
    this.accountingService.broadcast(event, { id: movement.id, warning: this.warningOf(event, latest), rest });
  }

  /** Asks until there is nothing to warn of that the user does not know. Returns the movement, or null if they cancel. */
  private async warned(
    event: MovementEvent,
    read: () => Promise<Settled | null>,
    known?: string,
  ): Promise<Settled | null> {
    const present = await read();
    const warning = present && this.warningOf(event, present);
    if (!warning || warning === known) return present;
    return (await this.confirm(event, present)) ? this.warned(event, read, warning) : null;
  }

  private async read(id: Id, value?: Money): Promise<Settled> {
    const present = await this.relatives.readToCharge(id, value);
    if (!present) throw new HttpErrorResponse({ status: 404 });
    return present;
  }

  /**
   * Reads the movement as it is now. Returns null, and explains why, if the action is no longer allowed or was chosen for
   * another status.
   */
  private async present(
    event: MovementEvent,
    movement: Shown,
    explain = (problem: Message): void => showFailure(this.injector, problem),
  ): Promise<Settled | null> {
    let present: Settled | undefined;
    try {
      present = await this.read(movement.id);
    } catch (error) {
      explain(errorKey(error, 'global.state.load_failed'));
      if (errorStatus(error) !== 404) return null;
    }
    const [shown, actual] = [movement, present].map((one) => one && JSON.stringify(statusOf(one, this.globalVars)));
    // The user may cancel now, and no write would tell the lists of what somebody else has done.
    if (shown !== actual) this.recordChanges.announce(['movement']);
    if (!present) return null;
    if (present.paymentStatus !== movement.paymentStatus) explain('module.accounting.changed_meanwhile');
    else if (!actionsOf(present).includes(event)) explain('module.accounting.change_refused');
    else return present;
    return null;
  }

  private confirm(event: MovementEvent, movement: Named): Promise<boolean> {
    const { concept, value, user_firstName: person } = movement;
    const charge = `${concept} (${this.globalVars.getFormattedStringMoney(value)})`;
    return openConfirmDialog(this.injector, {
      type: rowActions[event].question,
      subject: person ? `${person}: ${charge}` : charge,
      warning: this.warningOf(event, movement),
    });
  }

  private warningOf(event: MovementEvent, movement: Named): string | undefined {
    return (
      [this.chargesNote(event, movement), this.originalNote(event, movement)].filter(Boolean).join(' ') || undefined
    );
  }

  /** Keeps the same money from being charged twice by mistake. */
  private chargesNote(event: MovementEvent, movement: Named): string | undefined {
    const isPayment = event === 'confirmTransaction';
    const { charges: all, rest } = settlementOf(movement);
    const charges = isPayment ? countedElsewhere(movement) : all;
    if (!chargingActions.includes(event) || !charges.length) return undefined;
    const movements = charges.map((charge) => [
      this.dates.getLocalDate(movementDay(charge.date), 'string', 'L'),
      this.globalVars.getFormattedStringMoney(charge.value),
      this.translate.instant(`module.accounting.${charge.paymentStatus}`),
    ]);
    const list = movements.map((one) => one.join(', ')).join('; ');
    const note: string = this.translate.instant('module.accounting.charged_with', { movements: list });
    if (!isPayment || !rest || rest === movement.value) return note;
    const hint: string = this.translate.instant('module.accounting.collect_rest', {
      amount: this.globalVars.getFormattedStringMoney(rest),
      action: this.translate.instant(rowActions.manageUnpayTransaction.text),
    });
    return `${note} ${hint}`;
  }

  /** A copy of a movement that can still be collected asks for the same money. */
  private originalNote(event: MovementEvent, movement: Named): string | undefined {
    if (event === 'deleteTransaction' && linksCopies(movement))
      return this.translate.instant('module.accounting.original_unpaid');
    const isChargedTwice = event === 'manageUnpayTransaction' && movement.paymentStatus === 'PENDING';
    return isChargedTwice ? this.translate.instant('module.accounting.original_pending') : undefined;
  }

  private send(event: MovementEvent, request: (id: Id) => Observable<unknown>): void {
    this.accountingService.subscribe(event, async ({ id }) => {
      const isDone = await attempt(this.injector, request(id), actionErrors);
      // The row shows it too, but a screen reader reads out only the message.
      if (isDone) showSuccess(this.injector, doneText(this.injector, 'transactions', 1));
    });
  }
}
