import type { TransactionChanges, TransactionRecord, TransactionStatus } from '@core/records';
import { isCard, isPaidByCard } from '../movement';

type Movement = Pick<TransactionRecord, 'paymentMethod' | 'paymentStatus' | 'sepaId' | 'value'>;

export type BulkField =
  | 'concept'
  | 'value'
  | 'savingId'
  | 'teamId'
  | 'categoryId'
  | 'userId'
  | 'payUserId'
  | 'description'
  | 'paymentStatus'
  | 'paymentMethod'
  | 'date'
  | 'paymentDate';

/** Returns whether a quick action may put the movement into a status. Only its bank can pay a neobank movement. */
export function takesStatus(movement: Movement, status: TransactionStatus): boolean {
  const { paymentMethod: method, sepaId } = movement;
  if (isCard(movement) || method === 'INT' || (method === 'DOM' && sepaId)) return false;
  return method !== 'GBT' || status !== 'PAID';
}

export function isRemovable(movement: Movement): boolean {
  const isPaidInternally = movement.paymentMethod === 'INT' && movement.paymentStatus === 'PAID';
  return !movement.sepaId && !isPaidByCard(movement) && !isPaidInternally;
}

/** Returns whether a field of the movement may be set together with that of others. */
export function takesEdit(movement: Movement, field: BulkField): boolean {
  const isInternal = movement.paymentMethod === 'INT';
  const isOpen = !movement.sepaId && !isInternal && !isPaidByCard(movement);
  switch (field) {
    case 'teamId':
    case 'categoryId':
    case 'description':
      return true;
    case 'concept':
      return !isInternal;
    case 'payUserId':
      return isOpen && movement.value > 0;
    case 'paymentStatus':
      return movement.paymentStatus !== 'VOIDED' && !isPaidByCard(movement);
    case 'paymentDate':
      return isOpen && movement.paymentStatus === 'PAID';
    default:
      return isOpen;
  }
}

// The server may need the fields that these two repeat, so they must come from a freshly read movement.

export function statusBody({ savingId, seasonId, value }: TransactionRecord, paymentStatus: TransactionStatus) {
  return { paymentStatus, savingId, seasonId, value } satisfies TransactionChanges;
}

export function editBody({ date, savingId, paymentStatus }: TransactionRecord, changes: TransactionChanges) {
  return { date, savingId, paymentStatus, ...changes } satisfies TransactionChanges;
}
