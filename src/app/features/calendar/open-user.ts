/*
 * Looks a person up by id and opens the first match, or reports that loading failed.
 */
import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { openUserTab } from '@features/users/shared/open-dialogs';
import { showFailure } from '@shared/feedback/attempt';

/** Opens a person's card in the user database. */
export async function openUser(injector: Injector, userId: Id): Promise<void> {
  // A failed request becomes an empty list, so it ends in the same message as an id without a
  // match.
  const users = await firstValueFrom(injector.get(ApiUsersService).getUserById(userId, false, true)).catch(() => []);
  if (users.length) await openUserTab(injector, users[0]);
  else showFailure(injector, 'global.state.load_failed');
}
