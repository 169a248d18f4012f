import type { TransactionRecord } from '@core/records';
import type { ConfirmType } from '@shared/dialogs/confirm-dialog/confirm-types';
import type { MovementEvent } from '../../accounting.service';
import { isCard } from '../movement';
import type { Payment } from '../movement';

export type MovementState = Payment & Pick<TransactionRecord, 'sepaId'>;

/** The entries that follow "edit" in a movement's menu, in order. */
export const rowActions = {
  deleteTransaction: { text: 'global.button.remove', icon: 'fas fa-trash', question: 'delete-transaction' },
  confirmTransaction: { text: 'module.accounting.confirm-pay', icon: 'fas fa-check', question: 'confirm-transaction' },
  sendConfirmTransaction: {
    text: 'module.accounting.send-pay-confirmation',
    icon: 'fas fa-check',
    question: 'send-confirm-transaction',
  },
  sendConfirmTransactionMail: {
    text: 'module.accounting.send-confirmation-mail-pay',
    icon: 'fas fa-check',
    question: 'send-confirm-mail-transaction',
  },
  unpayTransaction: { text: 'module.accounting.un-paid', icon: 'fas fa-xmark', question: 'unpay-transaction' },
  manageUnpayTransaction: {
    text: 'module.accounting.manage-un-paid',
    icon: 'fas fa-pen-to-square',
    question: 'manage-unpay-transaction',
  },
  cancelTransaction: {
    text: 'module.accounting.cancel-transaction',
    icon: 'fas fa-right-left',
    question: 'cancel-transaction',
  },
} satisfies Record<MovementEvent, { text: string; icon: string; question: ConfirmType }>;

const offered = (conditions: Partial<Record<MovementEvent, boolean>>) =>
  (Object.keys(rowActions) as MovementEvent[]).filter((event) => conditions[event]);

/** Returns the actions of a table row. */
export function actionsOfRow(movement: MovementState): MovementEvent[] {
  const { paymentMethod: method, paymentStatus: status, sepaId } = movement;
  const isNeobank = method === 'GBT';
  const isAwaited = status === 'PENDINGCONFIRM' || status === 'CONFIRM';
  const isSettledElsewhere = (isCard(movement) || isNeobank || method === 'INT') && (status === 'PAID' || isAwaited);
  return offered({
    deleteTransaction: !sepaId && !isSettledElsewhere,
    confirmTransaction: !isCard(movement) && !isNeobank && status !== 'PAID',
    sendConfirmTransaction: isNeobank && status === 'PENDING',
    sendConfirmTransactionMail: isNeobank && status === 'PENDINGCONFIRM',
    unpayTransaction: !isCard(movement) && status !== 'NOTPAID',
    manageUnpayTransaction: status !== 'PAID',
    cancelTransaction: isNeobank && isAwaited,
  });
}

/** Returns the actions of a parent or child movement in a row's detail panel. */
export function actionsOfRelated({ paymentMethod, paymentStatus: status, sepaId }: MovementState): MovementEvent[] {
  const isProcessor = paymentMethod === 'STR';
  return offered({
    deleteTransaction: !sepaId && !(isProcessor && status === 'PAID'),
    confirmTransaction: !isProcessor && status !== 'PAID',
    unpayTransaction: !isProcessor && status !== 'NOTPAID',
    manageUnpayTransaction: status !== 'PAID',
  });
}
