import { isPlatformServer } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID, REQUEST } from '@angular/core';

/** The URL of the page: the window's, or the request's on the rendering server. */
@Injectable({ providedIn: 'root' })
export class PageAddress {
  private readonly request = inject(REQUEST, { optional: true });
  private readonly document = inject(DOCUMENT);
  private readonly isServer = isPlatformServer(inject(PLATFORM_ID));

  private get url(): URL {
    const address = this.isServer ? this.request?.url : this.document.location?.href;
    return new URL(address || 'http://localhost/');
  }

  /** Host name without port. */
  get hostname(): string {
    return this.url.hostname;
  }

  /** Scheme and host name without port. A rendering server stands behind a gateway that speaks https for it. */
  get origin(): string {
    const { protocol, hostname } = this.url;
    if (!this.isServer) return `${protocol}//${hostname}`;
    return `${isLocal(hostname) ? 'http:' : 'https:'}//${hostname}`;
  }

  /** The same with the port, as links to this very server need it. */
  get originWithPort(): string {
    const { port } = this.url;
    return port ? `${this.origin}:${port}` : this.origin;
  }

  get path(): string {
    return this.url.pathname;
  }
}

const isLocal = (hostname: string) => hostname === 'localhost' || hostname.endsWith('.localhost');
