import { Injectable } from '@angular/core';
import { live } from '../live';
import type { UserRecord, UserRole } from '../records';
import { EventStream } from './event-stream';
import { withItem, withoutItem } from './slots';

/** Events between the user screens; features declare their own here. */
export interface UserEvents {
  reloadTable: unknown;
}

/** The users shown on the open pages. Slot 0 holds the signed-in user during the session. */
@Injectable({ providedIn: 'root' })
export class UserService extends EventStream<UserEvents> {
  private readonly state = live({
    users: [] as (Partial<UserRecord> | null)[],
    userRoles: null as UserRole[] | null,
    permissionInscription: false,
  });

  /** Emptying a slot removes it, except slot 0: nobody may move into the place of the signed-in user. */
  setData(user: Partial<UserRecord> | null = null, pos = 0): void {
    if (user) {
      this.state.users = withItem(this.state.users, pos, user);
      return;
    }
    const users = pos ? withoutItem(this.state.users, pos) : withItem(this.state.users, pos, null);
    this.state.users = users.some(Boolean) ? users : [];
    this.state.userRoles = null;
  }

  /** Removes a slot; the later ones move down. */
  removeSlot(pos: number): void {
    if (this.getData(pos)) this.state.userRoles = null;
    this.state.users = withoutItem(this.state.users, pos);
  }

  getData(pos = 0): Partial<UserRecord> | null {
    return this.state.users[pos] ?? null;
  }

  getUsername(pos = 0): string | undefined {
    return this.getData(pos)?.username;
  }

  setUserRoles(roles: UserRole[] | null): void {
    this.state.userRoles = roles;
  }

  getUserRoles(): UserRole[] | null {
    return structuredClone(this.state.userRoles);
  }

  setPermissionInscriptions(flag: boolean): void {
    this.state.permissionInscription = flag;
  }
}
