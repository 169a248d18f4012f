import { fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import { plainText, plainTexts } from '../text/plain-text';

/** The blank at the end keeps "Ana Gil" from being taken for the beginning of "Ana Gilabert". */
const comparable = (name: string) =>
  `${name
    .replace(/['’]/g, '')
    .replace(/[\s-]+/g, ' ')
    .trim()} `;
const comparedName = (person: NameParts) => comparable(plainText(fullNameOf(person)));
const areAlike = (one: string, other: string) => one.startsWith(other) || other.startsWith(one);

/** Accents, hyphens, apostrophes, and a second surname that only one of the two has make no difference. */
export const haveSameName = (one: NameParts, other: NameParts): boolean =>
  areAlike(comparedName(one), comparedName(other));

/** Returns a function that finds somebody's namesakes in a list, which may have thousands of people. */
export function namesakesIn<Person extends NameParts>(people: readonly Person[]): (person: NameParts) => Person[] {
  const firstWord = (name: string) => name.slice(0, name.indexOf(' '));
  const byFirstWord = new Map<string, { person: Person; name: string }[]>();
  for (const [position, plain] of plainTexts(people.map(fullNameOf)).entries()) {
    const entry = { person: people[position], name: comparable(plain) };
    const known = byFirstWord.get(firstWord(entry.name));
    if (known) known.push(entry);
    else byFirstWord.set(firstWord(entry.name), [entry]);
  }
  return (person) => {
    const name = comparedName(person);
    const alike = byFirstWord.get(firstWord(name)) ?? [];
    return alike.filter((other) => areAlike(other.name, name)).map((other) => other.person);
  };
}
