import type { ObservableInput } from 'rxjs';
import { emailOf, surnamesOf } from '@core/people';
import type { Id, ListedUser, UserRecord } from '@core/records';

export interface UserPickData {
  /** The list leaves these users out. */
  users?: readonly { id: Id }[];
  /** Offers the switch to the form that creates a user. */
  selectUser?: boolean;
  /** Whoever is created must be an adult. */
  ofAge?: boolean;
  /** What choosing somebody means, already translated. */
  notice?: string;
  /** What the user is wanted for. The create dialog closes only once this has succeeded, and can try it again. */
  use?: (userId: Id) => ObservableInput<unknown>;
}

export type PickRow = ReturnType<typeof pickRow>;

export interface PickedUser {
  status: true;
  userId: Id;
  /** The picked row, whose record is in `actions.user`, or the record of the created user. */
  user: PickRow | UserRecord;
}

declare module '@core/services/app.service' {
  interface AppEvents {
    sendUserId: PickedUser;
  }
}

const pickRow = (user: ListedUser) => ({
  image: { item: 'user' as const, id: user.id },
  name: user.firstName,
  surname: surnamesOf(user),
  username: user.username,
  email: emailOf(user),
  birthDate: user.birthdate,
  phones: [user.phone1, user.phone2, user.phone3].filter(Boolean).join('\n'),
  actions: { id: user.id, user },
});

export function pickRows(users: readonly ListedUser[], leftOut: UserPickData['users'] = []): PickRow[] {
  const ids = new Set(leftOut.map(({ id }) => id));
  return users.filter(({ id }) => !ids.has(id)).map(pickRow);
}
