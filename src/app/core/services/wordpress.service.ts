import { inject, Injectable } from '@angular/core';
import { DeviceStorage } from './device-storage.service';

/** Caches the club's content site on the device. */
@Injectable({ providedIn: 'root' })
export class WordpressService {
  private readonly storage = inject(DeviceStorage);

  wordpressLogout(): void {
    this.storage.remove('wordpress_token', 'wordpress_url', 'wordpress_apiUrl', 'wordpress_headers');
  }
}
