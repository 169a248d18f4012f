/*
 * Fetches a picture of an injury as a blob and shows it through an object URL. `fileId` drives the
 * `url` resource, whose state decides between the image, a button for another try and a spinner.
 * The resource also governs how long the object URL lives.
 */
import { HttpClient } from '@angular/common/http';
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, switchMap } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { IconButtonComponent } from '@shared/icon-button.component';

/** Emits a URL for the file, which is valid until the subscription ends. */
const objectUrl = (file: Blob) =>
  new Observable<string>((subscriber) => {
    const url = URL.createObjectURL(file);
    // Nothing completes the observable here: completion would run the teardown at once and revoke
    // the URL before the image has loaded.
    subscriber.next(url);
    return () => URL.revokeObjectURL(url);
  });

/** A medical picture. An image tag sends no token, so the file is fetched first. */
@Component({
  selector: 'app-injury-image',
  imports: [IconButtonComponent, SpinnerComponent, TranslatePipe],
  template: `
    @if (url.hasValue()) {
      <img [src]="url.value()" [alt]="'module.injuries.images' | translate" />
    } @else if (url.error()) {
      <app-icon-button icon="fas fa-rotate-right" text="global.state.load_failed" (click)="url.reload()" />
    } @else {
      <app-spinner size="inline" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    img {
      width: 100%;
      aspect-ratio: 1;
      object-fit: contain;
    }
  `,
})
export class InjuryImageComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly http = inject(HttpClient);

  readonly fileId = input.required<string>();

  protected readonly url = rxResource({
    params: this.fileId,
    // A changed `fileId`, a reload or the end of the component unsubscribes from the former
    // stream, which revokes its URL and frees the blob.
    stream: ({ params }) =>
      this.http.get(this.api.getInjuryImageUrl(params), { responseType: 'blob' }).pipe(switchMap(objectUrl)),
  });
}
