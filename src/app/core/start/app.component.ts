/*
 * Starts the parts that live as long as the application and frames every page with the bars. The
 * constructor does this in a fixed order: shared services get the renderer, the club's sections
 * and a provisional title are set, and only then is the first navigation begun. In the browser
 * that navigation waits one task; on the server it starts at once. What only some visitors need is
 * imported later, after the first render, when a condition built on signals first holds. Failures
 * of the language or of a club build's configuration are shown to the user from here.
 */
import { isPlatformBrowser, Location } from '@angular/common';
import {
  afterNextRender,
  Component,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  Injector,
  PendingTasks,
  PLATFORM_ID,
  Renderer2,
  signal,
} from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ClubLook } from '@layout/club-look.service';
import { CookieConsent } from '@layout/cookie-consent';
import { PageFrame } from '@layout/general-layout/page-frame.service';
import { keepFocus } from '@layout/keep-focus';
import { NavbarBottomPrimaryComponent } from '@layout/navbar-bottom-primary/navbar-bottom-primary.component';
import { NavbarTopDesktopComponent } from '@layout/navbar-top-desktop/navbar-top-desktop.component';
import { NavbarZaldekComponent } from '@layout/navbar-zaldek/navbar-zaldek.component';
import { followOtherTabs } from '@layout/other-tabs';
import { SiteChoice } from '@layout/site-choice.service';
import { SiteMenu } from '@layout/site-menu/site-menu.service';
import { UserDrawerComponent } from '@layout/user-drawer/user-drawer.component';
import { wideWindow } from '@layout/wide-window';
import { LOADING_DIALOGS } from '@shared/dialogs/dialog-opener';
import { PageAlertComponent } from '@shared/feedback/alerts/page-alert.component';
import { showFailure } from '@shared/feedback/attempt';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { reloadKeys } from '@shared/feedback/missing-script';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { AppClubConfig } from './app-init.service';
import { nextTask } from '../next-task';
import { NavigationHooks } from './navigation-hooks.service';
import { PageAlerts } from '../page-alerts';
import { AppService } from '../services/app.service';
import { AuthService } from '../services/auth.service';
import { ClubsService } from '../services/clubs.service';
import { FuseSplashScreen } from '../services/fuse-splash-screen.service';
import { ImagesService } from '../services/images.service';
import { LinkService } from '../services/link.service';
import { Phone } from '../services/phone.service';
import { SectionsService } from '../services/sections.service';
import { SeoNamesService } from '../services/seo-names.service';
import { TranslationService } from '../services/translation.service';

/** Addressed to whoever deploys a single-club build, so it is not in the catalogues. */
const missingClubTag = 'This build names no club: build it with "npm run build:club -- ID" or "build:phone -- ID".';

/** The root component: it draws the bars around every page and handles application-wide events. */
@Component({
  selector: 'app-root',
  imports: [
    LoadingBarComponent,
    NavbarBottomPrimaryComponent,
    NavbarTopDesktopComponent,
    NavbarZaldekComponent,
    PageAlertComponent,
    RouterOutlet,
    SpinnerComponent,
    TranslatePipe,
    UserDrawerComponent,
  ],
  templateUrl: './app.component.html',
  styleUrl: './app.component.scss',
})
export class AppComponent {
  protected readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly sectionsService = inject(SectionsService);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly fuseSplashScreen = inject(FuseSplashScreen);
  private readonly phone = inject(Phone);
  protected readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly appClubConfig = inject(AppClubConfig);
  private readonly injector = inject(Injector);
  protected readonly globalVars = inject(GlobalVars);

  protected readonly isWide = wideWindow();
  /** The server has drawn nothing, as in the areas that need a session. */
  protected readonly startsEmpty =
    this.isBrowser && !inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.hasChildNodes();
  /**
   * Becomes true once the first navigation has been started in the browser; on the server it stays
   * false.
   */
  protected readonly hasBegun = signal(false);
  protected readonly loadingDialogs = inject(LOADING_DIALOGS);
  protected readonly pageAlerts = inject(PageAlerts);

