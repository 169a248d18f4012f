import { inject } from '@angular/core';
import type { Resource, Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { PersonPart } from '@communications/api-users.service';
import { dayOf, yearsBetween } from '@core/dates';
import { fullNameOf } from '@core/people';
import type { Day, UserRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { UserService } from '@core/services/user.service';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { isFailedNavigation } from '@layout/guards/route-parameters';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { usePage } from '@layout/use-page';

export type HeldUser = Partial<UserRecord> & Pick<UserRecord, 'id' | 'username'>;

/** The person whom a page is about. */
export interface Person {
  slot: Signal<number>;
  /** The record as it was when the page opened. */
  user: HeldUser;
  isMe: boolean;
  /** The page stands in a shell that has a title of its own. */
  isAdminPage: boolean;
  /** Writes saved changes into the held record, and into the session if the person is the viewer. */
  remember(changes: Partial<UserRecord>): void;
}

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
    isMe: !!user.id && authService.isThisUser(user.id),
    isAdminPage: inject(ActivatedRoute).snapshot.data['page'] === 'admin',
    remember(changes) {
      const me = authService.getMe();
      if (me?.id === user.id) {
        // Storing the session also puts the viewer into slot 0, which may hold somebody else.
        const first = userService.getData();
        authService.setStorageCurrentUser({ ...me, ...changes }, authService.getToken());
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
    const record = early ?? (await firstValueFrom(apiUsersService.getPersonWith(user.username, parts))).at(0);
    early = undefined;
    if (!record) throw new Error('The user no longer exists');
    return record;
  };
}

/** Returns a resource's value, or undefined while it is loading, also again, or has failed. */
export const settled = <T>(source: Resource<T>): T | undefined =>
  source.hasValue() && !source.isLoading() ? source.value() : undefined;

/** The first name and first surname, or else the user name. */
export const shortNameOf = ({ firstName, lastName, username }: Partial<UserRecord>): string =>
  fullNameOf({ firstName, lastName }) || (username ?? '');

export const isOfAge = (birthdate: Day, today = dayOf(new Date())): boolean => yearsBetween(birthdate, today) >= 18;

export const savedKey = 'module.user.changes_saved';
export const notSavedKey = 'module.user.error_saving_changes';
