import { dayOf } from '@core/dates';

/** The stored cookie consent. Only the status is read; the day is informative. */
export interface CookieConsent {
  status: 'declined' | 'accepted';
  expires: string;
}

/** Until the visitor answers: two years, written "MM.DD.YYYY". */
export function declinedConsent(today = new Date()): CookieConsent {
  const [year, month, date] = dayOf(yearsLater(today, 2)).split('-');
  return { status: 'declined', expires: [month, date, year].join('.') };
}

/** A year from today's midnight. */
export function acceptedConsent(today = new Date()): CookieConsent {
  return { status: 'accepted', expires: yearsLater(today, 1).toISOString() };
}

function yearsLater(date: Date, years: number): Date {
  return new Date(date.getFullYear() + years, date.getMonth(), date.getDate());
}
