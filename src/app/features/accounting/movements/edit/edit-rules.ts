import { dayOf } from '@core/days/dates';
import { toMajor } from '@core/money';
import { incomeOnlyMethods, methodOf, methodsOfSomeClubs } from '@core/payment-methods';
import type { Day, Id, PaymentMethodCode, SavingRecord, TransactionRecord, TransactionStatus } from '@core/records';
import { Refused } from '@core/requests/api-error';
import type { Coin } from '@core/services/clubs.service';
import { conceptLock, moneyLock, statusLock, takesMethod } from '../locks';
import { movementDay, paymentDay } from '../movement';

/** 0 is an expense, 1 an income. */
export type TransactionType = 0 | 1;

/** The values of the edit form. `value` is in whole currency units and has no sign. */
export interface Draft {
  concept: string;
  transactionType: TransactionType | null;
  value: number | null;
  savingId: Id | null;
  seasonId: Id | null;
  sectionId: Id | null;
  teamId: Id | null;
  categoryId: Id | null;
  userId: Id | null;
  payUserId: Id | null;
  description: string;
  recurrent: boolean;
  dayPay: number;
  /** The interval in months. */
  times: number;
  endType: 'date' | 'times' | null;
  endDate: Day | null;
  endTimes: number;
  paymentStatus: TransactionStatus | null;
  paymentMethod: PaymentMethodCode | null;
  date: Day | null;
  paymentDate: Day | null;
  sendMail: boolean;
  billId: Id | null;
}

export type Field = keyof Draft;

export interface EditState {
  draft: Draft;
  /** The fields that the stored movement locks for as long as the form is open. */
  fixed: readonly Field[];
  /** Choosing another method can lift this lock. */
  isStatusLocked: boolean;
  /** The body also carries the locked fields. */
  isRawForm: boolean;
  /** The method last chosen in the form, apart from STR. It decides which accounts and people are needed. */
  chosenMethod: PaymentMethodCode | null;
  disabledMethods: readonly PaymentMethodCode[];
  /** Until somebody chooses a payer, the holder pays, unless that is a child. */
  isPayerChosen: boolean;
  /** Who may pay for the holder. Null until they are known of a new one. */
  tutors: readonly Id[] | null;
}

const moneyFields: Field[] = ['transactionType', 'paymentMethod', 'savingId', 'date', 'value', 'userId', 'payUserId'];

const emptyDraft: Draft = {
  concept: '',
  transactionType: null,
  value: 0,
  savingId: null,
  seasonId: null,
  sectionId: null,
  teamId: null,
  categoryId: null,
  userId: null,
  payUserId: null,
  description: '',
  recurrent: false,
  dayPay: 1,
  times: 1,
  endType: null,
  endDate: null,
  endTimes: 1,
  paymentStatus: null,
  paymentMethod: null,
  date: null,
  paymentDate: null,
  sendMail: false,
  billId: null,
};

export function newState(presets: Partial<Draft> = {}): EditState {
  const draft = { ...emptyDraft, ...presets };
  const isPayerChosen = !!draft.payUserId && draft.payUserId !== draft.userId;
  const locks = { fixed: [], isStatusLocked: false, isRawForm: false };
  return { draft, ...locks, chosenMethod: null, disabledMethods: [], isPayerChosen, tutors: [] };
}

/** Returns the state in which a stored movement opens, for editing it or for making a pending copy of it. */
export function storedState(stored: TransactionRecord, coin: Coin, isCopy = false): EditState {
  const { concept, savingId, seasonId, sectionId, teamId, categoryId, userId, billId, paymentMethod } = stored;
  const isIncome = stored.value > 0;
  const state = newState({
    ...{ concept, savingId, seasonId, sectionId, teamId, categoryId, userId, billId, paymentMethod },
    transactionType: isIncome ? 1 : 0,
    value: toMajor(Math.abs(stored.value), coin) || null,
    payUserId: isIncome ? stored.payUserId : null,
    description: stored.description ?? '',
    paymentStatus: isCopy ? 'PENDING' : stored.paymentStatus,
    date: movementDay(stored.date),
    paymentDate: isCopy ? null : paymentDay(stored.paymentDate),
  });
  const disabledMethods = isIncome ? [] : incomeOnlyMethods.filter((code) => code !== 'GBT');
  if (!isCopy) return { ...state, disabledMethods, ...locksOf(stored) };
  const { isCard, isSettledOutside } = methodOf(paymentMethod);
  return { ...state, disabledMethods, isStatusLocked: isSettledOutside, isRawForm: isCard };
}

export function locksOf(stored: TransactionRecord): Pick<EditState, 'fixed' | 'isStatusLocked' | 'isRawForm'> {
  const fixed: Field[] = moneyLock(stored) ? [...moneyFields, 'paymentDate'] : [];
  if (conceptLock(stored)) fixed.push('concept');
  const isStatusLocked = !!statusLock(stored);
  return { fixed, isStatusLocked, isRawForm: isStatusLocked || fixed.length > 0 };
}

/**
 * Refuses to change the money or the status of a movement that somebody else has settled or locked since its form was
 * opened. `shown` is the status in the form. Whoever changes the status itself has seen the present one.
 */
export function checkMoney(changes: object, present: TransactionRecord, shown: TransactionStatus | null): void {
  const setsStatus = 'paymentStatus' in changes;
  // Another method would lift this lock, and is checked with the money.
  if (setsStatus && !('paymentMethod' in changes) && statusLock(present)) {
    throw new Refused('module.accounting.change_refused');
  }
  const setsMoney = moneyFields.some((field) => field in changes);
  if ((setsMoney || 'paymentDate' in changes) && !setsStatus && present.paymentStatus !== shown) {
    throw new Refused('module.accounting.changed_meanwhile');
  }
  if (setsMoney && moneyLock(present)) throw new Refused('module.accounting.change_refused');
}

