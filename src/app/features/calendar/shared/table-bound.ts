import type { Dayjs } from 'dayjs/esm';

/** The platform reads the bounds of an attendance table in this form: "Thu Oct 01 2020 00:00:00 GMT+0200". */
export const boundText = (date: Dayjs) => date.locale('en').format('ddd MMM DD YYYY HH:mm:ss [GMT]ZZ');
