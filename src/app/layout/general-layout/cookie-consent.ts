import { dayOf } from '@core/dates';

/** The stored cookie consent. Only the status is read; the day is informative. */
export interface CookieConsent {
  status: 'declined' | 'accepted';
  expires: string;
}

/** The default until the visitor accepts. It expires in two years, formatted as "MM.DD.YYYY". */
export function declinedConsent(today = new Date()): CookieConsent {
  const [year, month, date] = dayOf(yearsLater(today, 2)).split('-');
  return { status: 'declined', expires: [month, date, year].join('.') };
}

/** Expires a year from today, at midnight. */
export function acceptedConsent(today = new Date()): CookieConsent {
  return { status: 'accepted', expires: yearsLater(today, 1).toISOString() };
}

function yearsLater(date: Date, years: number): Date {
  return new Date(date.getFullYear() + years, date.getMonth(), date.getDate());
}
