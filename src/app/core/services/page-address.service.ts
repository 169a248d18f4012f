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

  /** Scheme and host name without port. On the server it assumes an HTTPS proxy, except for local hosts. */
  get origin(): string {
    const { protocol, hostname } = this.url;
    if (!this.isServer) return `${protocol}//${hostname}`;
    return `${isLocal(hostname) ? 'http:' : 'https:'}//${hostname}`;
  }

  /** The origin including the port, for links back to this server. */
  get originWithPort(): string {
    const { port } = this.url;
    return port ? `${this.origin}:${port}` : this.origin;
  }

  get path(): string {
    return this.url.pathname;
  }
}

const isLocal = (hostname: string) => hostname === 'localhost' || hostname.endsWith('.localhost');
