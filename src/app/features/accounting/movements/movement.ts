import type { Injector } from '@angular/core';
import { dayOf } from '@core/days/dates';
import { fullNameOf } from '@core/people';
import type { Day, DayZ, Id, Instant, TransactionRecord, TransactionRow } from '@core/records';
import { accountingRoles } from '@core/rights';
import { outcomeFor } from '@shared/feedback/outcome-for';

/** Writes a day as the platform stores it. */
export const stampOf = (day: Day): DayZ => `${day}T00:00:00.000+00:00`;

/**
 * Reads a movement's date. Read in local time, midnight UTC would be the day before west of Greenwich. What is no date has no
 * day, since one such movement must not keep the others from being listed.
 */
export const movementDay = (date: DayZ): Day => (date ? (new Date(date).toJSON()?.slice(0, 10) ?? '') : date);

/** Reads a payment date. Older ones hold the instant of local midnight instead of midnight UTC. */
export function paymentDay(date: DayZ | Instant | null | undefined): Day | null {
  if (!date) return null;
  return Date.parse(date) % 86_400_000 === 0 ? movementDay(date) : dayOf(date);
}

/** Returns a row as the lists show it: its dates are calendar days, and people have their surnames. */
export function shownRow(row: TransactionRow): TransactionRow {
  return {
    ...row,
    date: movementDay(row.date),
    paymentDate: paymentDay(row.paymentDate),
    user_firstName: nameOf(row.user_firstName, row.user_lastName, row.user_secondSurname, row.user_userType?.type),
    payUser_firstName: nameOf(
      row.payUser_firstName,
      row.payUser_lastName,
      row.payUser_secondSurname,
      row.payUser_userType?.type,
    ),
  };
}

type Text = string | null | undefined;

/**
 * Many members have the same first name and first surname, and their equal dues would look like one that was charged twice.
 * The last name of a client or a provider only says which of the two it is.
 */
function nameOf(firstName: Text, lastName: Text, secondSurname: Text, type?: string): string | null {
  if (!firstName) return null;
  if (type !== 'NOR' || !lastName || firstName.includes(` ${lastName}`)) return firstName;
  return fullNameOf({ firstName, lastName, secondSurname });
}

/** Whether a movement needs a new payer with another holder. One who is not the former holder was chosen, and stays. */
export const losesPayer = (
  { userId, payUserId, value }: Partial<Pick<TransactionRecord, 'userId' | 'payUserId' | 'value'>>,
  holder: Id | null,
): boolean => value! > 0 && !!holder && holder !== userId && (!payUserId || payUserId === userId);

/** The texts for an action that fails. Where there was no answer, the movements tell whether it was carried out. */
export const actionErrors = (injector: Injector) => ({
  409: 'module.accounting.change_refused',
  unanswered: outcomeFor(injector, '/admin/accounting/transactions/all', accountingRoles),
});

/** The texts for a save that fails. */
export const saveErrors = (injector: Injector) => ({
  ...actionErrors(injector),
  default: 'module.accounting.create_transaction_error',
});
