import { isPlatformServer } from '@angular/common';
import { DOCUMENT, inject, Injectable, makeStateKey, PLATFORM_ID, TransferState } from '@angular/core';
import { tap } from 'rxjs';
import type { MonoTypeOperatorFunction } from 'rxjs';
import type { Id } from './records';

const renderedClub = makeStateKey<Id>('renderedClub');

/** The server renders the club of the address, while a signed-in person's browser may start with another one. */
@Injectable({ providedIn: 'root' })
export class RenderedPage {
  private readonly transferState = inject(TransferState);
  private readonly document = inject(DOCUMENT);
  private readonly isServer = isPlatformServer(inject(PLATFORM_ID));
  /** Whether the browser shows what the server has rendered. */
  private isKept = false;

  /** Discards a page that was rendered for another club. To be called before the root screen is created. */
  keepOnlyFor(clubId: Id): void {
    if (this.isServer) return this.transferState.set(renderedClub, clubId);
    this.isKept = this.transferState.get(renderedClub, clubId) === clubId;
    if (this.isKept) return;
    const root = this.document.querySelector('app-root');
    // Without this attribute Angular builds the page anew; hydration would leave deferred blocks as they came.
    root?.removeAttribute('ngh');
    root?.replaceChildren();
  }

  /** Passes on what the server has loaded for a page, to be taken once in the browser. */
  hand<T>(name: string): MonoTypeOperatorFunction<T> {
    return tap((value) => {
      if (this.isServer) this.transferState.set(makeStateKey<T>(name), value);
    });
  }

  /**
   * Returns what the server has loaded for a page. A signed-in user's browser sends the request again, and a page that
   * waited for the answer would be emptied under the user's finger.
   */
  take<T>(name: string): T | undefined {
    const key = makeStateKey<T | undefined>(name);
    const value = this.isKept ? this.transferState.get(key, undefined) : undefined;
    if (!this.isServer) this.transferState.remove(key);
    return value;
  }
}
