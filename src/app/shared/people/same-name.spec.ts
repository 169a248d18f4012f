/*
 * Checks that comparing two names and searching a list for namesakes agree, with "Cano" matching
 * "Cano Rius" but not "Canoves".
 */
import { haveSameName, namesakesIn } from './same-name';

it.each([
  ['García Ramos', 'García-Ramos', true],
  ['D’Orús', "D'Orus", true],
  ['Cano Rius', 'Cano', true],
  ['Cano', 'Canoves', false],
])('Ana %s and Ana %s are one name: %s', (lastName, other, isSame) => {
  const [one, two] = [lastName, other].map((surname) => ({ firstName: 'Ana', lastName: surname }));
  expect(haveSameName(one, two)).toBe(isSame);
  expect(namesakesIn([two])(one)).toHaveLength(Number(isSame));
});
