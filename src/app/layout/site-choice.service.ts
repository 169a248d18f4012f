import { inject, Injectable, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ApiClubsService } from '@communications/api-clubs.service';
import { AppInitService } from '@core/app-init.service';
import type { ClubLanguageRecord, Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { SectionsService } from '@core/services/sections.service';
import { closeDrawerAndDialogs } from '@shared/dialogs/close-top-layer';
import { showFailure } from '@shared/feedback/attempt';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { ClubLook } from './club-look.service';

/** Changes the club or the language of the whole application, when a screen asks for it on the bus. */
@Injectable({ providedIn: 'root' })
export class SiteChoice {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly appInitService = inject(AppInitService);
  private readonly appService = inject(AppService);
  private readonly clubLook = inject(ClubLook);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly sectionsService = inject(SectionsService);
  private readonly unsavedChanges = inject(UnsavedChanges);

  listen(): void {
    this.appService.subscribe('navigate', ({ url, params }) => this.forceNavigation(url, params));
    this.appService.subscribe('setClubId', ({ id, url }) => void this.changeClub(id, url));
    this.appService.subscribe('changeLanguage', ({ language }) => void this.changeLanguage(language));
  }

  private forceNavigation(url: string[], params?: object): void {
    this.appService.setForceNavigation(true);
    void this.globalVars.navigate(url, params);
  }

  /** If the club fails to load, keeps the previous club and shows an alert. */
  private async changeClub(id: Id, url?: string): Promise<void> {
    if (!(await this.unsavedChanges.mayLose())) return;
    try {
      const club = await this.appInitService.enterClub(() => this.apiClubsService.getClubFromId(id));
      // Another club may have been selected in the meantime.
      if (club?.id !== id) return;
      this.sectionsService.setSections(club.section ?? null);
      this.clubLook.changeClub();
      if (url) await this.openInClub(url);
    } catch {
      showFailure(this.injector, 'global.state.club_failed');
    }
  }

  /**
   * A tapped message is a link from outside, but it finds the phone application as it was left. What is open must neither
   * hide the page of the message, nor stay in place of one that is refused, nor pass for that page with old content.
   */
  private async openInClub(url: string): Promise<void> {
    await closeDrawerAndDialogs(this.injector);
    if (environment.app && this.router.navigated && !this.router.url.includes('/auth/')) {
      // This route has no component, so passing through it destroys the page.
      await this.globalVars.navigate('/auth/logout', { skipLocationChange: true });
    }
    this.forceNavigation([url], { animated: false });
  }

  /** Switches the language and navigates to the same page under the new language prefix. */
  private async changeLanguage(language: ClubLanguageRecord): Promise<void> {
    // Waiting without need would let this navigation replace one that the sender starts right after the event.
    if (this.unsavedChanges.pending().length && !(await this.unsavedChanges.mayLose())) return;
    this.clubsService.setLanguageInUse(language);
    const [, , ...rest] = this.router.url.split('/');
    await this.router.navigateByUrl(['', this.clubsService.getLanguageInUseCode(), ...rest].join('/'));
  }
}
