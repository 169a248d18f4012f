import { inject, Injectable, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { forkJoin, map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { attempt } from '@shared/feedback/attempt';
import { openUserPermissionsDialog } from './open-dialogs';
import { ownSettings, userRows } from './user-permission-row';
import type { UserPermissionRow } from './user-permission-row';

/** The people with settings of their own, and what can be done with one of them. The page provides it to its cells. */
@Injectable()
export class UserPermissionDesk {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);

  readonly users = rxResource({
    stream: () =>
      this.apiUsersService.getUsersPermissions().pipe(map((users) => new ClientDataSource(userRows(users)))),
  });

  async edit(user: UserPermissionRow): Promise<void> {
    if (await openUserPermissionsDialog(this.injector, user)) this.users.reload();
  }

  /** Leaves the person what their roles grant. */
  async remove(user: UserPermissionRow): Promise<void> {
    const question = { type: 'confirm-delete-permissions', typeData: user.name } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    const settings = ownSettings(user).map(({ code }) => this.apiUsersService.deleteUserPermisions(user.id, code));
    if (await attempt(this.injector, forkJoin(settings))) this.users.value()?.remove(user);
    // Some of the settings may be gone.
    else this.users.reload();
  }
}
