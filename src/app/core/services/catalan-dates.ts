import dayjs from 'dayjs/esm';
import catalan from 'dayjs/esm/locale/ca';

/** Matches a date pattern in which the month's name follows the day. */
const monthAfterDay = /Do?\s+MMM/;

/**
 * Within a date, a Catalan month carries its preposition: "21 de desembre", "3 d'abril". The date library takes a
 * function for such names, and reads `s` (standalone) and `f` (within a date) when it parses.
 */
function monthNames(names: string) {
  const s = names.split(' ');
  const f = s.map((name) => (/^[ao]/.test(name) ? `d'${name}` : `de ${name}`));
  const nameOf = (date: dayjs.Dayjs, pattern: string) => (monthAfterDay.test(pattern) ? f : s)[date.month()];
  return Object.assign(nameOf, { s, f });
}

/** Replaces the library's Catalan locale, whose months are capitalised and lack the preposition. */
const locale = {
  ...catalan,
  months: monthNames('gener febrer març abril maig juny juliol agost setembre octubre novembre desembre'),
  monthsShort: monthNames('gen. febr. març abr. maig juny jul. ag. set. oct. nov. des.'),
};
// The last argument registers the locale without making it the global one.
dayjs.locale(locale as unknown as ILocale, undefined, true);

export default locale;
