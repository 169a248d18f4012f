import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { InscriptionRecord } from '@core/records';
import { ApiClient, at, query } from './rest';

/** The open registrations. The site's menu asks for them on every page, which need not load the whole client for that. */
@Injectable({ providedIn: 'root' })
export class ApiOpenInscriptionsService extends ApiClient {
  /** Returns the open registrations, or their count. A count of 0 is returned as an empty object. */
  getInscriptionsActiveNew(count: true): Observable<number | Record<string, never>>;
  getInscriptionsActiveNew(count?: false): Observable<InscriptionRecord[]>;
  getInscriptionsActiveNew(count = false): Observable<unknown> {
    return this.find({ active: true, byDate: true, count: count || undefined });
  }

  protected find<T>(filter: Parameters<typeof query>[0]): Observable<T> {
    return this.rest.get(at`/clubs/${this.club}/inscriptions${query(filter)}`);
  }
}
