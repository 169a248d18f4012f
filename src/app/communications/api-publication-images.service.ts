/*
 * Uploads publication images, builds the addresses of their sizes and passes viewer events between
 * screens. Only the upload sends a request; the address methods turn an image id into a string at
 * once, so their callers have nothing to subscribe to.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Id } from '@core/records';
import { EventStream } from '@core/services/event-stream';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { addressOf, ApiClient, at } from './rest';

export interface PublicationImagesEvents {
  /** The full-screen viewer was closed. */
  modalClosed: unknown;
}

@Injectable({ providedIn: 'root' })
export class ApiPublicationImagesService extends ApiClient {
  private readonly events = new EventStream<PublicationImagesEvents>();

  /**
   * Both methods are bound to the private stream, so a caller can pass them on as plain functions
   * without losing `this`.
   */
  readonly broadcast = this.events.broadcast.bind(this.events);
  readonly subscribe = this.events.subscribe.bind(this.events);

  /** `image` is Base64 without the data URL prefix. */
  uploadImage(image: string, progress?: UploadProgress): Observable<{ id: Id }> {
    return this.rest.upload('/publication_images', { data: image }, progress);
  }

  getUrlImageThumbnail(image: Id): string {
    return addressOf(at`/publication_images/${image}.thumbnail.jpg`);
  }

  getUrlImageMedium(image: Id): string {
    return addressOf(at`/publication_images/${image}.medium.jpg`);
  }

  getUrlImageLarge(image: Id): string {
    return addressOf(at`/publication_images/${image}.large.jpg`);
  }
}
