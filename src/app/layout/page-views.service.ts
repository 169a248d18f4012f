import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { environment } from '@environments/environment';
import { isSecretPage } from '@core/back-history';
import { ClubsService } from '@core/services/clubs.service';
import { activeRoutes } from './guards/route-parameters';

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
 * Tells the operator's and the club's analytics which pages are viewed. A page whose address names a person is named by its
 * route, such as "/es/user/:username/home".
 */
@Injectable({ providedIn: 'root' })
export class PageViews {
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);

  private hasTrackers = false;

  /** Call it once outside scripts may load. It tells of the page that is open and of those that follow. */
  start(): void {
    this.addPageScripts();
    if (this.router.navigated) this.note(this.router.url);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.note(event.url);
    });
  }

  private note(url: string): void {
    if (isSecretPage(url)) return;
    const paths = activeRoutes(this.router.routerState.snapshot).map(({ routeConfig }) => routeConfig?.path);
    const [address] = url.split(/[?#]/);
    const route = ['', ...paths.filter(Boolean)].join('/').replace(':languageCode', address.split('/')[1]);
    const namesPerson = /:(username|user|userId)\b/.test(route);
    this.send(namesPerson ? route : address);
    if (!namesPerson) this.startTrackers();
  }

  private addPageScripts(): void {
    const { socialWidgets, maps, analytics } = environment.scripts;
    if (analytics) this.addScript(analytics, { async: true });
    if (socialWidgets) this.addScript(socialWidgets, { async: true });
    const key = encodeURIComponent(environment.geolocation.API);
    if (maps) this.addScript(`${maps}?key=${key}`, { async: true, defer: true });
  }

  /** These scripts read the page's address and title themselves, so they wait for a page that is not about a person. */
  private startTrackers(): void {
    const club = this.clubsService.getClubData();
    if (!club || this.hasTrackers) return;
    this.hasTrackers = true;
    const { clubTracker, tagManager } = environment.scripts;
    const hash = club.clubConfig?.metricoolHash;
    if (clubTracker && hash) {
      this.addScript(clubTracker, { async: true }).onload = () => window.beTracker?.t({ hash });
    }
    if (tagManager && club.googleTagManager) {
      // A container's page-view tags fire on this event.
      (window.dataLayer ??= []).push({ 'gtm.start': Date.now(), event: 'gtm.js' });
      this.addScript(`${tagManager}?id=${encodeURIComponent(club.googleTagManager)}`, { async: true });
    }
  }

  private send(page: string): void {
    const club = this.clubsService.getClubData();
    const ga = (...command: unknown[]) => window.ga?.(...command);
    const view = { page, location: window.location.origin + page, title: page };
    if (environment.analytics.trackingId) {
      ga('create', environment.analytics.trackingId, 'auto');
      ga('set', view);
      ga('send', 'pageview');
    }
    if (environment.production && club?.googleAnalytics) {
      ga('create', club.googleAnalytics, 'auto', 'clientTracker');
      ga('clientTracker.set', view);
      ga('clientTracker.send', 'pageview');
    }
  }

  private addScript(src: string, attributes: Partial<HTMLScriptElement>): HTMLScriptElement {
    const script = Object.assign(this.document.createElement('script'), attributes, { src });
    this.document.body.append(script);
    return script;
  }
}
