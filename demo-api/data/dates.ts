import type { randomFrom } from './random.ts';

/** Returns a function that gives the instant some hours before `today`. A few random seconds keep instants distinct. */
export const hoursBefore =
  (today: Date, random: ReturnType<typeof randomFrom>) =>
  (hours: number): string =>
    new Date(today.getTime() - hours * 3_600_000 - random.whole(0, 59_000)).toISOString();
