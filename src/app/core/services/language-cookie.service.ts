import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID, REQUEST } from '@angular/core';

const oneYear = 365 * 24 * 60 * 60;

/** Tells the rendering server which language this browser chose, since the server cannot read the device's storage. */
@Injectable({ providedIn: 'root' })
export class LanguageCookie {
  private readonly request = inject(REQUEST, { optional: true });
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /** The language code that came with the request being rendered. Always undefined in the browser. */
  read(): string | undefined {
    return /(?:^|;\s*)language=([a-z]+)/.exec(this.request?.headers.get('cookie') ?? '')?.[1];
  }

  write(code: string): void {
    if (this.isBrowser) this.document.cookie = `language=${code}; Path=/; Max-Age=${oneYear}; SameSite=Lax`;
  }
}
