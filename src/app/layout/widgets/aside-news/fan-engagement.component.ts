/*
 * Waits for cookie consent, then adds the external script and tells it about later pages. The
 * host's attributes carry the page's address without its language prefix, and an artificial "load"
 * event makes the script look at them. After a navigation the order is: new address, old frame
 * removed, event sent.
 */
import { Component, computed, DOCUMENT, effect, ElementRef, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { environment } from '@environments/environment';
import { CookieConsent } from '@layout/cookie-consent';

declare global {
  interface Window {
    /** Called by the third-party script when it is ready. */
    BPReady?: (service: { init: (settings: { app_id: string; lang: string }) => void }) => void;
  }
}

const scriptId = 'bp-script';

/**
 * The element into which an external script draws content for the current page. The script looks for it on the window's
 * "load" event.
 */
@Component({
  selector: 'app-fan-engagement',
  template: '',
  styles: `
    :host {
      display: block;
    }
    :host(:not(:empty)) {
      margin-bottom: 15px;
    }
  `,
  host: {
    class: 'bp-element add-margin',
    '[attr.data-type]': 'address() === "/" ? "domain" : "ext"',
    '[attr.data-contentid]': 'address()',
  },
})
export class FanEngagementComponent {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly url = signal(this.router.url);
  protected readonly address = computed(() => contentAddress(this.url()));

  constructor() {
    const { isAccepted } = inject(CookieConsent);
    effect(() => {
      // `untracked` leaves the consent as the effect's only dependency, whatever `start` reads.
      if (isAccepted()) untracked(() => this.start());
    });
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      this.url.set(event.urlAfterRedirects);
      this.element.querySelector('.bp-frame')?.remove();
      this.drawAgain();
    });
  }

  private start(): void {
    // The tag stays in the head when this component is destroyed, so a later instance finds it and
    // only asks for a new drawing.
    if (this.document.getElementById(scriptId)) {
      this.drawAgain();
      return;
    }
    // Set before the script is added, so that the callback exists when the script calls it.
    window.BPReady = (service) => service.init({ app_id: environment.fanEngagementAppId, lang: 'es' });
    const script = this.document.createElement('script');
    script.id = scriptId;
    script.src = environment.fanEngagementScriptUrl;
    // The window's own "load" event may be over by the time the script arrives, so it is sent
    // again.
    script.onload = announceLoad;
    this.document.head.append(script);
  }

  private drawAgain(): void {
    // The delay leaves time for the new address to reach the host's attributes.
    setTimeout(announceLoad, 50);
  }
}

/** Strips the language prefix: "/es/noticias" → "/noticias", "/es" → "/" */
function contentAddress(url: string): string {
  // A query stays behind a path, "/es/noticias?p=2" → "/noticias?p=2", but "/es?p=2" leaves "?p=2"
  // and so gives "/".
  const rest = url.replace(/^\/[^/?#]*/, '');
  return rest.startsWith('/') ? rest : '/';
}

function announceLoad(): void {
  window.dispatchEvent(new Event('load'));
}
