import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { Day } from '@core/records';
import { staffRoles } from '@core/rights';
import { DateService } from '@core/services/date.service';
import { haveSameName } from './same-name';
import { whoIs } from './who';
import type { Known } from './who';

/** Somebody is about to see and change another person's data. */
export interface Access {
  /** Whether they take care of the person, or will sign in as the person. */
  as: 'tutor' | 'account';
  /** Who gets the access. Somebody new has no `id`. */
  viewer: Known;
  /** Whose data they are. Somebody new has no `id`, and no data that anybody could read. */
  person: Known;
  /** What whoever asks for the access has written of the person. Left out if the office gives it of its own accord. */
  described?: Known;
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

/** Returns what a description tells otherwise than the person's record. What only one of them tells makes no difference. */
export function differencesBetween(described: Known, known: Known, dayText: (day?: Day | null) => string): Text[] {
  const names = { described: fullNameOf(described), known: fullNameOf(known) };
  const [one, other] = [described, known].map(({ birthdate }) => birthdate?.slice(0, 10));
  const texts = [
    names.described &&
      names.known &&
      !haveSameName(described, known) && { key: 'module.shared.access.other_name', values: names },
    one &&
      other &&
      one !== other && {
        key: 'module.shared.access.other_birthdate',
        values: { described: dayText(one), known: dayText(other) },
      },
  ];
  return texts.filter((text) => !!text);
}

/**
 * Whether an account has an address that neither the person's record nor a tutor has. Anybody can open an account in a
 * player's name and with their birth date, so the address is all that tells them apart, and that of a child is often a parent's.
 */
function isStrange(viewer: Known, person: Known, tutors: readonly Known[]): boolean {
  const [email, ...known] = [viewer, person, ...tutors].map((someone) => emailOf(someone).toLowerCase());
  return !!email && !!known[0] && !known.includes(email);
}

/**
 * Returns the sentence that names who gets access to whose data, and then what speaks against it. Nothing is said of those
 * who have the access already, nor of people who are new to the club.
 */
export function accessTexts(
  { as, viewer, person, described = as === 'account' ? viewer : undefined }: Access,
  tutors: readonly Known[],
  told: { who: (person: Known) => string; day: (day?: Day | null) => string },
): { texts: Text[]; isDoubtful: boolean } {
  // A tutor who would sign in as the child gets the wrong record.
  const present = as === 'tutor' ? tutors : [];
  const hasAccess = [person, ...present].some(({ id }) => id === viewer.id);
  if (!person.id || hasAccess) return { texts: [], isDoubtful: false };
  const email = emailOf(viewer);
  const values = {
    viewer: told.who(viewer),
    person: told.who(person),
    tutors: present.map((tutor) => told.who(tutor)).join(', '),
  };
  const doubts: (Text | false)[] = [];
  if (described) {
    const isDescribed = !!fullNameOf(described) || !!described.birthdate;
    doubts.push(
      !isDescribed && { key: 'module.shared.access.not_described', values },
      ...differencesBetween(described, person, told.day),
    );
  }
  const other = { described: email, known: emailOf(person) };
  doubts.push(
    as === 'account' && isStrange(viewer, person, tutors) && { key: 'module.shared.access.other_email', values: other },
  );
  // The office links families before the parents first sign in, so that is a doubt only where somebody asks for the access.
  const isConfirmed = !!viewer.id && (viewer.registrationStatus ?? activated) === activated;
  doubts.push(!!described && !!email && !isConfirmed && { key: 'module.shared.access.unconfirmed', values: { email } });
  const consequences = { tutor: 'module.shared.access.tutor', account: 'module.shared.access.account' };
  const key = present.length ? 'module.shared.access.another_tutor' : consequences[as];
  const texts = [{ key, values }, ...doubts.filter((doubt) => !!doubt)];
  return { texts, isDoubtful: texts.length > 1 || !!present.length };
}

/** Adds what the club knows of people of whom the caller, or a list of tutors, tells little more than the name. */
async function withKnown(api: ApiUsersService, people: readonly Known[]): Promise<Known[]> {
  const ids = people.flatMap(({ id, email }) => (id && email === undefined ? id : []));
  const records = ids.length ? await firstValueFrom(api.getClubUsersById(ids)) : [];
  return people.map((person) => ({ ...person, ...records.find(({ id }) => id === person.id) }));
}

/** Names the children and teams whose data come with a person's record. */
async function rolesOf(injector: Injector, person: Known): Promise<string> {
  const translate = injector.get(TranslateService);
  const held = await injector.get(ApiUsersService).getUserRoles(person.id!, '-1', '', false);
  const opening = held.filter(({ code }) => code === 'TUT' || staffRoles.includes(code));
  const roles = opening.map(({ code, info }) => {
    const names = (info ?? []).map((item) =>
      'username' in item ? whoIs(injector, item) : item.editableName || item.name || '',
    );
    if (!names.length) return translate.instant(`global.roles.${code}`);
    return `${translate.instant(`global.roles.${code}of`)} ${[...new Set(names)].join(', ')}`;
  });
  return roles.join(' · ');
}

/** Looks up the person's tutors, whom the office and the coaches may read. Returns null if there is nothing to say. */
export async function accessNotice(injector: Injector, access: Access): Promise<AccessNotice | null> {
  const api = injector.get(ApiUsersService);
  const found = access.person.id ? await firstValueFrom(api.getTutors(access.person.id)) : [];
  const [viewer, person, ...tutors] = await withKnown(api, [access.viewer, access.person, ...found]);
  const { texts, isDoubtful } = accessTexts({ ...access, viewer, person }, tutors, {
    who: (someone) => whoIs(injector, someone),
    day: (day) => injector.get(DateService).getLocalDate(day, 'string', 'L'),
  });
  if (!texts.length) return null;
  const roles = access.as === 'account' ? await rolesOf(injector, person) : '';
  if (roles) texts.push({ key: 'module.shared.access.roles', values: { roles } });
  const translate = injector.get(TranslateService);
  return { lines: texts.map(({ key, values }) => translate.instant(key, values)), isDoubtful };
}
