import { HttpErrorResponse } from '@angular/common/http';
import { computed, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { PersonPart } from '@communications/api-users.service';
import { dayOf, yearsBetween } from '@core/days/dates';
import { fullNameOf, hasLeftClub } from '@core/people';
import { followRecords } from '@core/requests/record-changes';
import type { Day, UserRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { UserService } from '@core/services/user.service';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { isFailedNavigation } from '@layout/guards/route-parameters';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { usePage } from '@layout/use-page';
import { personParts } from './person-parts';

export type HeldUser = Partial<UserRecord> & Pick<UserRecord, 'id' | 'username'>;

/** The person whom a page is about. */
export interface Person {
  slot: Signal<number>;
  /** The record as it was when the page opened. */
  user: HeldUser;
  /** The record as it is known now. Headings read it, so that they follow a correction. */
  held: Signal<HeldUser>;
  isMe: boolean;
  /** The page stands in a shell that has a title of its own. */
  isAdminPage: boolean;
  /** Writes changes into the held record, and into the session if the person is the viewer. */
  remember(changes: Partial<UserRecord>): void;
}

/** What the session knows of its own user, besides the roles. The top bar and the sign-ups go by it. */
const sessionFields = [
  ...(['username', 'firstName', 'lastName', 'secondSurname', 'birthdate', 'gender', 'email'] as const),
  ...(['biography', 'twitter', 'facebook', 'dataPrivacy'] as const),
];
const knownInSession = (changes: Partial<UserRecord>): Partial<UserRecord> =>
  Object.fromEntries(sessionFields.filter((name) => name in changes).map((name) => [name, changes[name]]));
const nothingKnown: Partial<UserRecord> = Object.fromEntries(
  [...sessionFields, 'userClub'].map((name) => [name, undefined]),
);

/**
 * Returns the person in this page's slot. The record is read once: the next page's guard refills the slot while this
 * page is still open, and a form must never be saved to somebody else.
 */
export function injectPerson(): Person {
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const slot = injectSlot();
  const user = (userService.getData(slot()) ?? {}) as HeldUser;
  return {
    slot,
    user,
    held: computed(() => {
      const held = userService.getData(slot());
      return held?.id === user.id ? (held as HeldUser) : user;
    }),
    isMe: !!user.id && authService.isThisUser(user.id),
    isAdminPage: inject(ActivatedRoute).snapshot.data['page'] === 'admin',
    remember(changes) {
      const me = authService.getMe();
      if (me?.id === user.id) {
        // Storing the session also puts the viewer into slot 0, which may hold somebody else.
        const first = userService.getData();
        authService.setStorageCurrentUser({ ...me, ...knownInSession(changes) }, authService.getToken());
        userService.setData(first);
      }
      const held = userService.getData(slot());
      if (held?.id === user.id) userService.setData({ ...held, ...changes }, slot());
    },
  };
}

/** Sets the bars that nearly all pages of a person share, and returns that person. */
export function usePersonPage(title?: string): Person {
  const person = injectPerson();
  usePage({
    title: person.isAdminPage ? undefined : title,
    backLink: false,
    customBackLink: person.slot() ? '../../' : '../',
    bottomItem: 'more',
  });
  return person;
}

/**
 * Reads a person with these parts of the record. The platform finds them by their user name, which somebody may have changed
 * meanwhile, and given to somebody else.
 */
export async function readPerson(
  api: ApiUsersService,
  { id, username }: Pick<HeldUser, 'id' | 'username'>,
  parts: readonly PersonPart[],
): Promise<UserRecord | undefined> {
  const find = async (name: string) =>
    (await firstValueFrom(api.getPersonWith(name, parts))).find((one) => one.id === id);
  const found = await find(username);
  if (found) return found;
  const [renamed] = await firstValueFrom(api.getUserById(id));
  return renamed && find(renamed.username);
}

/**
 * For shells: reads the person again whenever one was changed, so that the headings and the session follow. `onGone` runs
 * if the person has left the club.
 */
export function followPerson({ held, remember }: Person, onGone?: () => void): void {
  const apiUsersService = inject(ApiUsersService);
  followRecords(['person'], async () => {
    const user = await readPerson(apiUsersService, held(), personParts.card).catch(() => undefined);
    if (hasLeftClub(held(), user)) return onGone?.();
    // The platform leaves out what is empty, such as a surname that was removed.
    if (user) remember({ ...nothingKnown, ...user });
  });
}

/** For shells: a navigation that fails after its guard has filled the slot must not leave a stranger in it. */
export function keepInSlot({ slot, user }: Person): void {
  const userService = inject(UserService);
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe((event) => {
      if (isFailedNavigation(event) && userService.getData(slot())?.id !== user.id) userService.setData(user, slot());
    });
}

/**
 * Returns a function that reads the person again, with these parts of the record. The first time it returns what the
 * navigation to this page has just read, if that has the same parts.
 */
export function userReader({ user }: Person, ...parts: PersonPart[]): () => Promise<UserRecord> {
  const apiUsersService = inject(ApiUsersService);
  let early = inject(RouteParamsGuard).takePerson(user.username, parts);
  return async () => {
    const record = early ?? (await readPerson(apiUsersService, user, parts));
    early = undefined;
    if (!record) throw new HttpErrorResponse({ status: 404 });
    return record;
  };
}

/** The first name and first surname, or else the user name. */
export const shortNameOf = ({ firstName, lastName, username }: Partial<UserRecord>): string =>
  fullNameOf({ firstName, lastName }) || (username ?? '');

export const isOfAge = (birthdate: Day, today = dayOf(new Date())): boolean => yearsBetween(birthdate, today) >= 18;

export const savedKey = 'module.user.changes_saved';
export const notSavedKey = 'module.user.error_saving_changes';
