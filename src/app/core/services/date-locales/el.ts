import greek from 'dayjs/esm/locale/el';
import { amendLocale, monthNames } from './amend-locale';

const nominative =
  'Ιανουάριος Φεβρουάριος Μάρτιος Απρίλιος Μάιος Ιούνιος Ιούλιος Αύγουστος Σεπτέμβριος Οκτώβριος Νοέμβριος Δεκέμβριος';
const genitive =
  'Ιανουαρίου Φεβρουαρίου Μαρτίου Απριλίου Μαΐου Ιουνίου Ιουλίου Αυγούστου Σεπτεμβρίου Οκτωβρίου Νοεμβρίου Δεκεμβρίου';

/** The library's locale lacks the genitive, and writes "AM" and "PM" in Latin letters. */
export default amendLocale(
  greek,
  { months: monthNames(nominative, (_, index) => genitive.split(' ')[index]) },
  { LT: 'HH:mm', LTS: 'HH:mm:ss', LLL: 'D MMMM YYYY HH:mm', LLLL: 'dddd, D MMMM YYYY HH:mm' },
);
