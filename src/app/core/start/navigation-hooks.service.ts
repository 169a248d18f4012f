import { isPlatformBrowser } from '@angular/common';
import { inject, Injectable, PLATFORM_ID, TransferState } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { ClubLook } from '@layout/club-look.service';
import { HistorySteps } from '@layout/guards/history-steps.service';
import { PageTitle } from '@layout/page-title.service';
import { isSamePage, isSecretPage, pathOf } from '../back-history';
import { ClubsService } from '../services/clubs.service';
import { DeviceStorage } from '../services/device-storage.service';
import { PageVisits } from '../services/page-visits.service';
import { RegistrationsRequestsService } from '../services/registrations-requests.service';
import { SeoNamesService } from '../services/seo-names.service';

/** Runs the steps that begin and end every navigation. */
@Injectable({ providedIn: 'root' })
export class NavigationHooks {
  private readonly router = inject(Router);
  private readonly historySteps = inject(HistorySteps);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly globalVars = inject(GlobalVars);
  private readonly clubLook = inject(ClubLook);
  private readonly clubsService = inject(ClubsService);
  private readonly pageTitle = inject(PageTitle);
  private readonly pageVisits = inject(PageVisits);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);
  private readonly storage = inject(DeviceStorage);
  private readonly cameRendered = !inject(TransferState).isEmpty;

  private lastUrlVisited = '';
  private lastPath = '';
  private isFirstPage = true;
  private titlesAtStart = 0;
  private addressesAtStart = 0;

  watch(): void {
    if (this.isBrowser) this.historySteps.watch();
    this.pageVisits.watch();
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.onStart();
      if (event instanceof NavigationEnd) this.onEnd(event.url, event.urlAfterRedirects);
    });
  }

  private onStart(): void {
    this.addressesAtStart = this.seoNamesService.addressed;
    this.titlesAtStart = this.seoNamesService.written();
    if (!this.isBrowser) return;
    const { pathname, search, hash } = window.location;
    this.lastUrlVisited = isSecretPage(pathname) ? pathname : pathname + search + hash;
    this.clubLook.leavePage();
  }

  private onEnd(url: string, urlAfterRedirects: string): void {
    const club = this.clubsService.getClubData();
    // A filter or a step of a form leaves the page open, with the title that it has written.
    if (pathOf(url) !== this.lastPath) this.pageTitle.follow(this.titlesAtStart);
    this.lastPath = pathOf(url);
    // A page that writes no address of its own would else keep that of the page before, or of the home.
    const isAddressed = this.seoNamesService.addressed > this.addressesAtStart;
    if (club && !isAddressed && !isSecretPage(url)) this.seoNamesService.setAddress(pathOf(urlAfterRedirects));
    if (!this.isBrowser) return;
    this.recordHistory(url);
    const isHome = [`/${this.clubsService.getLanguageInUseCode()}`, '/'].includes(pathOf(urlAfterRedirects));
    // A start on a rendered page has just loaded the menu.
    if (club && isHome && !(this.isFirstPage && this.cameRendered)) {
      this.storage.dropMenus();
      this.registrationsRequestsService.broadcast('update', {});
    }
    this.isFirstPage = false;
    this.clubLook.enterPage(pathOf(urlAfterRedirects));
  }

  private recordHistory(url: string): void {
    const { navbarTop } = this.globalVars;
    // A navigation that leaves the address alone, such as a change of tab, is no step for the back button.
    const isHidden = this.router.lastSuccessfulNavigation()?.extras.skipLocationChange;
    if (navbarTop.saveUrl && !isHidden && this.lastUrlVisited && !isSamePage(url, this.lastUrlVisited)) {
      navbarTop.historyURL = [...navbarTop.historyURL, this.lastUrlVisited];
    }
    navbarTop.saveUrl = true;
  }
}
