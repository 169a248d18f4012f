import { DOCUMENT, inject, Injectable, Injector } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { Phone } from '@core/services/phone.service';
import { closeDrawerAndDialogs } from '@shared/dialogs/close-top-layer';
import { rebuildPage } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { openBeside } from '@shared/text/open-beside';
import { offerFile } from './device-files';

/**
 * Follows the links that screens leave to the browser. A web view has no second window and no downloads: it would
 * ignore such a link, or load it in place of the application.
 */
@Injectable({ providedIn: 'root' })
export class WebViewLinks {
  private readonly document = inject(DOCUMENT);
  private readonly globalVars = inject(GlobalVars);
  private readonly phone = inject(Phone);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly injector = inject(Injector);

  watch(): void {
    const onClick = (event: Event) => {
      const link = (event.target as Element).closest('a[href]');
      if (!(link instanceof HTMLAnchorElement)) return;
      afterOtherListeners(event, () => {
        if (event.defaultPrevented) return;
        event.preventDefault();
        this.follow(link);
      });
    };
    this.document.addEventListener('click', onClick, { capture: true });
  }

  private follow({ href, protocol, host, pathname, search, hash, download, target }: HTMLAnchorElement): void {
    const { location } = this.document;
    const isOwn = protocol === location.protocol && host === location.host;
    // The system's browser does not hold the session, so the admin area opens here.
    const opensBeside = target === '_blank' && !pathname.includes('/admin/');
    if (protocol === 'blob:') void attempt(this.injector, offerFile(href, download));
    else if (isOwn && opensBeside) openBeside(this.injector, pathname + search + hash);
    else if (isOwn) void this.open(pathname + search + hash);
    // The share menus build these links themselves; one that a user wrote would be refused.
    else if (protocol === 'whatsapp:') this.phone.openBrowser(href, '');
    else this.globalVars.openHyperLink(href);
  }

  /**
   * Stands in for the document that a browser would load: no dialog with the link in it stays over the page, and a list
   * that was open already is read again.
   */
  private async open(address: string): Promise<void> {
    if (!(await this.unsavedChanges.mayLose())) return;
    await closeDrawerAndDialogs(this.injector);
    await rebuildPage(this.injector, address);
  }
}

/** Runs the action where the event stops bubbling. That need not be the window: a checkbox's label keeps its clicks. */
function afterOtherListeners(event: Event, action: () => void): void {
  const path = event.composedPath();
  const listening = new AbortController();
  for (const step of path) {
    const listener = (seen: Event) => {
      // eslint-disable-next-line @typescript-eslint/no-deprecated -- Nothing else tells whether the event was stopped.
      if (seen === event && (event.cancelBubble || step === path.at(-1))) action();
    };
    step.addEventListener(event.type, listener, { signal: listening.signal });
  }
  setTimeout(() => listening.abort());
}
