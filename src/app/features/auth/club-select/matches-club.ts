import type { ClubRecord } from '@core/records';
import { plainText } from '@shared/text/plain-text';

/** Whether a typed text stands in one of the club's plain fields: its names, its id, its address on the web. */
export function matchesClub(club: ClubRecord, text: string): boolean {
  const search = plainText(text.trim());
  return Object.values(club).some(
    (value) => (typeof value === 'string' || typeof value === 'number') && plainText(value).includes(search),
  );
}
