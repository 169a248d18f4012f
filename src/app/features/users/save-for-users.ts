import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { errorStatus, PartlyDone } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { saveWithNotice } from '@shared/dialogs/attempt-with-dialog';
import { showFailure } from '@shared/feedback/attempt';
import { doneText, withLeftOut } from '@shared/feedback/done-rows';

/**
 * Saves something for several users at once, and then shows for how many. If a colleague has deleted some of them, the
 * platform refuses the whole request, so it is sent again without them.
 */
export async function saveForUsers(injector: Injector, users: Id[], save: (users: Id[]) => unknown): Promise<void> {
  const done = (count: number) => doneText(injector, { rows: 'users' }, count);
  try {
    await saveWithNotice(injector, save(users), done(users.length));
  } catch (error) {
    if (errorStatus(error) !== 404 && !(error instanceof PartlyDone)) throw error;
    const reading = firstValueFrom(injector.get(ApiUsersService).getClubUsersById(users));
    // On a dead line the first failure still tells more.
    const found = await reading.catch(() => Promise.reject(error));
    const known = new Set(found.map(({ id }) => id));
    const present = users.filter((id) => known.has(id));
    const count = users.length - present.length;
    // The category or the team may be gone instead.
    if (!count) throw error;
    const message = withLeftOut(injector, done(present.length), { count, why: 'module.user.left_gone' });
    if (present.length) await saveWithNotice(injector, save(present), message);
    // The dialog closes all the same: nobody is left for another try.
    else showFailure(injector, message);
  }
}
