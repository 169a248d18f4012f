/*
 * Follows the router and, after each successful navigation, updates the title and address, the
 * back history, analytics, the menus on the home page and the splash screen. None of this happens
 * until watch is called. onStart notes two counters and the address being left, and onEnd compares
 * them with the state after the navigation, so the two work through shared private fields. On the
 * server onEnd stops after title and address, since the rest is for the browser. Separate public
 * methods add the external scripts, the splash logo and the favicons.
 */
import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID, TransferState } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { HistorySteps } from '@layout/guards/history-steps.service';
import { PageTitle } from '@layout/page-title.service';
import { isSamePage, isSecretPage, pathOf } from './back-history';
import type { ClubRecord } from './records';
import { ClubsService } from './services/clubs.service';
import { DeviceStorage } from './services/device-storage.service';
import { FuseSplashScreen } from './services/fuse-splash-screen.service';
import { ImagesService } from './services/images.service';
import { PageVisits } from './services/page-visits.service';
import { RegistrationsRequestsService } from './services/registrations-requests.service';
import { SeoNamesService } from './services/seo-names.service';

declare global {
  interface Window {
    /** Queues web analytics commands until the analytics script has loaded. */
    ga?: (...command: unknown[]) => void;
    /** Events for the tag manager, kept until its script takes them. */
    dataLayer?: object[];
    beTracker?: { t: (club: { hash: string }) => void };
  }
}

/**
 * Ids of link elements in the host page, which also go into the names of the icon files. The list
 * is split at blanks, so the one that ends the first part must stay.
 */
const iconLinks =
  'apple_touch_57 apple_touch_60 apple_touch_72 apple_touch_76 apple_touch_114 apple_touch_120 apple_touch_144 ' +
  'apple_touch_152 apple_touch_180 icon_192 icon_32 icon_96 icon_16';

