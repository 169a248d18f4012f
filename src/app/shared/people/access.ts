import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Day, Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { haveSameName } from './same-name';

type Identified = NameParts & { id?: Id | null; birthdate?: Day | null };

/** Somebody is about to see and change another person's data. */
export interface Access {
  /** Whether they take care of the person, or will sign in as the person. */
  as: 'tutor' | 'account';
  /** Who gets the access. Somebody new has no `id`. */
  viewer: Identified & { email?: string | null; registrationStatus?: number };
  /** Whose data they are. Somebody new has no `id`, and no data that anybody could read. */
  person: Identified;
  /** What whoever asks for the access has written of the person. */
  described?: Identified;
}

/** What the office should know before it gives the access. */
export interface AccessNotice {
  lines: string[];
  /** The club knows something that speaks against it. Its button must not be the one that invites a click. */
  isDoubtful: boolean;
}

interface Text {
  key: string;
  values: Record<string, string>;
}

const activated = 3;

/** Returns what differs between two descriptions of a person. What only one of them tells makes no difference. */
const differencesBetween = (one: Identified, other: Identified) => ({
  name: !!fullNameOf(one) && !!fullNameOf(other) && !haveSameName(one, other),
  birthdate: !!one.birthdate && !!other.birthdate && one.birthdate.slice(0, 10) !== other.birthdate.slice(0, 10),
});

/**
 * Returns the sentence that names who gets access to whose data, and then what speaks against it. Nothing is said of those
 * who have the access already, nor of people who are new to the club.
 */
export function accessTexts(
  { as, viewer, person, described = as === 'account' ? viewer : undefined }: Access,
  tutors: readonly Identified[],
  dateText: (day?: Day | null) => string,
): { texts: Text[]; isDoubtful: boolean } {
  const hasAccess = [person, ...tutors].some(({ id }) => id === viewer.id);
  if (!person.id || hasAccess) return { texts: [], isDoubtful: false };
  const email = emailOf(viewer);
  // Doubles have the same name, and differ by the address of the account.
  const isDouble = as === 'account' || tutors.some((tutor) => haveSameName(tutor, viewer));
  const account = email && isDouble ? ` (${email})` : '';
  const values = {
    viewer: fullNameOf(viewer) + account,
    person: fullNameOf(person),
    tutors: tutors.map(fullNameOf).join(', '),
  };
  const doubts: (Text | false)[] = [];
  if (described) {
    const differs = differencesBetween(described, person);
    const names = { described: fullNameOf(described), known: values.person };
    const days = { described: dateText(described.birthdate), known: dateText(person.birthdate) };
    doubts.push(
      !names.described && !described.birthdate && { key: 'module.shared.access.not_described', values },
      differs.name && { key: 'module.shared.access.other_name', values: names },
      differs.birthdate && { key: 'module.shared.access.other_birthdate', values: days },
    );
  }
  const isConfirmed = !!viewer.id && (viewer.registrationStatus ?? activated) === activated;
  doubts.push(!!email && !isConfirmed && { key: 'module.shared.access.unconfirmed', values: { email } });
  const consequences = { tutor: 'module.shared.access.tutor', account: 'module.shared.access.account' };
  const key = tutors.length ? 'module.shared.access.another_tutor' : consequences[as];
  const texts = [{ key, values }, ...doubts.filter((doubt) => !!doubt)];
  return { texts, isDoubtful: texts.length > 1 || !!tutors.length };
}

/** Looks up the person's tutors, whom the office and the coaches may read. Returns null if there is nothing to say. */
export async function accessNotice(injector: Injector, access: Access): Promise<AccessNotice | null> {
  const { as, person } = access;
  const readsTutors = as === 'tutor' && person.id;
  const tutors = readsTutors ? await firstValueFrom(injector.get(ApiUsersService).getTutors(readsTutors)) : [];
  const dateText = (day?: Day | null) => injector.get(DateService).getLocalDate(day, 'string', 'L');
  const { texts, isDoubtful } = accessTexts(access, tutors, dateText);
  const translate = injector.get(TranslateService);
  return texts.length ? { lines: texts.map(({ key, values }) => translate.instant(key, values)), isDoubtful } : null;
}
