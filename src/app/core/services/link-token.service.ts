import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID } from '@angular/core';
import { isSecretPage } from '../back-history';

/**
 * The tokens that mail links bring to the sign-in and payment pages. Whoever reads one may act for its owner, so it is
 * removed from the address at once. It stays in memory until it has been used, so that its page survives "back".
 */
@Injectable({ providedIn: 'root' })
export class LinkToken {
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  /** By the last segment of the page's path. */
  private readonly tokens = new Map<string, string>();

  /** Must be called before the first navigation and before any third-party script runs. */
  collect(): void {
    const { defaultView, location } = this.document;
    // The rendering server only redirects such an address, and the token must travel with it.
    if (!this.isBrowser || !isSecretPage(location.pathname)) return;
    const address = new URL(location.href);
    const token = address.searchParams.get('token');
    if (token === null) return;
    address.searchParams.delete('token');
    defaultView?.history.replaceState(null, '', address);
    this.put(address.pathname.split('/').filter(Boolean).at(-1)!, token);
  }

  /** Hands a token to a page without writing it into an address. */
  put(page: string, token: string): void {
    this.tokens.set(page, token);
  }

  of(page: string): string | null {
    return this.tokens.get(page) ?? null;
  }

  /** Whether a link has not done its job yet. A reload would lose its token. */
  isHeld(): boolean {
    return this.tokens.size > 0;
  }

  /** To be called once the link has done its job. */
  forget(): void {
    this.tokens.clear();
  }
}
