/*
 * Loads the users with their permissions as table rows and carries out the edit and remove actions
 * for a row. The page and its cells share one instance, so they work on the same list.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { forkJoin, map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { followingResource } from '@core/requests/following-resource';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { whoIs } from '@shared/people/who';
import { sourceOf } from '@shared/zaldek-table/source-of';
import { openUserPermissionsDialog } from './open-dialogs';
import { placed } from './placed-permissions';
import { settingsOf, userRows } from './user-permission-row';
import type { UserPermissionRow } from './user-permission-row';

/** Holds the users with permissions of their own, and the actions on them. The page provides it to its cells. */
@Injectable()
export class UserPermissionDesk {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);

  readonly users = followingResource(['person'], {
    stream: () => this.apiUsersService.getUsersPermissions().pipe(map(userRows)),
  });
  /**
   * The table gets an empty list until there is a value, so value() is not read before that.
   */
  readonly rows = sourceOf(() => (this.users.hasValue() ? this.users.value() : []));

  async edit(user: UserPermissionRow): Promise<void> {
    await openUserPermissionsDialog(this.injector, user);
  }

  /** Deletes the user's own settings, so that only those of their roles apply. */
  async remove(user: UserPermissionRow): Promise<void> {
    // A row holds the whole name in one field, so it is passed as the first name.
    const typeData = whoIs(this.injector, { ...user, firstName: user.name });
    const question = { type: 'confirm-delete-permissions', typeData } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    // settingsOf gives null for a permission that only follows the roles. The other values are the
    // user's own settings, and each deletion names one code.
    const settings = placed(settingsOf(user)).map(({ code }) =>
      this.apiUsersService.deleteUserPermisions(user.id, code),
    );
    // The deletions start together when forkJoin is subscribed to. It fails with the first error,
    // and a deletion already carried out is not undone.
    await attempt(this.injector, forkJoin(settings));
  }
}
