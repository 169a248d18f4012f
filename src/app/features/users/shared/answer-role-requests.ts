/*
 * Decides on several role requests in one call, after comparing them with a newly read list so
 * that only those still open are sent.
 */
import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { RoleDecision } from '@communications/api-inscriptions.service';
import type { Id } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { RecordChanges } from '@core/requests/record-changes';

/**
 * Answers the requests that are still pending, and returns their number. A colleague may have answered some since they were
 * shown.
 */
export async function answerRoleRequests(
  injector: Injector,
  requests: readonly Id[],
  decision: RoleDecision,
): Promise<number> {
  const api = injector.get(ApiInscriptionsService);
  const listed = new Set((await beforeSave(api.getRequests())).map(({ id }) => id));
  // With requests 3 and 5, and a list of 5 and 8, only 5 is sent and the result is 1.
  const pending = requests.filter((id) => listed.has(id));
  // An empty `requests` ends here too. The announcement has to come before the throw, which ends
  // the function.
  if (!pending.length) {
    injector.get(RecordChanges).announce(['task']);
    throw new Refused('module.shared.request.answered_meanwhile');
  }
  await firstValueFrom(api.verifyRolRequest(pending, decision));
  return pending.length;
}
