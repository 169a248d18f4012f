import { HttpClient } from '@angular/common/http';
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, switchMap } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { SpinnerComponent } from '@shared/feedback/spinner.component';

/** Emits a URL for the file, which is valid until the subscription ends. */
const objectUrl = (file: Blob) =>
  new Observable<string>((subscriber) => {
    const url = URL.createObjectURL(file);
    subscriber.next(url);
    return () => URL.revokeObjectURL(url);
  });

/** A medical picture. An image tag sends no token, so the file is fetched first. */
@Component({
  selector: 'app-injury-image',
  imports: [MatIconButton, SpinnerComponent, TranslatePipe],
  template: `
    @if (url.hasValue()) {
      <img [src]="url.value()" [alt]="'module.injuries.images' | translate" />
    } @else if (url.error()) {
      <button matIconButton [attr.aria-label]="'global.state.load_failed' | translate" (click)="url.reload()">
        <i class="fas fa-rotate-right" aria-hidden="true"></i>
      </button>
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
    stream: ({ params }) =>
      this.http.get(this.api.getInjuryImageUrl(params), { responseType: 'blob' }).pipe(switchMap(objectUrl)),
  });
}
