import type { CommentRecord } from '../publication';

const atOnce = 5;

/** The next ones before the oldest shown. `all` and `shown` begin with the oldest. */
export function previousComments(all: readonly CommentRecord[], shown: readonly CommentRecord[]): CommentRecord[] {
  const present = new Set(shown.map(({ id }) => id));
  const oldest = shown.at(0)?.date;
  return all.filter(({ id, date }) => !present.has(id) && (!oldest || date <= oldest)).slice(-atOnce);
}
