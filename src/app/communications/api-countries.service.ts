/*
 * Loads postal codes, countries, regions and towns. The lookup narrows step by step: a country's
 * id leads to its regions, and both ids together lead to the towns. Without those ids the
 * observable fails and no request is sent. The two methods for all regions and all cities skip
 * these steps.
 */
import { Injectable } from '@angular/core';
import { throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { Id, Place, PostalCode } from '@core/records';
import { ApiClient, at, query } from './rest';

/** The places in Spain, then all the others. */
type PlacesOfSpainAndOthers = [Place[], Place[]];

/** The places that address forms offer. Most of these URLs start with the club. */
@Injectable({ providedIn: 'root' })
export class ApiCountriesService extends ApiClient {
  getPostalCode(search: string): Observable<PostalCode[]> {
    return this.rest.get(at`/postal_code${query({ search })}`);
  }

  getPostalCodes(): Observable<PostalCode[]> {
    return this.rest.get('/postal_code');
  }

  getPostalbyId(id: Id): Observable<PostalCode> {
    return this.rest.get(at`/postal_code/${id}`);
  }

  /**
   * An empty list sends no `countryIds` parameter at all, rather than a filter that names no
   * country.
   */
  getCountries(countryIds: Id[] = []): Observable<Place[]> {
    return this.rest.get(at`/${this.club}/newcountries${query(countryIds.length ? { countryIds } : {})}`);
  }

  getRegions(countryId: Id | null): Observable<Place[]> {
    // The failure arrives through the observable and is not thrown at the call, so it has to be
    // handled in the subscription.
    if (!countryId) return throwError(() => new Error(''));
    return this.rest.get(at`/${this.club}/newcountries/${countryId}/regions`);
  }

  getAllRegions(): Observable<PlacesOfSpainAndOthers> {
    return this.rest.get(at`/${this.club}/regions`);
  }

  getTowns(countryId: Id | null, regionId: Id | null): Observable<Place[]> {
    if (!countryId || !regionId) return throwError(() => new Error('CountryId or RegionId Not found'));
    return this.rest.get(at`/${this.club}/newcountries/${countryId}/regions/${regionId}/cities`);
  }

  getAllCities(): Observable<PlacesOfSpainAndOthers> {
    return this.rest.get(at`/${this.club}/cities`);
  }
}
