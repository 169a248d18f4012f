import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Id, Json, StadiumRecord } from '@core/records';
import { ApiClient, at, query } from './rest';

/** The location of a venue. There are no results if the map service does not find it. */
export interface VenuePlace {
  results: { formatted_address: string; geometry: { location: { lat: number; lng: number } } }[];
}

export type FoundAddress = Pick<StadiumRecord, 'address' | 'latitude' | 'longitude'>;

/** Mode "API" is for the super administrators' list. */
export type StadiumBody = FoundAddress & { id?: Id; name: string; mode: 'CLUB' | 'API' };

/** The venues of games, and the search for addresses. */
@Injectable({ providedIn: 'root' })
export class ApiGameFieldService extends ApiClient {
  getLatAndLng(venue: Id): Observable<VenuePlace> {
    return this.rest.silentRaw.search('/games/map', { stadiumId: venue });
  }

  getStadium(venue: Id): Observable<StadiumRecord> {
    return this.rest.get(at`/stadiums/${venue}`);
  }

  getAllStadiums(name = ''): Observable<StadiumRecord[]> {
    const filter = query({ from: 0, limit: 1800, name: name || undefined });
    return this.rest.get(at`/clubs/${this.club}/stadiums${filter}`);
  }

  /** Updates the venue if it has an id, otherwise creates it. */
  createStadium(clubId: Id, venue: StadiumBody): Observable<StadiumRecord> {
    return this.rest.silentRaw.post(at`/clubs/${clubId}/maps/creation`, venue);
  }

  searchDirection(address: string): Observable<FoundAddress[]> {
    return this.rest.get(at`/maps/search${query({ address })}`);
  }

  deleteStadium(venue: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/stadiums/${venue}`);
  }
}
