/*
 * Extends the demo records in place with three extra people and returns an empty object, since the
 * lists passed in already hold the result. It copies names from existing accounts, reads squad 17
 * and its first player, and borrows the coach data of team 11, so people and squads must be filled
 * before it runs.
 */
import { nextId } from '../core/records.ts';
import { blankPerson, clubPart, giveRole } from './people.ts';
import type { Person, Squad } from './people.ts';

interface Records {
  people: Person[];
  squads: Record<string, Squad>;
}

/**
 * Adds a second child, a second mother and a second coach to club 1. Each has the name of a demo account, and is a stranger
 * to them.
 */
export function createNamesakes(today: Date, { people, squads }: Records) {
  const named = (username: string) => people.find((person) => person.username === username)!;
  const add = (username: string, model: string, age: number): Person => {
    const { firstName, lastName, secondSurname, gender } = named(model);
    // With age 14 in 2025 the birth year is 2010, so the person is 14 until 14 May and 15
    // afterwards.
    const person: Person = {
      ...blankPerson(nextId(people)),
      ...{ username, firstName, lastName, secondSurname, gender, email: `${username}@correo.example` },
      ...{ birthdate: `${today.getFullYear() - age - 1}-05-14`, lastLogin: today.toISOString(), password: 'demo' },
      ...{ dataProtection: true, registrationStatus: 3, lockedStatus: 2 },
    };
    people.push(person);
    return person;
  };

  const child = add('leo.ribelles', 'pla2', 14);
  const [teamId, squad] = ['17', squads['17']];
  const teammate = people.find(({ id }) => id === squad.players[0])!;
  giveRole(child, 'PLA', '1', teamId);
  giveRole(child, 'SUP', '1');
  squad.players.push(child.id);
  child.playerIn[teamId] = { ...teammate.playerIn[teamId], number: 99, licenseNumber: `L1${child.id}`, imageId: null };
  // The new child joins the care of whoever already supervises the first player of the squad.
  people.find(({ supervised }) => supervised.includes(teammate.id))!.supervised.push(child.id);

  giveRole(add('teresa.quesada', 'tut1', 47), 'FAN', '1');

  const coach = add('nuria.torregrosa', 'coa1', 29);
  giveRole(coach, 'COA', '1', teamId);
  squad.coaches.push(coach.id);
  coach.coachIn[teamId] = { ...named('coa1').coachIn['11'], teamId, imageId: null };

  // This works only after `giveRole`: without a stored club record, `clubPart` returns a detached
  // one and the number would be lost.
  for (const person of [child, coach]) clubPart(person, '1').phone1 = `60000${person.id}`;
  return {};
}
