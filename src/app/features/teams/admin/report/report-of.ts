import type { Html } from '@core/records';

const emptyEditor = '<p><br></p>';

/** Returns a team's report, or null if there is none. */
export function reportOf(html: unknown): Html | null {
  return typeof html === 'string' && html && html !== emptyEditor ? html : null;
}
