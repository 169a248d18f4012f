import { DOCUMENT, inject, Injectable } from '@angular/core';
import { App } from '@capacitor/app';
import { AppLauncher } from '@capacitor/app-launcher';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';
import { PushNotifications } from '@capacitor/push-notifications';
import type { PushNotificationSchema } from '@capacitor/push-notifications';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';
import { firstValueFrom, Observable, of, ReplaySubject, timeout } from 'rxjs';
import { Phone } from '@core/services/phone.service';
import type { OutsideWindow, PushMessage, Viewer } from '@core/services/phone.service';
import { closeTopLayer } from '@shared/dialogs/close-top-layer';
import { viewFile } from './device-files';
import { openShareSheet } from './share-sheet';

/** The splash blocks the screen, so it must go even when the navigation that would hide it never ends. */
const longestSplashMilliseconds = 5000;
const tokenWaitMilliseconds = 10_000;

/** The phone's native features, through Capacitor's plugins. */
@Injectable()
export class NativePhone extends Phone {
  private readonly document = inject(DOCUMENT);

  override readonly platform = Capacitor.getPlatform() === 'ios' ? 'ios' : 'android';
  override readonly asksForCookies = false;
  override readonly keepsDownloads = false;

  private readonly backHandlers: { priority: number; handler: () => void }[] = [];
  private readonly tokens = new ReplaySubject<string>(1);

  constructor() {
    super();
    logFailure(App.addListener('backButton', () => this.goBack()));
    logFailure(PushNotifications.addListener('registration', ({ value }) => this.tokens.next(value)));
    logFailure(PushNotifications.addListener('registrationError', ({ error }) => console.error(error)));
    logFailure(PushNotifications.register());
  }

  /** The native side installs the bridge before the page's first script runs. */
  override async ready(): Promise<void> {}

  override showSplash(): void {
    logFailure(SplashScreen.show({ autoHide: true, showDuration: longestSplashMilliseconds }));
  }

  override hideSplash(): void {
    logFailure(SplashScreen.hide());
  }

  override resetStatusBar(): void {
    logFailure(StatusBar.setStyle({ style: Style.Default }));
  }

  override onBackButton(priority: number, handler: () => void): void {
    this.backHandlers.push({ priority, handler });
    this.backHandlers.sort((a, b) => a.priority - b.priority);
  }

  override pushTokens(): Observable<string> {
    return this.tokens.asObservable();
  }

  /** A device that cannot reach the push service never gets a token. */
  override pushToken(): Promise<string | null> {
    return firstValueFrom(this.tokens.pipe(timeout({ first: tokenWaitMilliseconds, with: () => of(null) })));
  }

  /** The system shows its question only while the user has not decided. */
  override async askForNotifications(): Promise<void> {
    await PushNotifications.requestPermissions().catch(console.error);
  }

  /** The native side keeps the tap that launched the application until somebody listens. */
  override pushMessages(): Observable<PushMessage> {
    return new Observable((subscriber) => {
      const listeners = [
        PushNotifications.addListener('pushNotificationReceived', (notification) =>
          subscriber.next(messageOf(notification, false)),
        ),
        PushNotifications.addListener('pushNotificationActionPerformed', ({ actionId, notification }) =>
          subscriber.next(messageOf(notification, actionId !== 'dismiss')),
        ),
      ];
      return () => listeners.forEach((listener) => logFailure(listener.then(({ remove }) => remove())));
    });
  }

  /**
   * The system's browser slides over the application and brings its own bars, so it takes no options. Mail, telephone
   * and messenger links go to their applications.
   */
  override openBrowser(url: string): void {
    logFailure(/^https?:/i.test(url) ? Browser.open({ url }) : AppLauncher.openUrl({ url }));
  }

  override openWindow(address: string): OutsideWindow {
    const open = (url: string) => this.openBrowser(url);
    const opened = {
      closed: false,
      location: {
        set href(url: string) {
          open(url);
        },
      },
      // Callers close only a window that is still empty, and an empty one is not shown here.
      close: () => undefined,
    };
    const listener = Browser.addListener('browserFinished', () => {
      opened.closed = true;
      logFailure(listener.then(({ remove }) => remove()));
    });
    if (address) open(address);
    return opened;
  }

  /** The sheet lists every network that is installed; an application cannot choose one for the user. */
  override share(_network: string | null, text: string, url: string): Promise<void> {
    return openShareSheet({ text, url });
  }

  override openViewer(): Viewer {
    return { show: (address) => viewFile(address), closeIfEmpty: () => undefined };
  }

  override async appVersion(): Promise<string> {
    return (await App.getInfo()).version;
  }

  private goBack(): void {
    if (!closeTopLayer(this.document)) this.backHandlers.at(-1)?.handler();
  }
}

/** iOS delivers the data as it was sent, so the club's id may be a number. */
function messageOf({ data }: PushNotificationSchema, tapped: boolean): PushMessage {
  return { tapped, redirection: data?.redirection, clubId: data?.clubId?.toString() };
}

function logFailure(call: Promise<unknown>): void {
  call.catch(console.error);
}
