import { toMinor } from '@core/money';
import type { Id, Money, NewTransaction, TransactionChanges, TransactionRecord } from '@core/records';
import { movementRule, onPayDay } from '@core/days/recurrence';
import type { Coin } from '@core/services/clubs.service';
import { paymentDay, stampOf } from '../movement';
import { lockedFields, offersMail } from './edit-rules';
import type { Draft, EditState, Field } from './edit-rules';

type Optional = 'teamId' | 'categoryId' | 'billId';

/** Returns the optional ids that are set. One that the user has cleared is sent as null, or the stored one would stay. */
export function optionalIds(
  values: Record<Optional, Id | null>,
  stored?: TransactionRecord | null,
): TransactionChanges {
  const names = (['teamId', 'categoryId', 'billId'] as const).filter((name) => values[name] || stored?.[name]);
  return Object.fromEntries(names.map((name) => [name, values[name] || null]));
}

/** Returns the amount with its sign. */
export const amountOf = ({ transactionType, value }: Draft, coin: Coin): Money =>
  toMinor(transactionType === 1 ? value! : -value!, coin);

/** Returns the fields that every body has. The form must be valid. */
function commonBody(state: EditState, coin: Coin): Omit<TransactionChanges, 'recurrent'> {
  const { draft, isRawForm } = state;
  const { concept, savingId, seasonId, sectionId, userId, payUserId, paymentStatus, paymentMethod } = draft;
  const hasPaymentDate = paymentStatus === 'PAID' && !draft.recurrent && draft.paymentDate;
  const values = {
    ...{ concept, savingId, seasonId, sectionId, userId, paymentStatus, paymentMethod },
    value: amountOf(draft, coin),
    date: stampOf(draft.date!),
    payUserId: isRawForm ? (payUserId ?? userId) : payUserId,
    description: draft.description ?? '',
    ...(hasPaymentDate && { paymentDate: stampOf(draft.paymentDate!) }),
  };
  const locked = lockedFields(state);
  const sent = Object.entries(values).filter(([field]) => isRawForm || !locked.has(field as Field));
  return { ...Object.fromEntries(sent), ...optionalIds(draft) };
}

export function createBody(state: EditState, coin: Coin): NewTransaction {
  const { draft } = state;
  const body = { ...commonBody(state, coin), sendMail: draft.sendMail && offersMail(draft) };
  if (!draft.recurrent) return body;
  const end = draft.endType === 'date' ? { until: draft.endDate! } : { count: draft.endTimes };
  const series = { start: onPayDay(draft.date!, draft.dayPay), interval: draft.times, ...end };
  return { ...body, recurrence: movementRule(series) };
}

/** `stored` is the movement that is changed or copied. */
export function copyBody(state: EditState, coin: Coin, stored: TransactionRecord): TransactionChanges {
  // An expense has no payer. One who is left out would stay.
  const dropsPayer = state.draft.transactionType === 0 && stored.value > 0;
  return { ...commonBody(state, coin), recurrent: false, ...(dropsPayer && { payUserId: null }) };
}

export function updateBody(state: EditState, coin: Coin, stored: TransactionRecord): TransactionChanges {
  const { draft } = state;
  const body = { ...copyBody(state, coin, stored), ...optionalIds(draft, stored) };
  // Choosing a card method resets the status and locks it. Without it the movement would count as paid by card.
  if (draft.paymentStatus !== stored.paymentStatus) body.paymentStatus = draft.paymentStatus!;
  // An older payment date may read as another day in this time zone, so an untouched one goes back as it came.
  if (body.paymentDate && draft.paymentDate === paymentDay(stored.paymentDate)) body.paymentDate = stored.paymentDate;
  return body;
}
