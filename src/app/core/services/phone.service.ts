import { Injectable } from '@angular/core';
import { EMPTY } from 'rxjs';
import type { Observable } from 'rxjs';

/** A push message as the phone delivers it. */
export interface PushMessage {
  tapped: boolean;
  redirection?: string;
  clubId?: string;
}

export interface Viewer {
  show(address: string, type: string): void | Promise<void>;
  closeIfEmpty(): void;
}

/** What an opener can do with a window that shows another site. */
export interface OutsideWindow {
  readonly closed: boolean;
  readonly location: { href: string };
  close(): void;
}

/**
 * The phone's native features. This default serves browsers, which have none; the phone build provides
 * `NativePhone` (src/phone), which calls the native bridge. No other code checks which platform it runs on.
 */
@Injectable({ providedIn: 'root' })
export class Phone {
  readonly platform: 'ios' | 'android' | 'browser' = 'browser';
  /** Whether visitors are asked for cookies before outside scripts load. Phones have no such notice. */
  readonly asksForCookies: boolean = true;
  /** Whether a saved file goes to the downloads. A phone's share sheet leaves the choice to the user. */
  readonly keepsDownloads: boolean = true;

  /** Resolves when the native bridge is ready. It never resolves in a browser. */
  ready(): Promise<void> {
    return new Promise(() => undefined);
  }

  showSplash(): void {
    // A browser shows the page's own splash.
  }

  hideSplash(): void {
    // A browser has no native splash screen.
  }

  /** Restores the default style of the phone's status bar. */
  resetStatusBar(): void {
    // A browser has no status bar.
  }

  /** Runs the handler when the phone's back button is pressed, unless a higher-priority handler takes it. */
  onBackButton(_priority: number, _handler: () => void): void {
    // A browser has its own history.
  }

  /** The device's push tokens: the current one and every refreshed one. */
  pushTokens(): Observable<string> {
    return EMPTY;
  }

  async pushToken(): Promise<string | null> {
    return null;
  }

  async askForNotifications(): Promise<void> {
    // A browser gets no push notifications, so it needs no permission.
  }

  pushMessages(): Observable<PushMessage> {
    return EMPTY;
  }

  /** Opens an external URL; `options` are passed to the phone's in-app browser. */
  openBrowser(address: string, _options: string): void {
    window.open(address, '_blank', 'noopener');
  }

  /** Opens another site's page, such as a consent screen, and keeps hold of it. Null if the browser blocks it. */
  openWindow(address: string, name: string, features?: string): OutsideWindow | null {
    return window.open(address, name, features);
  }

  /** Fails where the phone cannot share, or not to that network; the caller then falls back. */
  async share(_network: 'twitter' | 'facebook' | 'whatsapp' | null, _text: string, _address: string): Promise<void> {
    throw new Error('Nothing to share with');
  }

  /** Prepares the place in which a document will be shown: the system's viewer, in a browser a window. */
  openViewer(): Viewer {
    const viewer = window.open('', 'new');
    let isEmpty = true;
    return {
      show: (address) => {
        if (!viewer) throw new Error('The browser blocked the window for the document');
        viewer.location.href = address;
        isEmpty = false;
      },
      closeIfEmpty: () => {
        if (isEmpty) viewer?.close();
      },
    };
  }

  async appVersion(): Promise<string | null> {
    return null;
  }
}
