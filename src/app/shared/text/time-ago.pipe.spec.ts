/*
 * Checks how instants before and after a fixed present are worded, both with and without
 * `mayBePlanned`.
 */
import { TestBed } from '@angular/core/testing';
import { InitializeMomentService } from '@core/services/initialize-moment.service';
import { TimeAgoPipe } from './time-ago.pipe';

it.each([
  ['2026-03-05T08:00:00Z', 'hace 2 horas', 'hace 2 horas'],
  ['2026-03-05T10:03:00Z', 'hace unos segundos', 'hace unos segundos'],
  ['2026-03-05T17:30:00Z', 'hace unos segundos', '05/03/2026 - 18:30'],
  ['2026-03-09T17:30:00Z', 'hace unos segundos', '09/03/2026 - 18:30'],
])('at ten, %s is “%s”, and for what may be planned “%s”', async (instant, past, planned) => {
  // Only `Date` is faked, so real timers still run while the locale loads. 10:03 lies 3 minutes
  // ahead, under the slack of 5, so even the planned form counts as just past.
  vi.useFakeTimers({ now: new Date('2026-03-05T10:00:00Z'), toFake: ['Date'] });
  await TestBed.inject(InitializeMomentService).loadLocale('es-ES');
  const pipe = TestBed.runInInjectionContext(() => new TimeAgoPipe());
  expect([pipe.transform(instant), pipe.transform(instant, { mayBePlanned: true })]).toEqual([past, planned]);
});
