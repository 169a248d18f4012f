import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { RecordChanges } from '@core/requests/record-changes';
import type { Id } from '@core/records';
import { RequestStatus } from './request-status';

/** The ids by which the platform addresses one request. */
export interface RequestRef {
  id: Id;
  inscriptionId: Id;
}

/** Rejects a request once, unless a colleague has accepted it since it was shown. */
export async function rejectPending(injector: Injector, { id, inscriptionId }: RequestRef): Promise<void> {
  const api = injector.get(ApiInscriptionsService);
  const { status } = await beforeSave(api.getInscriptionData([id]));
  if (status >= RequestStatus.rejected) injector.get(RecordChanges).announce(['request', 'task']);
  if (status > RequestStatus.rejected) throw new Refused('module.registrations.accepted_meanwhile');
  if (status < RequestStatus.rejected) await firstValueFrom(api.rejectInscriptionRequest(inscriptionId, id));
}
