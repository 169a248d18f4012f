import { computed, inject, Injectable, Injector, signal } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ApiClubsService } from '@communications/api-clubs.service';
import { AppInitService } from '@core/start/app-init.service';
import { pathOf } from '@core/back-history';
import { PageAlerts } from '@core/page-alerts';
import type { Notice } from '@core/page-alerts';
import type { ClubLanguageRecord, Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { SectionsService } from '@core/services/sections.service';
import { closeDrawerAndDialogs } from '@shared/dialogs/close-top-layer';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { startOver } from '@shared/start-over';
import { ClubLook } from './club-look.service';

/** Changes the club or the language of the whole application, when a screen asks for it on the bus. */
@Injectable({ providedIn: 'root' })
export class SiteChoice {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly appInitService = inject(AppInitService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubLook = inject(ClubLook);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly pageAlerts = inject(PageAlerts);
  private readonly router = inject(Router);
  private readonly sectionsService = inject(SectionsService);
  private readonly unsavedChanges = inject(UnsavedChanges);

  private readonly failure: Notice = { type: 'danger', mensaje: 'global.state.club_failed' };
  private readonly changesUnderWay = signal(0);
  /** True until the page of the new club has opened, or the club has failed to load. */
  readonly isChangingClub = computed(() => this.changesUnderWay() > 0);

  listen(): void {
    this.appService.subscribe('navigate', ({ url, params }) => void this.forceNavigation(url, params));
    this.appService.subscribe('setClubId', ({ id, url }) => void this.changeClub(id, url));
    this.appService.subscribe('changeLanguage', ({ language }) => void this.changeLanguage(language));
    this.appService.subscribe('changeForceLanguage', (code) => this.useLanguage(code));
  }

  private forceNavigation(url: string[], params?: object): Promise<boolean> {
    this.appService.setForceNavigation(true);
    return this.globalVars.navigate(url, params);
  }

  private async changeClub(id: Id, url?: string): Promise<void> {
    this.changesUnderWay.update((count) => count + 1);
    this.pageAlerts.takeBack(this.failure);
    const former = this.clubsService.getClubId();
    try {
      if ((await this.unsavedChanges.mayLose()) && (await this.loadClub(id)) && url) await this.openInClub(url);
      // A step back would ask this club for a page of the former one.
      if (this.clubsService.getClubId() !== former) this.globalVars.navbarTop.historyURL = [''];
    } finally {
      this.changesUnderWay.update((count) => count - 1);
    }
  }

  /** If the club fails to load, keeps the previous club and shows an alert. Returns whether this club is in use. */
  private async loadClub(id: Id): Promise<boolean> {
    try {
      const club = await this.appInitService.enterClub(() => this.apiClubsService.getClubFromId(id));
      // Another club may have been selected in the meantime.
      if (club?.id !== id) return false;
      this.sectionsService.setSections(club.section ?? null);
      this.clubLook.changeClub();
      return true;
    } catch {
      this.pageAlerts.add(this.failure);
      return false;
    }
  }

  /**
   * A tapped message is a link from outside, but it finds the phone application as it was left. What is open must neither
   * hide the page of the message, nor stay in place of one that is refused, nor pass for that page with old content.
   */
  private async openInClub(url: string): Promise<void> {
    if (this.authService.hasNewUser) return startOver(this.injector, { address: url });
    await closeDrawerAndDialogs(this.injector);
    if (environment.app && this.router.navigated && !this.router.url.includes('/auth/')) {
      // This route has no component, so passing through it destroys the page.
      await this.globalVars.navigate('/auth/logout', { skipLocationChange: true });
    }
    // A step back would show the sign-in form to somebody who is signed in.
    const replaceUrl = pathOf(this.router.url).endsWith('/auth/login');
    await this.forceNavigation([url], { animated: false, replaceUrl });
  }

  /** Takes the code of an address. A language that the club does not use changes nothing. */
  private useLanguage(code: string): void {
    const languages = this.clubsService.getClubLanguages();
    const language = languages.find(({ active, languageCode }) => active && languageCode.toLowerCase() === code);
    if (!language || language.id === this.clubsService.getLanguageInUse()?.id) return;
    this.appService.broadcast('changeLanguage', { lastLanguage: this.clubsService.getLanguageInUseCode(), language });
  }

  /** Switches the language and navigates to the same page under the new language prefix. */
  private async changeLanguage(language: ClubLanguageRecord): Promise<void> {
    // Waiting without need would let this navigation replace one that the sender starts right after the event.
    if (this.unsavedChanges.pending().length && !(await this.unsavedChanges.mayLose())) return;
    this.clubsService.setLanguageInUse(language);
    const [, , ...rest] = this.router.url.split('/');
    const url = ['', this.clubsService.getLanguageInUseCode(), ...rest].join('/');
    // A step back would lead to the former language, and from there to this page again.
    this.globalVars.navbarTop.saveUrl = false;
    await this.router.navigateByUrl(url, { replaceUrl: true });
  }
}
