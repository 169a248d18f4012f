import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, JoinedInscriptionData } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { injectSlot } from '@layout/table-tabs/record-tab';

export interface OrderedRequest {
  id: Id;
  status: number;
  inscription: { id: Id; title: string };
}

/** The data of the requests to validate. The navigation to the steps takes them along as its `info`. */
export type ValidationRead = Promise<JoinedInscriptionData>;

/** Returns a function that reads the present state of the requests that were sent together with this tab's. */
export function injectOrderReader(): () => Promise<OrderedRequest[]> {
  const api = inject(ApiInscriptionsService);
  const { id = '', inscriptionRelation } = inject(RegistrationsRequestsService).getData(injectSlot()()) ?? {};
  return async () => {
    if (inscriptionRelation) return firstValueFrom(api.getInscriptionsOrderByUuid(inscriptionRelation));
    // A request without a relation key is an order of its own.
    const { status, inscriptions } = await firstValueFrom(api.getInscriptionData([id]));
    return [{ id, status, inscription: inscriptions[0] }];
  };
}
