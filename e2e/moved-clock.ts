// Moves the browser tests to another place and day: ZONE=America/Bogota TODAY=2027-07-20 npx playwright test. In TODAY a
// time may follow the day, as in 2027-07-18T20:30. This file is also preloaded into the servers, so that browser, rendering
// server and demo agree on the time (see playwright.config.ts).
import type { BrowserContext } from '@playwright/test';
import { clockIn } from '../src/app/core/days/zone-clock.ts';
import { deployment } from '../src/environments/deployment.ts';

const { TODAY: today, ZONE: zone = deployment.timeZone } = process.env;
/** The processes that this one starts inherit the distance, because they may start after midnight. */
const ahead = Number((process.env['CLOCK_AHEAD'] ??= String(today ? distanceTo(today) : 0)));
if (ahead) moveClock(ahead);

function distanceTo(moment: string): number {
  const clock = clockIn(zone);
  const now = new Date();
  const [day, time = clock.timeOf(now)] = moment.split('T');
  return +clock.instantOf(day, time) - +now;
}

export async function moveBrowserClock(context: BrowserContext): Promise<void> {
  if (ahead) await context.addInitScript(moveClock, ahead);
}

/** The browser gets the text of this function, so it uses nothing from outside. */
function moveClock(ahead: number): void {
  const plainNow = Date.now;
  const now = () => plainNow() + ahead;
  const plain = Date;
  const moved: DateConstructor = new Proxy(plain, {
    construct: (target, values, made) =>
      Reflect.construct(target, values.length ? values : [now()], made === moved ? target : made),
    apply: () => new plain(now()).toString(),
  });
  plain.now = now;
  plain.prototype.constructor = moved;
  globalThis.Date = moved;
}
