import type { TransactionStatus } from '@core/records';
import type { WaitingQuestion } from '@shared/dialogs/confirm-dialog/confirm-questions';

/** The entries of the selection's menu that set a status, by their keys. */
export const statusActions: Record<
  string,
  { status: TransactionStatus; question: WaitingQuestion; text: string } | undefined
> = {
  mark_as_paid: { status: 'PAID', question: 'mark-as-paid', text: 'module.accounting.paid_transactions' },
  mark_as_unpaid: { status: 'NOTPAID', question: 'mark-as-unpaid', text: 'module.accounting.not_paid_transactions' },
  mark_as_pending: { status: 'PENDING', question: 'mark-as-pending', text: 'module.accounting.pending_transactions' },
};
