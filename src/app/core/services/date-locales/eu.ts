import basque from 'dayjs/esm/locale/eu';
import { amendLocale, monthNames } from './amend-locale';

const months = 'urtarrila otsaila martxoa apirila maiatza ekaina uztaila abuztua iraila urria azaroa abendua';
/** The year's ending depends on how the number is spoken, so it is customary to write both. */
const long = 'YYYY[(e)ko] MMMM[ren] D[a]';

/** Date texts add an ending to the month, which an abbreviation cannot take. */
export default amendLocale(
  basque,
  { monthsShort: monthNames(months.replace(/(\S{3})\S+/g, '$1.'), (_, index) => months.split(' ')[index]) },
  { L: 'YYYY/MM/DD', LL: long, LLL: `${long} HH:mm`, LLLL: `dddd, ${long} HH:mm` },
);
