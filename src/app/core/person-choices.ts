import { inject } from '@angular/core';
import { fullNameOf } from './people';
import type { NameParts } from './people';
import type { Id, UserRecord } from './records';
import { DateService } from './services/date.service';

export type Candidate = NameParts & { id: Id } & Pick<Partial<UserRecord>, 'birthdate' | 'username'>;

/**
 * Returns a function that turns people into the options of a select. Namesakes, such as father and son, are told apart
 * by their birth dates, or else by their user names.
 */
export function personChoices() {
  const dateService = inject(DateService);
  return (people: readonly Candidate[]) => {
    const byName = new Map<string, Candidate[]>();
    for (const person of people) byName.set(keyOf(person), [...(byName.get(keyOf(person)) ?? []), person]);
    return people.map((person) => {
      const { id, birthdate, username } = person;
      const name = fullNameOf(person);
      const others = byName.get(keyOf(person))!.filter((other) => other.id !== id);
      if (!others.length) return { id, birthdate, name };
      const isTwin = !birthdate || others.some((other) => other.birthdate === birthdate);
      const mark = isTwin ? username : dateService.getLocalDate(birthdate, 'string', 'L');
      return { id, birthdate, name: mark ? `${name} (${mark})` : name };
    });
  };
}

const keyOf = (person: NameParts) => fullNameOf(person).toLowerCase();
