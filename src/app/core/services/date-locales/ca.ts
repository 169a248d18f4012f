import catalan from 'dayjs/esm/locale/ca';
import { amendLocale, monthNames } from './amend-locale';

/** Within a date, a month carries its preposition: "21 de desembre", "3 d'abril". */
const withPreposition = (name: string) => (/^[ao]/.test(name) ? `d'${name}` : `de ${name}`);

export default amendLocale(catalan, {
  months: monthNames(
    'gener febrer març abril maig juny juliol agost setembre octubre novembre desembre',
    withPreposition,
  ),
  monthsShort: monthNames('gen. febr. març abr. maig juny jul. ag. set. oct. nov. des.', withPreposition),
});