export function lockedFields({ draft, fixed, isStatusLocked }: EditState): Set<Field> {
  const { recurrent, endType } = draft;
  const conditions: Partial<Record<Field, boolean>> = {
    payUserId: draft.transactionType === 0,
    paymentStatus: isStatusLocked,
    paymentDate: recurrent || draft.paymentStatus !== 'PAID',
    dayPay: !recurrent,
    times: !recurrent,
    endType: !recurrent,
    endDate: !recurrent || endType !== 'date',
    endTimes: !recurrent || endType !== 'times',
  };
  return new Set([...fixed, ...(Object.keys(conditions) as Field[]).filter((field) => conditions[field])]);
}

export function needsPeople({ draft: { paymentMethod }, chosenMethod }: EditState): boolean {
  const { isCard, isCollected } = methodOf(paymentMethod);
  return (isCollected && !isCard) || chosenMethod === 'RDS';
}

/** For a child somebody has to be chosen: a debit without an account would miss its remittance. */
export const needsPayer = ({ draft, tutors }: EditState): boolean =>
  draft.transactionType !== 0 && !!draft.userId && (!tutors || tutors.length > 0);

/** Returns the state once the tutors of a new holder are known. */
export const withTutors = (state: EditState, tutors: readonly Id[]): EditState => withPayer({ ...state, tutors });

/** The holder pays if nobody else is to be chosen. */
function withPayer(state: EditState): EditState {
  const { transactionType, payUserId, userId } = state.draft;
  const isOpen = transactionType !== 0 && !payUserId && !needsPayer(state);
  return isOpen ? patched(state, { payUserId: userId }) : state;
}

export function offersMail({ recurrent, paymentMethod, paymentStatus }: Draft): boolean {
  return !recurrent && paymentMethod === 'GBT' && paymentStatus === 'PENDING';
}

/** `configured` lists the codes of the club's payment configuration, whether they are switched on or not. */
export function methodsOffered(configured: string[], stored: TransactionRecord | null): PaymentMethodCode[] {
  const wasCard = methodOf(stored?.paymentMethod).isCard;
  const keepsOutside = wasCard || stored?.paymentMethod === 'GBT';
  const outside = methodsOfSomeClubs.filter((code) => keepsOutside || configured.includes(code));
  return [...(wasCard ? (['STR'] as const) : []), 'DOM', 'TRA', 'CAS', ...outside];
}

/** Presets the day of a payment: that of the movement, or today for one that is paid early. */
function paidBy(date: Day | null): Day | null {
  const today = dayOf(new Date());
  return date && date > today ? today : date;
}

/** Returns the state after the user has changed a field. `state.draft` already holds the new value. */
export function afterChange(state: EditState, field: Field, savings: readonly SavingRecord[]): EditState {
  const { draft } = state;
  const isPaidOnce = !draft.recurrent && draft.paymentStatus === 'PAID';
  switch (field) {
    case 'transactionType':
      return afterType(state);
    case 'paymentMethod':
      return afterMethod(state, savings);
    case 'userId':
      return {
        ...patched(state, { payUserId: state.isPayerChosen ? draft.payUserId : null }),
        tutors: draft.userId ? null : [],
      };
    case 'payUserId':
      return { ...state, isPayerChosen: !!draft.payUserId };
    case 'paymentStatus':
      return patched(state, { paymentDate: isPaidOnce ? (draft.paymentDate ?? paidBy(draft.date)) : null });
    case 'date':
      return isPaidOnce ? patched(state, { paymentDate: draft.paymentDate ?? paidBy(draft.date) }) : state;
    case 'seasonId':
    case 'sectionId':
      // A team belongs to one season and one section.
      return patched(state, { teamId: null });
    default:
      return state;
  }
}

function afterType(state: EditState): EditState {
  const { transactionType, paymentMethod } = state.draft;
  if (transactionType === 1) return { ...withPayer(state), disabledMethods: [] };
  const changes = { payUserId: null, paymentMethod: methodOf(paymentMethod).isCollected ? null : paymentMethod };
  return { ...patched(state, changes), disabledMethods: incomeOnlyMethods, isPayerChosen: false };
}

/** The statuses that become PENDING when a method is chosen whose payments are settled elsewhere. */
const resetBy: Partial<Record<PaymentMethodCode, Draft['paymentStatus'][]>> = {
  STR: ['PAID'],
  RDS: ['PAID', 'NOTPAID', null],
  GBT: ['PAID', null],
};

function afterMethod(state: EditState, savings: readonly SavingRecord[]): EditState {
  const { paymentMethod: method, paymentStatus, savingId } = state.draft;
  const reset = method ? resetBy[method] : undefined;
  const saving = savings.find(({ id }) => id === savingId);
  const dropsAccount = method !== 'DOM' && saving && !takesMethod(saving, method);
  return {
    ...patched(state, {
      ...(reset?.includes(paymentStatus) && { paymentStatus: 'PENDING', paymentDate: null }),
      ...(dropsAccount && { savingId: null }),
    }),
    isStatusLocked: !!reset,
    chosenMethod: method === 'STR' ? state.chosenMethod : method,
  };
}

const patched = (state: EditState, changes: Partial<Draft>): EditState => ({
  ...state,
  draft: { ...state.draft, ...changes },
});
