/*
 * Fills club 1 with people in many states of registration. One helper creates a person, gives the
 * role, adds the person to the shared list and returns the club part, which a caller can still
 * change. Hand-written cases come first, then 110 random members, the last of whom run through the
 * combinations of states. Ids depend on the list so far, so each person must be pushed before the
 * next is made.
 */
import { foldText, nextId } from '../core/records.ts';
import { placeholderEmail } from '../settings.ts';
import { blankPerson, clubPart, giveRole, names } from './people.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';

/** The last members of club 1 have every combination of these states, once each. */
const states = ([1, 2, 3] as const).flatMap((registrationStatus) =>
  ([1, 2, 3, 4] as const).map((lockedStatus) => ({ registrationStatus, lockedStatus })),
);
/**
 * Spread over a person to undo the defaults of an active account. Fields given after it win, as
 * where a password is put back.
 */
const notActivated = {
  registrationStatus: 2,
  lockedStatus: 1,
  dataProtection: false,
  lastLogin: null,
  password: null,
} as const;

/** Fills club 1 with members, and adds the cases that an office meets: missing data, doubles and applicants. */
export function createMembers(today: Date, { people }: { people: Person[] }) {
  const random = randomFrom(31);
  // A single-digit month fits the fixed zero, and days 10 to 28 exist in every month. Somebody of
  // 34 is born 35 years back, so they are 34 until this year's birthday and 35 after it.
  const bornAt = (age: number) => `${today.getUTCFullYear() - age - 1}-0${random.whole(1, 9)}-${random.whole(10, 28)}`;

  const add = (code: 'MEM' | 'FAN', username: string, fullName: string, age: number, more: Partial<Person> = {}) => {
    const [firstName = '', lastName = '', secondSurname = null] = fullName.split(' ');
    // `more` comes last, so a caller can replace any default, even with null.
    const person: Person = {
      ...blankPerson(nextId(people)),
      ...{ username, firstName, lastName, secondSurname, birthdate: bornAt(age) },
      ...{ email: `${username.replace('_', '.')}@correo.example`, password: 'demo', dataProtection: true },
      ...{ registrationStatus: 3, lockedStatus: 2 },
      lastLogin: new Date(today.getTime() - random.whole(1, 300_000) * 60_000).toISOString(),
      ...more,
    };
    giveRole(person, code, '1');
    const part = clubPart(person, '1');
    if (code === 'MEM') Object.assign(part, { member: true, memberNumber: person.id, phone1: `60000${person.id}` });
    else part.verified = false;
    people.push(person);
    return part;
  };

  add('MEM', 'ana.lopez', 'Ana López Muñoz', 34, { gender: 'female', facebook: 'ana.lopez' });
  add('MEM', 'inigo_nunez', 'Íñigo Núñez', 71, { ...notActivated, email: placeholderEmail });
  add('MEM', 'pilar_ibanez', 'Pilar Ibáñez Soler', 58, notActivated);
  // The birth date belongs to the person, but the phones belong to the club part that `add`
  // returns, so they are changed afterwards.
  Object.assign(add('MEM', 'ramon_orti', 'Ramón Ortí Vidal', 60, { birthdate: null }), {
    phone1: '',
    phone2: '960000112',
  });
  add('FAN', 'joel_marin', 'Joel Marín Roig', 12, { ...notActivated, password: 'demo' });

  // The club registered these people, and later they opened an account of their own.
  const double = (username: string, fullName: string, age: number) => {
    // Drawn once and given to both records, so that the double shares its birth date. The second
    // record lacks the second surname.
    const birthdate = bornAt(age);
    add('MEM', username, fullName, age, { ...notActivated, birthdate, email: placeholderEmail });
    add('FAN', `${username}_web`, fullName.split(' ', 2).join(' '), age, { birthdate });
  };
  double('berta_climent', 'Berta Climent Sanz', 27);
  double('hugo_aparisi', 'Hugo Aparisi Mora', 11);

  // These people have asked for a role.
  for (const [username, fullName, age] of [
    ['rosa_mora', 'Rosa Mora Esteve', 41],
    ['julian_marin', 'Julián Marín Costa', 45],
    ['elisa_boix', 'Elisa Boix Ferrer', 39],
    ['vicente_ibanez', 'Vicente Ibáñez Pla', 82],
    ['noelia_puig', 'Noelia Puig Sanz', 22],
    ['dario_cano', 'Darío Cano Rius', 25],
  ] as const) {
    add('FAN', username, fullName, age);
  }

  const surnames = names.es.surnames.split(' ');
  for (let place = 0; place < 110; place++) {
    const gender = random.pick(['male', 'female'] as const);
    const parts = [random.pick(names.es[gender].split(' ')), random.pick(surnames), random.pick(surnames)];
    // The number at the end, from 10 to 119, keeps usernames distinct when names repeat.
    const username = `${foldText(parts[0]).slice(0, 8)}_${foldText(parts[1]).slice(0, 7)}${place + 10}`;
    // The index is negative for places 0 to 97, which gives undefined. Place 98 takes the first of
    // the 12 states and place 109 the last.
    const state = states[place - (110 - states.length)];
    const isNew = state && state.registrationStatus < 3;
    // `state` must follow `notActivated`, whose two statuses it replaces. Spreading false or
    // undefined adds nothing.
    add('MEM', username, parts.join(' '), random.whole(19, 80), { gender, ...(isNew && notActivated), ...state });
  }
  return {};
}
