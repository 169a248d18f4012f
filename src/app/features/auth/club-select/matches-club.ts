import type { ClubRecord } from '@core/records';
import { plainText } from '@shared/text/plain-text';

/** Whether a search text occurs in one of the club's plain fields, such as its names, id or URL. */
export function matchesClub(club: ClubRecord, text: string): boolean {
  const search = plainText(text.trim());
  return Object.values(club).some(
    (value) => (typeof value === 'string' || typeof value === 'number') && plainText(value).includes(search),
  );
}
