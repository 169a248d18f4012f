/*
 * Holds the club's users in one resource and gives its readers a plain list, which is empty while
 * they load.
 */
import { computed, inject, Injectable } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, UserRecord } from '@core/records';

/** The club's users, loaded once for all the lists of one validation. */
@Injectable()
export class ClubUsers {
  private readonly apiUsersService = inject(ApiUsersService);

  readonly all = rxResource({ stream: () => this.apiUsersService.getUsersAndRoles() });
  /**
   * Reading `value()` of a failed resource throws, so `hasValue()` is asked first.
   */
  readonly list = computed(() => (this.all.hasValue() ? this.all.value() : []));

  find(userId: Id | undefined): UserRecord | undefined {
    return this.list().find(({ id }) => id === userId);
  }
}
