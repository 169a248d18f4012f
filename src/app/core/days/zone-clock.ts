/// <reference lib="esnext.temporal" />

/** What the clocks of a time zone show. This file imports nothing, so that Node can run it directly. */
export interface ZoneClock {
  readonly timeZone: string;
  dayOf(value: Date | string): string;
  /** Returns the time as "HH:mm". */
  timeOf(value: Date | string): string;
  /** Returns the instant at which the clocks show a day and a time ("H:mm" or "HH:mm"). */
  instantOf(day: string, time: string): Date;
}

/** The clock of the user's device. */
export const deviceClock = (): ZoneClock => clockIn(Intl.DateTimeFormat().resolvedOptions().timeZone);

const clocks = new Map<string, ZoneClock>();

/** The browser takes a hundred times longer to create a format than to use it, so each zone has one clock. */
export function clockIn(timeZone: string): ZoneClock {
  const clock = clocks.get(timeZone) ?? createClock(timeZone);
  clocks.set(timeZone, clock);
  return clock;
}

/** Returns a function that tells what the clocks show at an instant: "2024-03-05T17:30:00". */
function displayIn(timeZone: string): (instant: Date) => string {
  // The first format of a page takes a slow phone a tenth of a second. Safari and Node have nothing else yet.
  if (typeof Temporal === 'undefined') {
    const format = new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' });
    return (instant) => format.format(instant).replace(' ', 'T');
  }
  return (instant) =>
    Temporal.Instant.fromEpochMilliseconds(instant.getTime()).toZonedDateTimeISO(timeZone).toString().slice(0, 19);
}

function createClock(timeZone: string): ZoneClock {
  const display = displayIn(timeZone);
  const shownAt = (value: Date | string | number) => display(new Date(value));
  const offsetAt = (instant: number) => Date.parse(`${shownAt(instant)}Z`) - instant;
  return {
    timeZone,
    dayOf: (value) => shownAt(value).slice(0, 10),
    timeOf: (value) => shownAt(value).slice(11, 16),
    instantOf: (day, time) => {
      const shown = Date.parse(`${day}T${time.padStart(5, '0')}Z`);
      // The first estimate may lie on the other side of a change to or from summer time.
      return new Date(shown - offsetAt(shown - offsetAt(shown)));
    },
  };
}
