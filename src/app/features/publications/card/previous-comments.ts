import type { CommentRecord } from '../publication';

const atOnce = 5;

/** Returns the next batch of comments older than those shown. `all` and `shown` are sorted oldest first. */
export function previousComments(all: readonly CommentRecord[], shown: readonly CommentRecord[]): CommentRecord[] {
  const present = new Set(shown.map(({ id }) => id));
  const oldest = shown.at(0)?.date;
  return all.filter(({ id, date }) => !present.has(id) && (!oldest || date <= oldest)).slice(-atOnce);
}
