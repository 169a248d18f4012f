import finnish from 'dayjs/esm/locale/fi';
import { amendLocale, monthNames } from './amend-locale';

const stems = 'tammi helmi maalis huhti touko kesä heinä elo syys loka marras joulu';

/** The library has the partitive ending in its patterns, so a month in any other pattern would lack it. */
export default amendLocale(
  finnish,
  {
    months: monthNames(stems.replace(/\S+/g, '$&kuu'), (name) => `${name}ta`),
    monthsShort: monthNames(stems, (stem) => `${stem}k.`),
  },
  { LL: 'D. MMMM YYYY', LLL: 'D. MMMM YYYY [klo] HH.mm', LLLL: 'dddd D. MMMM YYYY [klo] HH.mm' },
);
