import { computed, inject, Injectable } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, UserRecord } from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { injectStartedRead } from '../request-order';

/** The club's users, who are loaded for all the lists of one validation, and once more before it creates somebody. */
@Injectable()
export class ClubUsers {
  private readonly apiUsersService = inject(ApiUsersService);

  readonly all = rxResource({ stream: injectStartedRead('users', () => this.apiUsersService.getUsersAndRoles()) });
  readonly list = computed(() => (this.all.hasValue() ? this.all.value() : []));

  find(userId?: Id | null): UserRecord | undefined {
    return this.list().find(({ id }) => id === userId);
  }

  /** Reads the users again, and returns those who were not among them before. */
  async findAdded(): Promise<UserRecord[]> {
    const known = new Set(this.list().map(({ id }) => id));
    const users = await beforeSave(this.apiUsersService.getUsersAndRoles());
    this.all.set(users);
    return users.filter(({ id }) => !known.has(id));
  }
}
