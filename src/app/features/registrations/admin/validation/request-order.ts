import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom, from } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionRequestRecord, JoinedInscriptionData, UserRecord } from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { RequestStatus } from '../../requests/request-status';

/** The request of a validation's tab, with what the list that has opened it knows of it. */
export type ListedRequest = Pick<InscriptionRequestRecord, 'id'> & Partial<InscriptionRequestRecord>;

export interface OrderedRequest {
  id: Id;
  status: number;
  inscription: { id: Id; title: string };
}

/** What the steps need and the page before them has begun to read. The navigation to them takes it along as its `info`. */
export interface ValidationReads {
  /** The data of the request, if it is the only one to validate. */
  data?: Promise<JoinedInscriptionData>;
  users?: Promise<UserRecord[]>;
}

/** Returns a function that reads something for a step. Its first call takes what the page before has begun to read. */
export function injectStartedRead<Response>(
  name: keyof ValidationReads,
  read: () => Observable<Response>,
): () => Observable<Response> {
  const { info } = inject(Router).currentNavigation()?.extras ?? {};
  let started = (info as Partial<Record<typeof name, Promise<Response>>> | undefined)?.[name];
  return () => {
    const response = started ? from(started) : read();
    started = undefined;
    return response;
  };
}

/** Returns a function that reads the present state of the requests that were sent together with this tab's. */
export function injectOrderReader(): () => Promise<OrderedRequest[]> {
  const api = inject(ApiInscriptionsService);
  const { id, inscriptionRelation } = injectRecordTab<ListedRequest>().info;
  return async () => {
    const order = inscriptionRelation ?? (await readOrder(id));
    if (order) return firstValueFrom(api.getInscriptionsOrderByUuid(order));
    // A request without a relation key is an order of its own.
    const { status, inscriptions } = await firstValueFrom(api.getInscriptionData([id]));
    return [{ id, status, inscription: inscriptions[0] }];
  };

  async function readOrder(request: Id): Promise<string | undefined> {
    const { inscriptions } = await firstValueFrom(api.getInscriptionRequestByIdNew(request));
    return inscriptions[0].inscriptionRequest[0].inscriptionRelation;
  }
}

/** Returns a function that tells whether the office has decided on one of these requests meanwhile. */
export function injectDecisionReader(): (requests: readonly Id[]) => Promise<boolean> {
  const readOrder = injectOrderReader();
  return async (requests) =>
    (await beforeSave(readOrder())).some(({ id, status }) => requests.includes(id) && status !== RequestStatus.pending);
}
