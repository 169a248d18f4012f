import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  copiesIn,
  countedElsewhere,
  countedTwice,
  isCounted,
  isUnpaid,
  settled,
  settlementOf,
} from '@features/accounting/shared/movement-copies';
import type { Counted, Settlement } from '@features/accounting/shared/movement-copies';
import type { Id, Money, TransactionRecord, TransactionRow, TransactionStatus } from '@core/records';
import { errorStatus, Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { RecordChanges } from '@core/requests/record-changes';
import { DateService } from '@core/services/date.service';
import { GlobalVars } from '@globals/globals.variable';
import { changeText } from '@shared/dialogs/confirm-changes';
import type { ConfirmType } from '@shared/dialogs/confirm-dialog/confirm-types';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import type { MovementEvent } from '../accounting.service';
import { Relatives } from '../shared/relatives.service';
import type { Settled } from '../shared/relatives.service';
import type { Lock, MovementState } from './locks';
import { movementDay, shownRow } from './movement';
import { actionsOf, rowActions } from './rows/row-actions';
import { statusOf } from './rows/transaction-status.component';

type Named = Counted & Pick<TransactionRecord, 'concept'> & Partial<TransactionRow>;

/** A movement as a list or a form shows it. */
export type Shown = Named & MovementState;

/** What a form holds that pays a movement or charges it again. */
export interface Entered {
  concept: string;
  /** Is asked in place of the event's own question. */
  question?: ConfirmType;
  /** The amount that the user has typed. Without it, the movement's own one counts. */
  value?: Money;
  /** What the user has been told already. */
  warning?: string;
}

type Rule = (row: TransactionRow) => Lock | null;
type Rows = readonly TransactionRow[];

export interface PaymentLock {
  warning: string;
  ruleFor: (found: Rows) => Promise<Rule>;
}

const asUnpaid = (row: TransactionRow): TransactionRow => ({ ...row, paymentStatus: 'NOTPAID' });

/** What a movement asks for if it is charged again. */
export const restOf = (movement: Counted): Money => settlementOf(movement).rest || movement.value;

/**
 * Whether a movement stands between copies and an original that still asks for its money. Once it is removed, the copies
 * no longer count there.
 */
export function linksCopies(row: Partial<TransactionRow>, removed: ReadonlySet<unknown> = new Set()): boolean {
  const { parentTransaction_id: id, parentTransaction_paymentStatus: paymentStatus } = row;
  const isOwed = id && paymentStatus && !isCounted({ paymentStatus }) && !removed.has(id);
  return !!isOwed && copiesIn(row).some((copy) => copy.paymentStatus !== 'VOIDED' && !removed.has(copy.id));
}

/** The catalogue key of what follows for a debit that is marked as not paid. */
export const leftOutOfRemittances = 'module.accounting.remittance_leaves_out';

/**
 * Whether a later remittance may still have to collect a debit, which then must not be marked as not paid: whoever has
 * confirmed its payment by mistake takes that for the way back.
 */
export const leavesRemittances = ({
  paymentMethod,
  paymentStatus,
  sepaId,
  value,
}: MovementState & Pick<TransactionRecord, 'value'>): boolean =>
  paymentMethod === 'DOM' && !sepaId && value > 0 && ['PAID', 'PENDING'].includes(paymentStatus);

/** Whether a debit came back from its remittance. It stays there, so that no other one takes it, whatever its status. */
const hasComeBack = ({ paymentMethod, paymentStatus, sepaId }: MovementState): boolean =>
  paymentMethod === 'DOM' && !!sepaId && isUnpaid({ paymentStatus });

/** Tells whether somebody else asks for a movement's money, so that nobody pays it twice by mistake. */
@Injectable({ providedIn: 'root' })
export class Charges {
  private readonly dates = inject(DateService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly recordChanges = inject(RecordChanges);
  private readonly relatives = inject(Relatives);
  private readonly translate = inject(TranslateService);

  /** Returns what somebody should know before the action, or "". */
  warningFor(event: MovementEvent, movement: Shown): string {
    const notes: Partial<Record<MovementEvent, (string | false)[]>> = {
      confirmTransaction: [this.remittanceNote(movement), this.paidTwiceNote(movement)],
      manageUnpayTransaction: [
        this.chargesNote(settlementOf(movement).charges),
        movement.paymentStatus === 'PENDING' && this.translate.instant('module.accounting.original_pending'),
      ],
      unpayTransaction: leavesRemittances(movement)
        ? [this.translate.instant(leftOutOfRemittances), this.editNote()]
        : [],
      deleteTransaction: [linksCopies(movement) && this.translate.instant('module.accounting.original_unpaid')],
    };
    return notes[event]?.filter(Boolean).join(' ') ?? '';
  }

  /**
   * Asks before an action on a movement, until the user knows all that is to be said of it. Returns the movement as it is now,
   * or null if the user does not agree. A form, and what opens one, asks only if there is something to say. Throws `Refused` if
   * somebody else has settled the movement since it was shown.
   */
  confirm(event: MovementEvent, shown: Shown, entered?: Entered): Promise<Settled | null> {
    const isCopied = !!entered && event === 'manageUnpayTransaction';
    const questionOf = (present: Settled) => {
      const charge = `${entered?.concept ?? present.concept} (${this.money(present.value)})`;
      const amount = isCopied ? restOf(present) : present.value;
      const [before, now] = [entered?.value === undefined ? shown.value : amount, amount].map((one) => this.money(one));
      const change = changeText(this.injector, { label: 'module.accounting.amount', before, now });
      return {
        type: entered?.question ?? rowActions[event].question,
        subject: present.user_firstName ? `${present.user_firstName}: ${charge}` : charge,
        warning: [change, this.warningFor(event, present)].filter(Boolean).join('\n'),
      };
    };
    const read = async () => {
      const present = await this.read(shown, isCopied ? undefined : entered?.value);
      if (!entered && !actionsOf(present).includes(event)) throw new Refused('module.accounting.change_refused');
      return present;
    };
    const hasForm = !!entered || event === 'manageUnpayTransaction';
    return confirmUntilKnown(this.injector, read, questionOf, hasForm ? (entered?.warning ?? '') : undefined);
  }

  /**
   * Guards movements that are to be paid or collected together. Returns what the user should know first, and the rule for
   * each batch that is read before it is sent. It leaves out what others have begun to charge since then.
   */
  async lockFor(selected: Rows, status: TransactionStatus, lockOf: Rule): Promise<PaymentLock> {
    const changes = (row: TransactionRow) => row.paymentStatus !== status && !lockOf(row);
    const find = (rows: Rows) => this.chargedElsewhere(rows.filter(changes));
    // What cannot be read now is found out before anything is sent.
    const known = await find(selected).catch(() => new Map<Id, Counted[]>());
    const isKnown = (id: Id, charge: Counted) =>
      !!known.get(id)?.some((one) => one.id === charge.id && one.value === charge.value);
    const copies = known.size && this.translate.instant('module.accounting.have_copies', { count: known.size });
    const remittance = selected.find((row) => changes(row) && this.remittanceNote(row));
    return {
      warning: [copies, remittance && this.remittanceNote(remittance)].filter(Boolean).join(' '),
      ruleFor: async (found) => {
        const charged = await find(found);
        const isNew = ({ id }: TransactionRow) => !!charged.get(id)?.some((charge) => !isKnown(id, charge));
        return (row) => lockOf(row) ?? (isNew(row) ? 'changed' : null);
      },
    };
  }

  /** Reads a movement that is to be charged again, so that it tells who else charges its money. */
  async readToCharge(id: Id, value?: Money): Promise<Settled> {
    const rows = (await beforeSave(this.relatives.read([id]))).map(shownRow);
    if (!rows.length) throw new HttpErrorResponse({ status: 404 });
    // Less than the whole still leaves the rest to be paid.
    const asked = rows.map((row) => ({
      ...row,
      value: Math.abs(value ?? 0) > Math.abs(row.value) ? value! : row.value,
    }));
    // What is pending already counts as if it had been paid, so it is settled like what is unpaid.
    const [unpaid] = settled(asked.map(asUnpaid), await this.relativesOf(asked));
    return { ...unpaid, paymentStatus: rows[0].paymentStatus, value: value ?? unpaid.value };
  }

  private async read(shown: Shown, value?: Money): Promise<Settled> {
    const present = await this.readToCharge(shown.id, value).catch((error: unknown) => {
      if (errorStatus(error) === 404) this.recordChanges.announce(['movement']);
      throw error;
    });
    const [before, now] = [shown, present].map((one) => JSON.stringify([one.value, statusOf(one, this.globalVars)]));
    // The user may cancel now, and no write would tell the lists of what somebody else has done.
    if (before !== now) this.recordChanges.announce(['movement']);
    if (present.paymentStatus !== shown.paymentStatus) throw new Refused('module.accounting.changed_meanwhile');
    return present;
  }

  /** Finds the movements with which too much would count if all of them were paid, and who else charges their money. */
  private async chargedElsewhere(rows: Rows): Promise<ReadonlyMap<Id, Counted[]>> {
    return countedTwice(rows, await this.relativesOf(rows));
  }

  private relativesOf(rows: Rows): Promise<Counted[]> {
    return this.relatives.of(rows.map(asUnpaid), (ids) => beforeSave(this.relatives.read(ids)));
  }

  /** The bank collects whatever is in a remittance that the club has not confirmed yet. */
  private remittanceNote({ sepaId, paymentStatus }: Shown): string | false {
    return !!sepaId && paymentStatus === 'PENDING' && this.translate.instant('module.accounting.in_open_remittance');
  }

  private paidTwiceNote(movement: Shown): string | false {
    const note = this.chargesNote(countedElsewhere(movement));
    const { rest } = settlementOf(movement);
    if (!note || !rest || rest === movement.value) return note;
    const action = this.translate.instant(rowActions.manageUnpayTransaction.text);
    return `${note} ${this.translate.instant('module.accounting.collect_rest', { amount: this.money(rest), action })}`;
  }

  private chargesNote(charges: Settlement['charges']): string | false {
    const movements = charges
      .map(({ date, value, paymentStatus }) => [
        this.dates.getLocalDate(movementDay(date), 'string', 'L'),
        this.money(value),
        this.translate.instant(`module.accounting.${paymentStatus}`),
      ])
      .map((one) => one.join(', '))
      .join('; ');
    return !!movements && this.translate.instant('module.accounting.charged_with', { movements });
  }

  /** A row's menu offers no other way to set a status than its form. */
  private editNote(): string {
    const action = this.translate.instant('global.common.edit');
    return this.translate.instant('module.accounting.remittance_leaves_out_way', { action });
  }

  /** Returns why no remittance would collect some of the movements if they got the status, or "". */
  collectionNote(
    movements: readonly (MovementState & Pick<TransactionRecord, 'value'>)[],
    status: string | null,
  ): string {
    if (status === 'NOTPAID' && movements.some(leavesRemittances)) return this.translate.instant(leftOutOfRemittances);
    if (status !== 'PENDING' || !movements.some(hasComeBack)) return '';
    const action = this.translate.instant(rowActions.manageUnpayTransaction.text);
    return this.translate.instant('module.accounting.remittance_keeps', { action });
  }

  private money(value: Money): string {
    return this.globalVars.getFormattedStringMoney(value);
  }
}
