import { isPlatformBrowser, Location } from '@angular/common';
import {
  afterNextRender,
  Component,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  Injector,
  makeStateKey,
  PendingTasks,
  PLATFORM_ID,
  Renderer2,
  runInInjectionContext,
  signal,
  TransferState,
} from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ClubLook } from '@layout/club-look.service';
import { CookieConsent } from '@layout/cookie-consent';
import { barsOf, isAdminPage } from '@layout/general-layout/page-bars';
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
import { hasRanking, hasSocialFeeds, hasSponsors, pageLayouts } from '../page-layouts';
import type { LayoutName } from '../page-layouts';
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

const activeItemKey = makeStateKey<string>('activeItem');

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
  styles: `
    :host {
      display: flex;
      min-height: 100dvh;
      flex-direction: column;
      /* A phone held sideways has its camera or the system's buttons there. */
      padding-inline: env(safe-area-inset-left) env(safe-area-inset-right);
    }

    /* Most pages open at once, and then a bar would only flicker. */
    app-loading-bar {
      position: fixed;
      z-index: 30;
      top: 0;
      right: 0;
      left: 0;
      animation: appear 0s 0.3s both;
      /* The line runs over the top bar, which has the club's colour, too. */
      background: var(--surface);
    }

    @keyframes appear {
      from {
        visibility: hidden;
      }
    }

    /* The place of the page and, in the admin area, of the menu beside it. */
    .first-page {
      flex: 1;
      background: var(--surface);
    }

    @media (min-width: 960px) {
      .first-page {
        background: none;
      }

      .first-page.office {
        display: grid;
        flex: none;
        grid-template-columns: 290px minmax(0, 1fr);
        gap: var(--space-5);
        min-height: 60vh;
        padding: var(--space-4);

        &::before {
          background: linear-gradient(var(--primary-zaldek-color) 64px, var(--surface) 64px);
          content: '';
        }

        > div {
          background: var(--surface);
        }

        &::before,
        > div {
          border-radius: var(--radius-m);
          box-shadow: var(--shadow);
        }
      }
    }

    .skip {
      position: fixed;
      z-index: 30;
      top: var(--space-2);
      left: var(--space-2);
      padding: var(--space-3) var(--space-4);
      border: 0;
      border-radius: var(--radius-s);
      background: var(--surface);
      box-shadow: var(--shadow);
      color: var(--ink);

      &:not(:focus) {
        translate: 0 -200%;
      }
    }
  `,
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
  protected readonly hasBegun = signal(false);
  protected readonly loadingDialogs = inject(LOADING_DIALOGS);
  protected readonly pageAlerts = inject(PageAlerts);

  private lastLayout = '';

  constructor() {
    const renderer = inject(Renderer2);
    inject(LinkService).setRenderer(renderer);
    this.globalVars.render = renderer;
    // Created early so that it reads the stored menus before the first navigation invalidates them.
    inject(SiteMenu);
    this.appService.subscribe('setLayout', ({ t }) => this.setLayout(t));
    inject(SiteChoice).listen();
    inject(ClubLook).start();
    const { hasFailed } = inject(TranslationService);
    effect(() => {
      if (this.isBrowser && hasFailed()) showFailure(this.injector, reloadKeys.languageFailed);
    });
    inject(NavigationHooks).watch();
    this.startWithClub();
    this.startWithBars(inject(Location).path());
    this.openFirstPage();
    this.fuseSplashScreen.forceHide();
    afterNextRender(() => {
      const [consent, authService] = [this.injector.get(CookieConsent), this.injector.get(AuthService)];
      this.startOnce(
        () => consent.isAccepted() || !this.phone.asksForCookies,
        async () => this.injector.get((await import('@layout/page-views.service')).PageViews).start(),
      );
      this.startOnce(
        () => authService.isLoggedIn(),
        async () => (await import('@layout/session-watch')).watchSession(this.injector),
      );
      followOtherTabs(this.injector);
      this.keepFocus();
      this.phone.onBackButton(0, () => this.globalVars.goBack());
    });
  }

  /** The bars are drawn first. Until the page is open, Angular must not take what the server has drawn of it for left over. */
  private openFirstPage(): void {
    if (!this.isBrowser) return this.router.initialNavigation();
    inject(PendingTasks).run(async () => {
      await nextTask();
      this.router.initialNavigation();
      this.hasBegun.set(true);
    });
  }

  /** Sets the tabs, side columns and bars around the page. An unknown name changes no flag. */
  setLayout(name: LayoutName = 'home'): void {
    const club = this.clubsService.getClubData();
    const layout = Object.hasOwn(pageLayouts, name) ? pageLayouts[name] : null;
    if (layout) {
      const { tabsMenu, navbarBottom } = this.globalVars;
      tabsMenu.showTabs = layout.showTabs;
      tabsMenu.twoColumns = layout.twoColumns;
      setFlags(tabsMenu.leftAside, layout.left);
      setFlags(tabsMenu.rightAside, layout.right);
      tabsMenu.leftAside.ranking &&= hasRanking(club);
      this.globalVars.showSponsors = layout.sponsors && hasSponsors(club);
      this.globalVars.showRRSS = name === 'home' && hasSocialFeeds(club);
      if (name === 'home') navbarBottom.activeItem = 'home';
    }
    if (name === 'vertical') void this.showAdminMenu(this.lastLayout !== 'vertical');
    this.lastLayout = name;
    this.appService.setIsHome(name === 'home' || name === 'userVertical');
  }

  /** Loaded on demand, to keep it out of the initial bundle. Entering the admin area always builds a new model. */
  private async showAdminMenu(isEntering: boolean): Promise<void> {
    const [{ AdminNavigationModel }, { NavigationService }] = await Promise.all([
      import('@layout/navigation/admin-navigation-model'),
      import('@layout/navigation/navigation.service'),
    ]);
    if (this.lastLayout !== 'vertical') return;
    const navigationService = this.injector.get(NavigationService);
    // A page may have installed its own menu without changing the layout.
    if (!isEntering && navigationService.holds(AdminNavigationModel)) return;
    const model = runInInjectionContext(this.injector, () => new AdminNavigationModel());
    navigationService.setNavigationModel(model);
  }

  /** Lets keyboard users skip the navigation bars. */
  protected skipBars(): void {
    this.document.getElementById('main-content')?.focus();
  }

  /** Starts what only some visitors need, to keep its script out of the initial bundle. */
  private startOnce(isNeeded: () => boolean, start: () => Promise<unknown>): void {
    const waiting = effect(
      () => {
        if (!isNeeded()) return;
        waiting.destroy();
        start().catch(() => undefined);
      },
      { injector: this.injector },
    );
  }

  /** Loaded once somebody acts, to keep it out of the initial bundle. What has the focus until then is noted. */
  private keepFocus(): void {
    const hasLoaded = new AbortController();
    const focused: HTMLElement[] = [];
    let loading: Promise<void> | undefined;
    const load = async () => {
      const address = this.router.navigated ? this.router.url : undefined;
      const { FocusKeeper } = await import('@layout/focus-keeper.service').finally(() => hasLoaded.abort());
      this.injector.get(FocusKeeper).watch(focused, address);
    };
    // A step back right after a reload is an action, too.
    for (const event of ['focusin', 'pointerdown', 'popstate']) {
      const note = ({ target }: Event) => {
        if (event === 'focusin') focused.push(target as HTMLElement);
        loading ??= load().catch(() => undefined);
      };
      this.document.defaultView?.addEventListener(event, note, { signal: hasLoaded.signal });
    }
  }

  private startWithClub(): void {
    const club = this.clubsService.getClubData();
    if (club) this.sectionsService.setSections(club.section ?? null);
    this.seoNamesService.setTag('property', 'fb:app_id', environment.facebook.key);
    this.startWithTitle();
    if (!this.isBrowser) return;
    if (environment.app) void this.startPush();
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
    this.seoNamesService.setMeta({ title: '', description: '', image, url: this.router.url });
    this.seoNamesService.setTitle(this.clubsService.getClubPublicName());
  }

  /** A page marks its area in the bottom bar once its code has loaded. Until then the server's mark stays. */
  private keepActiveItem(): void {
    const state = this.injector.get(TransferState);
    const { navbarBottom } = this.globalVars;
    if (this.isBrowser) navbarBottom.activeItem = state.get(activeItemKey, '');
    else state.onSerialize(activeItemKey, () => navbarBottom.activeItem);
  }

  /** Sets the bars from the URL before the first page loads, so that they do not flash on a page without bars. */
  private startWithBars(address: string): void {
    const { desktop, phone, bottom } = barsOf(address);
    this.globalVars.navbarTop.show = phone;
    if (this.startsEmpty) this.globalVars.navbarTop.showDesktop = desktop;
    if (this.startsEmpty && isAdminPage(address) && inject(AuthService).isLoggedIn()) this.setLayout('vertical');
    this.keepActiveItem();
    // The admin area says so itself, but only once its code has loaded.
    this.globalVars.navbarBottom.show = bottom && !isAdminPage(address);
  }
}

function setFlags<Name extends string>(flags: Record<Name, boolean>, on: readonly Name[]): void {
  for (const name of Object.keys(flags) as Name[]) flags[name] = on.includes(name);
}
