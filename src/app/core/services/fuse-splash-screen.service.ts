import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID } from '@angular/core';
import { environment } from '@environments/environment';
import { Phone } from './phone.service';

const fadeOutMilliseconds = 800;
const stayMilliseconds = 2000;

/** Shows and hides the splash screen of the host page. */
@Injectable({ providedIn: 'root' })
export class FuseSplashScreen {
  private readonly phone = inject(Phone);
  private readonly document = inject(DOCUMENT);
  private readonly element = isPlatformBrowser(inject(PLATFORM_ID))
    ? this.document.getElementById('fuse-splash-screen')
    : null;
  private isShowing = true;

  show(): void {
    if (!this.element || this.isShowing) return;
    this.isShowing = true;
    this.element.style.display = 'block';
    setTimeout(() => this.fade('0', '1', '99999', '400ms'));
  }

  hide(): void {
    if (!this.element || !this.isShowing) return;
    setTimeout(() => {
      this.fade('1', '0', '-10', `${fadeOutMilliseconds}ms`);
      setTimeout(() => this.forceHide(), fadeOutMilliseconds);
    }, stayMilliseconds);
  }

  /** Hides the splash screen immediately, whatever its state. */
  forceHide(): void {
    if (!this.element) return;
    this.isShowing = false;
    this.element.style.display = 'none';
  }

  /** Hides the page for good, until another document takes its place. */
  coverPage(): void {
    this.document.body.inert = true;
    Object.assign(this.element!.style, { display: 'block', transition: 'none', opacity: '1', zIndex: '99999' });
  }

  showDeviceSplashScreen(): void {
    if (environment.production) this.phone.showSplash();
    else this.show();
  }

  hideDeviceSplashScreen(): void {
    if (environment.production) this.phone.hideSplash();
    else this.hide();
  }

  private fade(from: string, to: string, zIndex: string, duration: string): void {
    const style = this.element!.style;
    Object.assign(style, { transition: 'none', opacity: from, zIndex });
    // Forces a reflow, so that the transition starts from the values just set.
    void this.element!.offsetWidth;
    Object.assign(style, { transition: `opacity ${duration} ease`, opacity: to });
  }
}
