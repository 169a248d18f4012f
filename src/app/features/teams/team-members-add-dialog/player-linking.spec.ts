/*
 * Checks that accents, letter case, a time after the birthdate, a missing birthdate and a second
 * surname on either side do not count as differences.
 */
import { differencesBetween } from './player-linking';

const applicant = { firstName: 'Darío', lastName: 'Cano', secondSurname: 'Rius', birthdate: '2000-01-18' };

it.each([
  [{ firstName: 'Dario', lastName: 'CANO', birthdate: '2000-01-18T00:00:00.000Z' }, []],
  [{ firstName: 'Darío', lastName: 'Cano Rius', birthdate: null }, []],
  [{ firstName: 'Darío', lastName: 'Canoves', birthdate: '2000-01-18' }, ['name']],
  [{ firstName: 'Gonzalo', lastName: 'Soriano', birthdate: '1999-12-30' }, ['name', 'birthdate']],
])('%o differs from the applicant in %o', (player, expected) => {
  // Keeps the names of the parts flagged as different, in key order.
  const differences = Object.entries(differencesBetween(applicant, player));
  expect(differences.flatMap(([part, differs]) => (differs ? part : []))).toEqual(expected);
});
