import { inject, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { emailOf, fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Day, Id } from '@core/records';
import { peopleOfficeRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { DateService } from '@core/services/date.service';
import { namesakesIn } from './same-name';

/** What is known of a person. Somebody whom a request only describes has no `id`. */
export type Known = NameParts & {
  id?: Id | null;
  birthdate?: Day | null;
  email?: string | null;
  username?: string | null;
  registrationStatus?: number;
};

/** One of the people on offer in a select. */
export type Candidate = Known & { id: Id };

type Mark = 'birthdate' | 'email' | 'username' | 'neverSignedIn';

const activated = 3;

/** What a mark says of a person, or "" if that is not known. */
const marks: Record<Mark, (person: Known) => string> = {
  birthdate: ({ birthdate }) => birthdate?.slice(0, 10) ?? '',
  email: (person) => emailOf(person).toLowerCase(),
  username: ({ username }) => username ?? '',
  neverSignedIn: ({ registrationStatus = activated }) => (registrationStatus < activated ? 'neverSignedIn' : ''),
};
const allMarks = Object.keys(marks) as Mark[];

/**
 * Returns what tells somebody apart from their `namesakes`: the birth date if it is enough, and else what differs, too.
 * Where nobody has looked for namesakes, the birth date and the address say who it is.
 */
export function marksOf(person: Known, namesakes?: readonly Known[]): Mark[] {
  const known = allMarks.filter((mark) => marks[mark](person));
  if (!namesakes) {
    const usual = known.filter((mark) => mark === 'birthdate' || mark === 'email');
    return usual.length ? usual : known.slice(0, 1);
  }
  let alike = namesakes.filter((other) => other !== person && (!other.id || other.id !== person.id));
  return known.filter((mark) => {
    const left = alike.filter((other) => marks[mark](other) === marks[mark](person));
    const tells = left.length < alike.length;
    alike = left;
    return tells;
  });
}

/** Returns the function that `whoIs` describes, for places that name many people. */
function teller(injector: Injector) {
  const dateService = injector.get(DateService);
  const translate = injector.get(TranslateService);
  const readsAddresses = injector.get(AuthService).hasSomeRole(peopleOfficeRoles);
  const seen = (person: Known): Known => (readsAddresses ? person : { ...person, email: null });
  const texts: Record<Mark, (person: Known) => string> = {
    birthdate: ({ birthdate }) => dateService.getLocalDate(birthdate, 'string', 'L'),
    email: emailOf,
    username: ({ username }) => username ?? '',
    neverSignedIn: () => translate.instant('module.shared.access.never_signed_in'),
  };
  return (person: Known, namesakes?: readonly Known[]): string => {
    const told = marksOf(seen(person), namesakes?.map(seen)).map((mark) => texts[mark](person));
    return fullNameOf(person) + (told.length ? ` (${told.join(', ')})` : '');
  };
}

/**
 * Says who somebody is: the name, and beside it what tells them apart from the `others`, who are the people in sight and
 * whoever is described by a request. Leave them out where they are not known, as in a question about one person. Then the
 * birth date and the address are told. Only those who work with the club's people read addresses.
 */
export const whoIs = (injector: Injector, person: Known, others?: readonly Known[]): string =>
  teller(injector)(person, others && namesakesIn(others)(person));

/** Returns a function that turns people into the options of a select, each told apart from the others. */
export function personChoices() {
  const injector = inject(Injector);
  return (people: readonly Candidate[]) => {
    const [tell, namesakesOf] = [teller(injector), namesakesIn(people)];
    return people.map((person) => ({
      id: person.id,
      birthdate: person.birthdate,
      name: tell(person, namesakesOf(person)),
    }));
  };
}
