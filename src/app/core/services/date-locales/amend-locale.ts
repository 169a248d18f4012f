import dayjs from 'dayjs/esm';

/** Matches a date pattern in which the month's name follows the day. */
const monthAfterDay = /Do?\.?\s+MMM/;

/**
 * Names the months of a language in which they change within a date. The date library takes a function for such
 * names, and reads `s` (standalone) and `f` (within a date) when it parses.
 */
export function monthNames(names: string, withinDate: (name: string, index: number) => string) {
  const s = names.split(' ');
  const f = s.map(withinDate);
  const nameOf = (date: dayjs.Dayjs, pattern: string) => (monthAfterDay.test(pattern) ? f : s)[date.month()];
  return Object.assign(nameOf, { s, f });
}

/** Replaces one of the library's locales with a copy that has the changes. */
export function amendLocale(base: { name: string; formats?: object }, changes: object, formats: object = {}) {
  const locale = { ...base, ...changes, formats: { ...base.formats, ...formats } };
  // The last argument registers the locale without making it the global one.
  dayjs.locale(locale as unknown as ILocale, undefined, true);
  return locale;
}
