/*
 * Decides which actions a movement's menu offers beside "edit", and holds the text, icon and
 * confirmation question of each. `actionsOf` checks the movement's method, status and locks, then
 * returns the events that pass. A new `MovementEvent` needs an entry both in `rowActions` and in
 * the conditions, and the compiler insists on both.
 */
import type { ConfirmType } from '@shared/dialogs/confirm-dialog/confirm-types';
import type { MovementEvent } from '../../accounting.service';
import { menuStatusLock, removalLock } from '../locks';
import type { MovementState } from '../locks';

/** The entries of a movement's menu, in order. Those that settle it stand before "edit". */
export const rowActions = {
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
  deleteTransaction: { text: 'global.button.remove', icon: 'fas fa-trash', question: 'delete-transaction' },
} satisfies Record<MovementEvent, { text: string; icon: string; question: ConfirmType }>;

/**
 * Only membership counts here: the menu puts these before "edit", while their order among
 * themselves comes from `rowActions`.
 */
export const settlingActions: readonly MovementEvent[] = [
  'confirmTransaction',
  'sendConfirmTransaction',
  'sendConfirmTransactionMail',
];

/** Returns the actions that a movement offers beside "edit". */
export function actionsOf(movement: MovementState): MovementEvent[] {
  const { paymentMethod: method, paymentStatus: status } = movement;
  const isNeobank = method === 'GBT';
  // The conditions are independent, so several can hold at once. A `GBT` movement in
  // `PENDINGCONFIRM` offers the confirmation mail, `manageUnpayTransaction` and
  // `cancelTransaction`, plus whatever the locks allow.
  const conditions: Record<MovementEvent, boolean> = {
    confirmTransaction: status !== 'PAID' && !menuStatusLock(movement, 'PAID'),
    sendConfirmTransaction: isNeobank && status === 'PENDING',
    sendConfirmTransactionMail: isNeobank && status === 'PENDINGCONFIRM',
    unpayTransaction: status !== 'NOTPAID' && !menuStatusLock(movement, 'NOTPAID'),
    manageUnpayTransaction: status !== 'PAID',
    cancelTransaction: isNeobank && (status === 'PENDINGCONFIRM' || status === 'CONFIRM'),
    deleteTransaction: !removalLock(movement),
  };
  // Filtering the keys of `rowActions`, not those of `conditions`, gives the menu its order.
  // `Object.keys` is typed as `string[]`, hence the cast.
  return (Object.keys(rowActions) as MovementEvent[]).filter((event) => conditions[event]);
}