  constructor() {
    const renderer = inject(Renderer2);
    // Has to precede `startWithClub`, whose `setMeta` call reaches `LinkService.addTag`.
    inject(LinkService).setRenderer(renderer);
    this.globalVars.render = renderer;
    // Created early so that it reads the stored menus before the first navigation invalidates them.
    inject(SiteMenu);
    inject(SiteChoice).listen();
    inject(ClubLook).start();
    const { hasFailed } = inject(TranslationService);
    // Runs again only when the signal changes: two failed languages in a row give one message,
    // while a failure after a successful change gives a new one.
    effect(() => {
      if (this.isBrowser && hasFailed()) showFailure(this.injector, reloadKeys.languageFailed);
    });
    inject(NavigationHooks).watch();
    this.startWithClub();
    // Takes the path from `Location` because the router has not navigated yet and its own `url` is
    // still "/".
    inject(PageFrame).start(inject(Location).path(), this.startsEmpty);
    this.openFirstPage();
    this.fuseSplashScreen.forceHide();
    // Angular skips this callback on the server, so page views, the session watch, other tabs and
    // the back button concern the browser alone. It runs after construction, where `inject()` no
    // longer works, hence the calls to `injector.get`.
    afterNextRender(() => {
      const [consent, authService] = [this.injector.get(CookieConsent), this.injector.get(AuthService)];
      this.startOnce(
        () => consent.isAccepted() || !this.phone.asksForCookies,
        async () => this.injector.get((await import('@layout/page-views.service')).PageViews).start(),
      );
      // Signing out and in again does not start a second watch, since `startOnce` gives up its
      // effect after the first start.
      this.startOnce(
        () => authService.isLoggedIn(),
        async () => (await import('@layout/session-watch')).watchSession(this.injector),
      );
      followOtherTabs(this.injector);
      keepFocus(this.injector);
      this.phone.onBackButton(0, () => this.globalVars.goBack());
    });
  }

  /** The bars are drawn first. Until the page is open, Angular must not take what the server has drawn of it for left over. */
  private openFirstPage(): void {
    if (!this.isBrowser) return this.router.initialNavigation();
    // `inject` works here only because the constructor calls this method. The pending task keeps
    // the application from counting as stable during the wait, when no navigation is running yet.
    inject(PendingTasks).run(async () => {
      await nextTask();
      this.router.initialNavigation();
      this.hasBegun.set(true);
    });
  }

  /** Lets keyboard users skip the navigation bars. */
  protected skipBars(): void {
    this.document.getElementById('main-content')?.focus();
  }

  /** Starts what only some visitors need, to keep its script out of the initial bundle. */
  private startOnce(isNeeded: () => boolean, start: () => Promise<unknown>): void {
    // The explicit injector is needed because the callers run after construction. An effect never
    // runs inside the call that creates it, so `waiting` is assigned by the time the function uses
    // it.
    const waiting = effect(
      () => {
        // The signals read here decide when the condition is tested again; one that reads no
        // signal is tested only once.
        if (!isNeeded()) return;
        waiting.destroy();
        // A failed import is ignored and, with the effect gone, not tried again until the
        // application is reloaded.
        start().catch(() => undefined);
      },
      { injector: this.injector },
    );
  }

  /**
   * Reads the club once, during construction; a club loaded later does not pass through here.
   */
  private startWithClub(): void {
    const club = this.clubsService.getClubData();
    if (club) this.sectionsService.setSections(club.section ?? null);
    this.seoNamesService.setTag('property', 'fb:app_id', environment.facebook.key);
    this.startWithTitle();
    if (!this.isBrowser) return;
    if (environment.app) void this.startPush();
    // The id stays null when `AppInitService` finds no number in the host page's `clubId` tag:
    // "57" gives 57, while "abc" gives NaN and leads to this message.
    if (environment.isClub && this.appClubConfig.clubId === null) showFailure(this.injector, missingClubTag);
  }

  /** Browsers get no push messages, so the initial bundle lacks their client. */
  private async startPush(): Promise<void> {
    const { PushMessagingService } = await import('@communications/push-messaging.service');
    const pushMessaging = this.injector.get(PushMessagingService);
    pushMessaging.onNotifications();
    const { clubId } = this.appClubConfig;
    if (environment.isClub && clubId !== null) void pushMessaging.getToken(String(clubId));
  }

  /** Screen readers announce a page by the title that it has while it is loading. */
  private startWithTitle(): void {
    // The rendering server has named the page already.
    if (this.document.title) return;
    const image = this.imagesService.seoImage();
    // The empty texts select the home page's. Without a club this writes nothing and returns
    // false.
    this.seoNamesService.setMeta({ title: '', description: '', image, url: this.router.url });
    // Replaces just the window title: with the home title "Inicio", the club "Club A" and no
    // separator or ending set, the tags keep "Inicio - Club A" and the window shows "Club A". As
    // that differs from the title `setMeta` remembered, a language change leaves it alone.
    this.seoNamesService.setTitle(this.clubsService.getClubPublicName());
  }
}
