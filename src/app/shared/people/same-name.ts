import { fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import { plainText } from '../text/plain-text';

/** Accents, and a second surname that only one of the two has, make no difference. */
export function haveSameName(one: NameParts, other: NameParts): boolean {
  const names = [one, other].map((person) => `${plainText(fullNameOf(person)).replace(/\s+/g, ' ').trim()} `);
  return names[0].startsWith(names[1]) || names[1].startsWith(names[0]);
}