/** Runs the steps that follow every navigation, and applies the club's theme and tracking to the host page. */
@Injectable({ providedIn: 'root' })
export class NavigationHooks {
  private readonly router = inject(Router);
  private readonly historySteps = inject(HistorySteps);
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly globalVars = inject(GlobalVars);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly pageTitle = inject(PageTitle);
  private readonly pageVisits = inject(PageVisits);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly fuseSplashScreen = inject(FuseSplashScreen);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);
  private readonly storage = inject(DeviceStorage);
  /**
   * Transferred state means that a server has rendered this page. It is read on creation, as
   * entries may be removed from it later.
   */
  private readonly cameRendered = !inject(TransferState).isEmpty;

  /** The club's splash logo and favicons have been put into the host page. */
  isDesingLoaded = false;
  /** True while the sign-in or club selection page is shown. */
  isLoggin = true;

  /**
   * The address being left, as the browser showed it when the latest navigation started.
   */
  private lastUrlVisited = '';
  /**
   * The path of the latest finished navigation, before redirects.
   */
  private lastPath = '';
  private isFirstPage = true;
  private titlesAtStart = 0;
  private addressesAtStart = 0;
  private hasTagManager = false;

  /**
   * Call it once: another call would add a second subscription, and page views would be sent
   * twice.
   */
  watch(): void {
    if (this.isBrowser) this.historySteps.watch();
    this.pageVisits.watch();
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.onStart();
      if (event instanceof NavigationEnd) this.onEnd(event.url, event.urlAfterRedirects);
    });
  }

  addPageScripts(): void {
    if (!this.isBrowser) return;
    const { socialWidgets, maps, clubTracker, analytics } = environment.scripts;
    if (analytics) this.addScript(analytics, { async: true });
    if (socialWidgets) this.addScript(socialWidgets, { async: true });
    const key = encodeURIComponent(environment.geolocation.API);
    if (maps) this.addScript(`${maps}?key=${key}`, { async: true, defer: true });
    const hash = this.clubsService.getClubData()?.clubConfig?.metricoolHash;
    if (clubTracker && hash) {
      // Setting the handler after the element is in the page is in time, as the load event cannot
      // fire before this code has finished.
      this.addScript(clubTracker, { async: true }).onload = () => window.beTracker?.t({ hash });
    }
  }

  applySplashLogo(): void {
    const logo = this.isBrowser && this.document.getElementById('logoLoading');
    if (logo) logo.setAttribute('src', this.imagesService.getUrlImagesFromClub().splash);
  }

  applyFavicons(): void {
    if (!this.isBrowser || !this.clubsService.getClubData()?.clubImages?.favicon) return;
    const address = this.imagesService.getLatestImagesFromClub().favicon;
    // The address is read before the delay and used half a second later. From img/favicon.png, the
    // link icon_32 gets img/favicon.icon_32.png.
    setTimeout(() => {
      this.replaceIcon('favicon_default', address);
      for (const id of iconLinks.split(' ')) this.replaceIcon(id, address.replace('favicon', `favicon.${id}`));
    }, 500);
  }

  private onStart(): void {
    this.addressesAtStart = this.seoNamesService.addressed;
    this.titlesAtStart = this.seoNamesService.written();
    if (!this.isBrowser) return;
    const { pathname, search, hash } = window.location;
    // The query and fragment of a secret page stay out of the back history.
    this.lastUrlVisited = isSecretPage(pathname) ? pathname : pathname + search + hash;
    if (!this.isDesingLoaded && !this.isLoggin) this.fuseSplashScreen.showDeviceSplashScreen();
  }

  private onEnd(url: string, urlAfterRedirects: string): void {
    const club = this.clubsService.getClubData();
    // A filter or a step of a form leaves the page open, with the title that it has written.
    if (pathOf(url) !== this.lastPath) this.pageTitle.follow(this.titlesAtStart);
    // This has to follow the comparison, which would otherwise find the same path each time.
    this.lastPath = pathOf(url);
    // Otherwise the head would go on naming the page before, or the home.
    const isAddressed = this.seoNamesService.addressed > this.addressesAtStart;
    if (club && !isAddressed && !isSecretPage(url)) this.seoNamesService.setAddress(pathOf(urlAfterRedirects));
    if (!this.isBrowser) return;
    this.recordHistory(url);
    this.sendPageViews(url, club);
    const isHome = [`/${this.clubsService.getLanguageInUseCode()}`, '/'].includes(pathOf(urlAfterRedirects));
    // A start on a rendered page has just loaded the menu.
    if (club && isHome && !(this.isFirstPage && this.cameRendered)) {
      this.storage.dropMenus();
      this.registrationsRequestsService.broadcast('update', {});
    }
    // Cleared after the check for the home page, which needs to know whether this was the start.
    this.isFirstPage = false;
    this.applyLook(pathOf(urlAfterRedirects));
  }

  private recordHistory(url: string): void {
    const { navbarTop } = this.globalVars;
    // A navigation that leaves the address alone, such as a change of tab, is no step for the back button.
    const isHidden = this.router.lastSuccessfulNavigation()?.extras.skipLocationChange;
    if (navbarTop.saveUrl && !isHidden && this.lastUrlVisited && !isSamePage(url, this.lastUrlVisited)) {
      // Going from /a to /b adds /a, the page that was left.
      navbarTop.historyURL = [...navbarTop.historyURL, this.lastUrlVisited];
    }
    // A false saveUrl thus skips a single navigation: it is set back whether or not an address was
    // added.
    navbarTop.saveUrl = true;
  }

  private sendPageViews(url: string, club: ClubRecord | null): void {
    if (isSecretPage(url)) return;
    const page = pathOf(url);
    // While window.ga is missing, commands are dropped without an error.
    const ga = (...command: unknown[]) => window.ga?.(...command);
    if (environment.analytics.trackingId) {
      ga('create', environment.analytics.trackingId, 'auto');
      ga('set', 'page', page);
      ga('send', 'pageview');
    }
    if (environment.production && club?.googleAnalytics) {
      // The named tracker keeps the club's page views apart from those of the default tracker
      // above.
      ga('create', club.googleAnalytics, 'auto', 'clientTracker');
      ga('clientTracker.set', 'page', page);
      ga('clientTracker.send', 'pageview');
    }
    if (club?.googleTagManager && environment.scripts.tagManager && !this.hasTagManager) {
      // The flag keeps the container from being added again on each later page.
      this.hasTagManager = true;
      // A container's page-view tags fire on this event.
      (window.dataLayer ??= []).push({ 'gtm.start': Date.now(), event: 'gtm.js' });
      const id = encodeURIComponent(club.googleTagManager);
      this.addScript(`${environment.scripts.tagManager}?id=${id}`, { async: true });
    }
  }

  /**
   * Puts in the club's logo and icons once, then hides the splash screen. The sign-in and club
   * selection pages lower isDesingLoaded, so that both are put in again afterwards, perhaps for
   * another club. Unless environment.app is set, the sign-in page changes nothing here.
   */
  private applyLook(path: string): void {
    const isSignIn = path.includes('/auth/login');
    if (isSignIn && !environment.app) return;
    this.isLoggin = isSignIn || path.includes('/select-club');
    if (this.isLoggin) {
      this.isDesingLoaded = false;
      if (!environment.isClub) {
        // Unsupported browsers keep the splash screen, which shows them a notice.
        if (!this.globalVars.detectIEEdge()) this.fuseSplashScreen.hideDeviceSplashScreen();
        return;
      }
    }
    // Under the id -1 the flag stays down, so the next page with another id applies logo and
    // icons.
    if (this.clubsService.getClubId() === '-1') {
      this.isDesingLoaded = false;
    } else if (!this.isDesingLoaded) {
      this.applySplashLogo();
      this.applyFavicons();
      this.isDesingLoaded = true;
    }
    this.fuseSplashScreen.hideDeviceSplashScreen();
  }

  private addScript(src: string, attributes: Partial<HTMLScriptElement>): HTMLScriptElement {
    const script = Object.assign(this.document.createElement('script'), attributes, { src });
    // Inserting the element starts the download, so its properties are set before.
    this.document.body.append(script);
    return script;
  }

  /** Browsers only reload a favicon when its element is replaced. */
  private replaceIcon(id: string, address: string): void {
    const link = this.document.getElementById(id);
    if (!link) return;
    // The clone keeps the id, so a later call finds the link again. The time in its address gets
    // past a cached icon.
    const copy = link.cloneNode() as HTMLLinkElement;
    copy.href = `${address}?reload=${Date.now()}`;
    link.replaceWith(copy);
  }
}
