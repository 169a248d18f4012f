import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import { openConfirmDialog } from '../dialogs/open-dialogs';
import { attemptRead } from '../feedback/attempt';
import { accessNotice } from './access';
import type { Access } from './access';

/**
 * Asks before somebody becomes a tutor if the club knows something that speaks against it. Where a single press would make
 * them one, and nothing on the screen has named the person, `always` asks in ordinary cases, too.
 */
export async function confirmTutor(injector: Injector, access: Omit<Access, 'as'>, always = false): Promise<boolean> {
  const reading = accessNotice(injector, { ...access, as: 'tutor' });
  const notice = await attemptRead(
    injector,
    reading.then((found) => found ?? { lines: [], isDoubtful: false }),
  );
  if (!notice) return false;
  if (!notice.isDoubtful && !always) return true;
  return openConfirmDialog(injector, {
    type: notice.isDoubtful ? 'add-doubtful-rol' : 'add-rol',
    typeData: fullNameOf(access.viewer),
    subject: `${injector.get(TranslateService).instant('global.roles.TUTof')}: ${fullNameOf(access.person)}`,
    warning: notice.lines.join('\n'),
  });
}
