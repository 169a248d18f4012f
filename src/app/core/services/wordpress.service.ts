import { inject, Injectable } from '@angular/core';
import { DeviceStorage } from './device-storage.service';
import { EventStream } from './event-stream';

export interface WordpressEvents {
  refresh: unknown;
  duplicatePage: unknown;
}

/** Caches the club's content site on the device, and carries events between its screens. */
@Injectable({ providedIn: 'root' })
export class WordpressService extends EventStream<WordpressEvents> {
  private readonly storage = inject(DeviceStorage);

  wordpressLogout(): void {
    this.storage.remove('wordpress_token', 'wordpress_url', 'wordpress_apiUrl', 'wordpress_headers');
  }
}
