import { inject, Injectable } from '@angular/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { FileText } from '@core/records';
import { saveFile } from '@shared/save-file';

const extensions = new Map([
  ['image/jpeg', 'jpg'],
  ['image/png', 'png'],
  ['application/pdf', 'pdf'],
]);

export const isDataUrl = (file: FileText): boolean => file.startsWith('data:');

/**
 * Returns the media type of a data URL, or of a stored name such as "….jpg;image.jpeg". A blob has the page's origin, so
 * anything but a picture or a PDF is treated as plain bytes.
 */
export function mediaTypeOf(file: FileText): string {
  const named = isDataUrl(file) ? file.slice(5, file.indexOf(';')) : (file.split(';')[1]?.replace('.', '/') ?? file);
  const ending = named.toLowerCase().split(/[./]/).at(-1)!.replace('jpeg', 'jpg');
  return [...extensions].find(([, extension]) => extension === ending)?.[0] ?? 'application/octet-stream';
}

/** Reads the files among a form's answers. Stored ones need the session's token, so they are never linked directly. */
@Injectable({ providedIn: 'root' })
export class StoredFiles {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);

  async blobOf(file: FileText): Promise<Blob> {
    const bytes = isDataUrl(file)
      ? Uint8Array.from(atob(file.slice(file.indexOf(',') + 1)), (character) => character.charCodeAt(0))
      : (await this.apiClubsService.getImageToDownload(this.apiInscriptionsService.getImageFromInscription(file)))
          .response;
    return new Blob([bytes], { type: mediaTypeOf(file) });
  }

  async download(file: FileText, name: string): Promise<void> {
    const extension = extensions.get(mediaTypeOf(file));
    saveFile(await this.blobOf(file), extension ? `${name}.${extension}` : name);
  }
}
