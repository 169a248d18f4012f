import { DOCUMENT, inject, Injectable } from '@angular/core';
import { environment } from '@environments/environment';
import { isSecretPage, pathOf } from '@core/back-history';
import { ClubsService } from '@core/services/clubs.service';

declare global {
  interface Window {
    /** Queues web analytics commands until the analytics script has loaded. */
    ga?: (...command: unknown[]) => void;
    /** Events for the tag manager, kept until its script takes them. */
    dataLayer?: object[];
    beTracker?: { t: (club: { hash: string }) => void };
  }
}

/** Tells the operator's and the club's analytics which pages are viewed. Use it in the browser only. */
@Injectable({ providedIn: 'root' })
export class PageViews {
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);

  private hasTagManager = false;

  addPageScripts(): void {
    const { socialWidgets, maps, clubTracker, analytics } = environment.scripts;
    if (analytics) this.addScript(analytics, { async: true });
    if (socialWidgets) this.addScript(socialWidgets, { async: true });
    const key = encodeURIComponent(environment.geolocation.API);
    if (maps) this.addScript(`${maps}?key=${key}`, { async: true, defer: true });
    const hash = this.clubsService.getClubData()?.clubConfig?.metricoolHash;
    if (clubTracker && hash) {
      this.addScript(clubTracker, { async: true }).onload = () => window.beTracker?.t({ hash });
    }
  }

  send(url: string): void {
    if (isSecretPage(url)) return;
    const club = this.clubsService.getClubData();
    const page = pathOf(url);
    const ga = (...command: unknown[]) => window.ga?.(...command);
    if (environment.analytics.trackingId) {
      ga('create', environment.analytics.trackingId, 'auto');
      ga('set', 'page', page);
      ga('send', 'pageview');
    }
    if (environment.production && club?.googleAnalytics) {
      ga('create', club.googleAnalytics, 'auto', 'clientTracker');
      ga('clientTracker.set', 'page', page);
      ga('clientTracker.send', 'pageview');
    }
    if (club?.googleTagManager && environment.scripts.tagManager && !this.hasTagManager) {
      this.hasTagManager = true;
      // A container's page-view tags fire on this event.
      (window.dataLayer ??= []).push({ 'gtm.start': Date.now(), event: 'gtm.js' });
      const id = encodeURIComponent(club.googleTagManager);
      this.addScript(`${environment.scripts.tagManager}?id=${id}`, { async: true });
    }
  }

  private addScript(src: string, attributes: Partial<HTMLScriptElement>): HTMLScriptElement {
    const script = Object.assign(this.document.createElement('script'), attributes, { src });
    this.document.body.append(script);
    return script;
  }
}
