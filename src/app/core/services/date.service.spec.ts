/*
 * Checks how dates are written and read in several languages, through DateService and the dayjs
 * factory that it returns. Each case loads its language first and then compares the output with
 * fixed texts for a known day.
 */
import { TestBed } from '@angular/core/testing';
import dayjs from 'dayjs/esm';
import { DateService } from './date.service';
import { InitializeMomentService } from './initialize-moment.service';

async function datesIn(code: string): Promise<DateService> {
  // Most locales arrive through a dynamic import, so the load must finish before a date is
  // formatted.
  await TestBed.inject(InitializeMomentService).loadLocale(code);
  return TestBed.inject(DateService);
}

describe('DateService', () => {
  it.each([
    ['es-ES', '05/03/2024', 'martes, 5 de marzo de 2024', 1],
    ['ca-ES', '05/03/2024', 'Dimarts, 5 de març de 2024', 1],
    ['en-us', '03/05/2024', 'Tuesday, March 5, 2024', 0],
  ])('writes and reads dates in %s', async (code, short, long, firstWeekday) => {
    const dates = await datesIn(code);
    const moment = dates.getMoment();
    for (const day of [moment('2024-03-05'), moment.utc('2024-03-05'), dates.getOnlyDate('2024-03-05')]) {
      // 5 March 2024 is a Tuesday. Its week starts on Monday the 4th in Spanish and Catalan (1),
      // and on Sunday the 3rd in American English (0).
      expect([day.format('L'), day.format('dddd, LL'), day.startOf('week').day()]).toEqual([short, long, firstWeekday]);
    }
    expect(moment(short, 'L', true).format('YYYY-MM-DD')).toBe('2024-03-05');
    expect(moment.utc(short, 'L').toISOString()).toBe('2024-03-05T00:00:00.000Z');
    // Strict parsing must refuse a day that does not exist instead of rolling over to 2 March.
    expect(moment('2024-02-31', 'YYYY-MM-DD', true).isValid()).toBe(false);
    // Visitors of the rendering server share the library.
    expect(dayjs.locale()).toBe('en');
  });

  it.each([
    ['de-DE', '3. April 2026', '3. April', 'April'],
    ['el-GR', '3 Απριλίου 2026', '3 Απριλίου', 'Απρίλιος'],
    ['en-us', 'April 3, 2026', 'April 3', 'April'],
    ['eu-ES', '2026(e)ko apirilaren 3a', 'apirilaren 3a', 'apirila'],
    ['fi-FI', '3. huhtikuuta 2026', '3. huhtikuuta', 'huhtikuu'],
    ['pt-PT', '3 de abril de 2026', '3 de abril', 'abril'],
    ['ru-RU', '3 апреля 2026 г.', '3 апреля', 'апрель'],
  ])('writes a day with and without its year, and a month alone, in %s', async (code, ...written) => {
    const dates = await datesIn(code);
    const patterns = ['LL', 'D MMMM', 'MMMM'];
    // In Greek, "D MMMM" has the month after the day and takes the genitive, while "MMMM" alone
    // keeps the nominative.
    expect(patterns.map((pattern) => dates.getLocalDate('2026-04-03', 'string', pattern))).toEqual(written);
  });

  it.each([
    ['de-DE', 'Freitag, 3. April'],
    ['en-us', 'Friday, April 3'],
    ['es-ES', 'viernes 3 abril'],
    ['sv-SE', 'fredag 3 april'],
  ])('writes a day with its weekday in %s', async (code, written) => {
    expect((await datesIn(code)).getLocalDate('2026-04-03', 'string', 'dddd D MMMM')).toBe(written);
  });

  // The Finnish short form is the stem with an ending: "huhti" and "k." give "huhtik.". In Basque
  // the short month within a date is the full name.
  it.each([
    ['el-GR', 'Απριλίου', 'Απρ'],
    ['eu-ES', 'apirila', 'apirila'],
    ['fi-FI', 'huhtikuuta', 'huhtik.'],
    ['ru-RU', 'апреля', 'апр.'],
  ])('gives the date texts of %s the month in the form that they expect', async (code, long, short) => {
    const dates = await datesIn(code);
    const date = dates.getLocalDate('2026-04-03');
    expect([dates.getMonthInDate(date), dates.getMonthInDate(date, 'MMM')]).toEqual([long, short]);
  });

  it('follows a change of language with a factory taken before it', async () => {
    const moment = (await datesIn('es-ES')).getMoment();
    await datesIn('en-GB');
    // The factory was taken while Spanish was in use, so it must look up the language when it is
    // called.
    expect(moment('2024-03-05').format('MMMM')).toBe('March');
  });

  // Catalan months that start with a or o take "d'", the others "de": "abril" gives "d'abril",
  // "desembre" gives "de desembre". The code va-ES loads the same locale.
  it.each([
    ['ca-ES', '2026-12-27', 'de desembre', 'de des.', 'desembre'],
    ['ca-ES', '2026-04-03', "d'abril", "d'abr.", 'abril'],
    ['va-ES', '2026-10-09', "d'octubre", "d'oct.", 'octubre'],
    ['es-ES', '2026-12-27', 'diciembre', 'dic', 'diciembre'],
  ])('gives the month within a date and alone (%s, %s)', async (code, day, long, short, alone) => {
    const dates = await datesIn(code);
    const date = dates.getLocalDate(day);
    expect([dates.getMonthInDate(date), dates.getMonthInDate(date, 'MMM')]).toEqual([long, short]);
    expect(date.format('LLLL')).toContain(` ${long} de 2026`);
    // No day comes before the month here, so the preposition must be absent.
    expect(date.format('MMMM YYYY')).toBe(`${alone} 2026`);
  });
});
