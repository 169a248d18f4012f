import { copiesIn } from '@features/accounting/shared/movement-copies';
import { accountTakes, methodOf } from '@core/payment-methods';
import type { Id, SavingRecord, TransactionRecord, TransactionRow, TransactionStatus } from '@core/records';
import { shownRow } from './movement';

/**
 * What a movement allows, for its menu, the edit form and the actions on many movements. Each function returns the
 * reason of a refusal, or null.
 */
export type Lock =
  | 'card'
  | 'neobank'
  | 'remittance'
  | 'internal'
  | 'voided'
  | 'same'
  | 'unpaid'
  | 'expense'
  | 'account'
  | 'payer'
  | 'changed';

/** The reasons in words. Someone may also have deleted a movement meanwhile. */
export const lockTexts: Record<Lock | 'missing', string> = {
  card: 'module.accounting.lock_card',
  neobank: 'module.accounting.lock_neobank',
  remittance: 'module.accounting.lock_remittance',
  internal: 'module.accounting.INT',
  voided: 'module.accounting.VOIDED',
  same: 'global.state.already_so',
  unpaid: 'module.accounting.lock_unpaid',
  expense: 'module.accounting.expenses',
  account: 'module.accounting.lock_account',
  payer: 'module.accounting.SEPANOPAYER',
  changed: 'module.accounting.lock_changed',
  missing: 'module.accounting.lock_missing',
};

export type MovementState = Pick<TransactionRecord, 'paymentMethod' | 'paymentStatus' | 'sepaId'>;

const isSettled = ({ paymentStatus }: MovementState) => ['PAID', 'PENDINGCONFIRM', 'CONFIRM'].includes(paymentStatus);

const isAtNeobank = (movement: MovementState) => movement.paymentMethod === 'GBT' && isSettled(movement);

/** Guards the amount, the account, the method, the people and the dates. */
export function moneyLock(movement: MovementState): Lock | null {
  const { paymentMethod, paymentStatus, sepaId } = movement;
  if (methodOf(paymentMethod).isCard && paymentStatus === 'PAID') return 'card';
  if (isAtNeobank(movement)) return 'neobank';
  if (paymentMethod === 'INT') return 'internal';
  return sepaId ? 'remittance' : null;
}

export const conceptLock = ({ paymentMethod }: MovementState): Lock | null =>
  paymentMethod === 'INT' ? 'internal' : null;

/** Guards the status in a form. */
export function statusLock(movement: MovementState): Lock | null {
  if (methodOf(movement.paymentMethod).isCard) return 'card';
  if (isAtNeobank(movement)) return 'neobank';
  return movement.paymentStatus === 'VOIDED' ? 'voided' : null;
}

/** Guards the two statuses that a movement's menu sets. Only its bank can pay a neobank movement. */
export function menuStatusLock({ paymentMethod }: MovementState, status: TransactionStatus): Lock | null {
  if (methodOf(paymentMethod).isCard) return 'card';
  return paymentMethod === 'GBT' && status === 'PAID' ? 'neobank' : null;
}

/** Guards the status against an action on many movements, which nobody checks one by one. */
export function bulkStatusLock(movement: MovementState, status: TransactionStatus): Lock | null {
  const { paymentMethod, paymentStatus, sepaId } = movement;
  if (paymentStatus === 'VOIDED') return 'voided';
  if (paymentMethod === 'INT') return 'internal';
  if (paymentMethod === 'DOM' && sepaId) return 'remittance';
  if (isAtNeobank(movement)) return 'neobank';
  const lock = status === 'PENDING' ? statusLock(movement) : menuStatusLock(movement, status);
  return lock ?? (paymentStatus === status ? 'same' : null);
}

const shownFields = [
  ...(['concept', 'description', 'value', 'date', 'paymentDate', 'paymentStatus', 'paymentMethod', 'sepaId'] as const),
  ...(['user_id', 'payUser_id', 'savingId', 'seasonId', 'teamId'] as const),
  ...(['sportSection_name', 'accountingCategory_name'] as const),
];

/** What a row tells of its movement and, in the second place, of the copies by which it has been charged again. */
function toldOf(row: TransactionRow): [string, Id[]] {
  const shown = shownRow(row);
  const copies = copiesIn(row).filter(({ paymentStatus }) => paymentStatus !== 'VOIDED');
  return [JSON.stringify(shownFields.map((field) => shown[field] ?? null)), copies.map(({ id }) => id)];
}

/** Guards movements that somebody else has changed or charged again since the user selected their rows. */
export function changeLock(selected: readonly TransactionRow[]): (movement: TransactionRow) => Lock | null {
  const told = new Map(selected.map((row) => [row.id, toldOf(row)]));
  return (movement) => {
    const [known, knownCopies] = told.get(movement.id)!;
    const [present, copies] = toldOf(movement);
    return known === present && copies.every((id) => knownCopies.includes(id)) ? null : 'changed';
  };
}

export function removalLock(movement: MovementState): Lock | null {
  if (movement.sepaId) return 'remittance';
  if (!isSettled(movement)) return null;
  if (methodOf(movement.paymentMethod).isCard) return 'card';
  if (movement.paymentMethod === 'INT') return 'internal';
  return movement.paymentMethod === 'GBT' ? 'neobank' : null;
}

/** Whether movements with the method may go into the account. */
export function takesMethod(saving: SavingRecord, code: TransactionRecord['paymentMethod'] | null): boolean {
  const { isCollected, needsIban } = methodOf(code);
  return !isCollected || (accountTakes(saving, code) && (!needsIban || !!saving.IBAN));
}
