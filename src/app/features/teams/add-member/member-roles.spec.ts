/*
 * Checks who is offered a role, with a fixed day in place of today, and which URL fragments name a
 * role.
 */
import { candidatesFor, memberRoleOf } from './member-roles';
import type { GivenRole } from './member-roles';

/**
 * On 2026-05-03 the first is exactly 18, the second still 17, and the third counts as an adult.
 */
const users = [
  { id: 'eighteen today', birthdate: '2008-05-03' },
  { id: 'eighteen tomorrow', birthdate: '2008-05-04' },
  { id: 'no birthdate', birthdate: null },
];

it.each<[GivenRole, taken: string[], offered: string[]]>([
  ['players', ['no birthdate'], ['eighteen today', 'eighteen tomorrow']],
  ['coordinators', ['eighteen today'], ['no birthdate']],
  ['tutor', [], ['eighteen today', 'no birthdate']],
  ['tutelado', [], ['eighteen tomorrow']],
])('offers the role "%s" to those who can take it', (role, taken, offered) => {
  expect(candidatesFor(role, users, taken, '2026-05-03').map(({ id }) => id)).toEqual(offered);
});

// The first is a property that every object inherits, the second a value of roleWords but not a
// key.
it.each(['constructor', 'player', '', null])('finds no role in the fragment %j', (fragment) => {
  expect(memberRoleOf(fragment)).toBeNull();
});
