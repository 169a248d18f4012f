import { dayOf } from './dates';

/**
 * Tells whether the rendering server has drawn the page by the clock of the device, or else whether both show the same day.
 * The page names the distance of the server's clock from UTC (see src/index.html).
 */
export function servedClock({ documentElement }: Document): 'own' | 'sameDay' | 'otherDay' {
  const distance = documentElement.getAttribute('data-clock');
  const now = new Date();
  if (distance === null || Number(distance) === now.getTimezoneOffset()) return 'own';
  const drawnOn = new Date(now.getTime() - Number(distance) * 60_000).toISOString().slice(0, 10);
  return drawnOn === dayOf(now) ? 'sameDay' : 'otherDay';
}
