/*
 * Loads a user by id and passes the record on to `openUserTab`, treating both steps as one
 * attempt.
 */
import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { attempt } from '@shared/feedback/attempt';
import { openUserTab } from './open-dialogs';

/** Opens a person's card in the user database. */
export async function openUser(injector: Injector, userId: Id): Promise<void> {
  const open = async () => {
    const [user] = await firstValueFrom(injector.get(ApiUsersService).getUserById(userId, false, true));
    await openUserTab(injector, user);
  };
  // `open()` yields a single promise for loading and opening, so a failure in either gets the same
  // message.
  await attempt(injector, open(), 'global.state.load_failed');
}
