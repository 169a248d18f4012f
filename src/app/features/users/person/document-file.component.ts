/*
 * Turns a stored file or a data URL into a blob and shows its object URL as a link or as a
 * thumbnail that opens larger. The resource produces the address from the file input, and an
 * effect releases it again. The bytes, not the declared type, decide whether the blob counts as a
 * PDF or an image. The file also holds the size limit and the dialog for picking such documents.
 */
import { Component, effect, inject, input, resource } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { addressOf, at, query } from '@communications/rest';
import { loaded } from '@core/loaded';
import type { FileText } from '@core/records';
import { AppService } from '@core/services/app.service';
import { isDataUrl } from '@features/registrations/shared/stored-files';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { escapeHtml } from '@shared/text/escape-html';

/** The largest identity, medical or mandate file, in bytes. */
export const maxDocumentSize = 1_572_864;

/**
 * The limit passed on is 1.5 × 1024 × 1024 bytes. The caller supplies the injector and the
 * accepted file types.
 */
export const pickDocument = (injector: Injector, fileTypes: string[]) =>
  openFilesImportDialog(
    injector,
    {
      fileTypes,
      title: 'module.shared.files_import.select_file',
      message: 'module.shared.files_import.select_image_size_message',
      maxSize: maxDocumentSize,
    },
    { size: 'modal-lg' },
  );

/** Shows an identity or medical file. A stored one needs the session's token, so it is fetched and shown as a blob. */
@Component({
  selector: 'app-document-file',
  imports: [LoadStateComponent],
  template: `
    @if (!address.hasValue()) {
      <app-load-state size="small" [of]="address" />
    } @else if (asLink()) {
      <a target="_blank" rel="noopener" [href]="address.value()" [download]="label()">{{ label() }}</a>
    } @else {
      <button type="button" (click)="setImagesModal(address.value())">
        <img width="125" height="100" [src]="address.value()" [alt]="label()" />
      </button>
    }
  `,
  styles: `
    button {
      cursor: zoom-in;
    }
    img {
      display: block;
      width: 125px;
      height: 100px;
      border: 1px solid var(--line);
      border-radius: var(--radius-s);
      object-fit: cover;
    }
  `,
})
export class DocumentFileComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly appService = inject(AppService);
  private readonly translate = inject(TranslateService);

  /** The stored file's name, or a data URL. */
  readonly file = input.required<FileText>();
  readonly label = input.required<string>();
  /**
   * Sent as the type in the query for a stored file; a data URL does not use it.
   */
  readonly documentType = input<string>();
  readonly asLink = input(false);

  /**
   * A new file starts the loader again. documentType is read while loading and is not a parameter
   * of its own.
   */
  protected readonly address = resource({
    params: this.file,
    loader: async ({ params }) => URL.createObjectURL(await this.blobOf(params)),
  });

  constructor() {
    // An object URL keeps its blob in memory until it is revoked. The cleanup runs when the
    // address changes and when the component is destroyed, so the URL stays valid while it is
    // displayed.
    effect((onCleanup) => {
      const address = loaded(this.address);
      if (address) onCleanup(() => URL.revokeObjectURL(address));
    });
  }

  protected setImagesModal(address: string): void {
    // All three values go into an HTML string, also inside attributes, so they are escaped first.
    // A label "<b>" would otherwise become an element.
    const [source, label, download] = [address, this.label(), this.translate.instant('global.button.download')].map(
      escapeHtml,
    );
    const html = `
      <img class="image" src="${source}" alt="${label}">
      <div class="bottom-actions">
        <span>${label}</span><a href="${source}" target="_blank" download="${label}.jpg">${download}</a>
      </div>`;
    this.appService.broadcast('openModal', { open: true, imagesModal: [{ html }], imagePointer: 0 });
  }

  private async blobOf(file: FileText): Promise<Blob> {
    // A function, so that the request address is built only for a stored file and a long data URL
    // never ends up in a path.
    const address = () => addressOf(at`/documentation/${file}${query({ type: this.documentType() })}`);
    // For a data URL, the part after the first comma is decoded from base64, and each character
    // code becomes one byte: "AAEC" gives 0, 1, 2.
    const bytes = isDataUrl(file)
      ? Uint8Array.from(atob(file.slice(file.indexOf(',') + 1)), (character) => character.charCodeAt(0))
      : new Uint8Array((await this.apiClubsService.getImageToDownload(address())).response);
    // A blob has the page's origin, so it only ever gets a type that cannot run.
    const isPdf = new TextDecoder().decode(bytes.subarray(0, 4)) === '%PDF';
    // Everything that does not begin with %PDF is labelled image/jpeg, even if its data URL named
    // another image type.
    return new Blob([bytes], { type: isPdf ? 'application/pdf' : 'image/jpeg' });
  }
}
