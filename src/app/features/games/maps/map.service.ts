import { HttpClient } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { catchError, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';

export interface Position {
  lat: number;
  lng: number;
}

/** The address at a position, or a text that says why there is none. */
export type Geocoded = { address: string } | { failure: string };

interface GeocoderResponse {
  status: string;
  results?: { formatted_address: string }[];
}

/** The deployment's map service and the device's position. `MapComponent` draws the maps. */
@Injectable({ providedIn: 'root' })
export class MapService {
  private readonly document = inject(DOCUMENT);
  private readonly http = inject(HttpClient);

  directionsTo({ lat, lng }: Position): string {
    return `${environment.maps.site}/maps/search/?api=1&query=${lat},${lng}`;
  }

  /** Emits null if the deployment has no geocoder. */
  reverseGeocode({ lat, lng }: Position): Observable<Geocoded | null> {
    const url = environment.maps.reverseGeocoding.replace('{lat}', String(lat)).replace('{lng}', String(lng));
    if (!url) return of(null);
    return this.http.get<GeocoderResponse>(url).pipe(
      catchError(() => of<GeocoderResponse>({ status: 'ERROR' })),
      map(({ status, results }) => {
        if (status !== 'OK') return { failure: `Geocoder failed due to: ${status}` };
        return results?.length ? { address: results[0].formatted_address } : { failure: 'No results found' };
      }),
    );
  }

  /** Resolves with null if the device has no position or the person refuses to share it. */
  devicePosition(): Promise<Position | null> {
    const geolocation = this.document.defaultView?.navigator.geolocation;
    return new Promise((resolve) => {
      if (!geolocation) return resolve(null);
      geolocation.getCurrentPosition(
        ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
        () => resolve(null),
      );
    });
  }
}
