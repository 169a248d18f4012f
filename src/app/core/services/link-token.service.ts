import { DOCUMENT, inject, Injectable } from '@angular/core';
import { isSecretPage } from '../back-history';

/**
 * The token with which a mail's link leads to a page of the sign-in area. Whoever reads it may act for its owner, so it
 * leaves the address before anything else looks there, and is given out once.
 */
@Injectable({ providedIn: 'root' })
export class LinkToken {
  private readonly document = inject(DOCUMENT);
  private token: string | null = null;

  /** To be called before the first navigation, and before any outside script runs. */
  collect(): void {
    const { defaultView, location } = this.document;
    if (!location || !isSecretPage(location.pathname)) return;
    const address = new URL(location.href);
    const token = address.searchParams.get('token');
    if (token === null) return;
    address.searchParams.delete('token');
    defaultView?.history.replaceState(null, '', address);
    this.token = token;
  }

  /** Hands a token to the next page without writing it into an address. */
  put(token: string): void {
    this.token = token;
  }

  take(): string | null {
    const token = this.token;
    this.token = null;
    return token;
  }
}
