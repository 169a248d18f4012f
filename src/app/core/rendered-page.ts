import { isPlatformServer } from '@angular/common';
import { DOCUMENT, inject, Injectable, makeStateKey, PLATFORM_ID, TransferState } from '@angular/core';
import type { Id } from './records';

const renderedClub = makeStateKey<Id>('renderedClub');

/** The server renders the club of the address, while a signed-in person's browser may start with another one. */
@Injectable({ providedIn: 'root' })
export class RenderedPage {
  private readonly transferState = inject(TransferState);
  private readonly document = inject(DOCUMENT);
  private readonly isServer = isPlatformServer(inject(PLATFORM_ID));

  /** Discards a page that was rendered for another club. To be called before the root screen is created. */
  keepOnlyFor(clubId: Id): void {
    if (this.isServer) return this.transferState.set(renderedClub, clubId);
    if (this.transferState.get(renderedClub, clubId) === clubId) return;
    const root = this.document.querySelector('app-root');
    // Without this attribute Angular builds the page anew; hydration would leave deferred blocks as they came.
    root?.removeAttribute('ngh');
    root?.replaceChildren();
  }
}
