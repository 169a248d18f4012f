/*
 * Loads a stored file as a blob and shows it through an object URL. The `file` input drives the
 * resource, an effect turns its blob into `url`, and the template falls back to the default
 * picture while `url` is null.
 */
import { Component, effect, inject, input, resource, signal } from '@angular/core';
import { StoredFiles } from '../../shared/stored-files';

/** Shows a picture that was sent with a request, or the default one if there is none or it cannot be read. */
@Component({
  selector: 'app-stored-image',
  template: `<img [src]="url() ?? 'assets/img/default.jpg'" [alt]="label()" (error)="url.set(null)" />`,
  styles: `
    img {
      display: block;
      max-width: min(100%, 280px);
      max-height: 180px;
      border-radius: var(--radius-s);
    }

    /* A picture that nobody has sent takes less room than one to look at. */
    [src^='assets'] {
      max-width: 72px;
    }
  `,
})
export class StoredImageComponent {
  private readonly files = inject(StoredFiles);

  readonly file = input.required<string>();
  readonly label = input.required<string>();

  /**
   * Writable because two sides set it: the effect below, and the image itself when the browser
   * cannot draw the file.
   */
  protected readonly url = signal<string | null>(null);
  private readonly blob = resource({
    // With undefined as its parameter a resource does not run its loader, so an empty name causes
    // no request.
    params: () => this.file() || undefined,
    loader: ({ params: file }) => this.files.blobOf(file),
  });

  constructor() {
    effect((onCleanup) => {
      const url = this.blob.hasValue() ? URL.createObjectURL(this.blob.value()) : null;
      this.url.set(url);
      // An object URL keeps its blob in memory until it is revoked. The cleanup runs before the
      // next picture is set and when the component is destroyed.
      if (url) onCleanup(() => URL.revokeObjectURL(url));
    });
  }
}
