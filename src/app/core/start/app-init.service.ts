import { isPlatformBrowser } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, DOCUMENT, inject, Injectable, PLATFORM_ID, REQUEST } from '@angular/core';
import { environment } from '@environments/environment';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { nextTask } from '../next-task';
import type { ClubRecord, Id } from '../records';
import { RenderedPage } from '../rendered-page';
import { AuthService } from '../services/auth.service';
import { ClubsService } from '../services/clubs.service';
import { DeviceStorage, StorageKey, TabStorage } from '../services/device-storage.service';
import { LinkToken } from '../services/link-token.service';
import { PageAddress } from '../services/page-address.service';
import { TranslationService } from '../services/translation.service';

/** The club that a single-club build serves, as set in its host page. */
@Injectable({ providedIn: 'root' })
export class AppClubConfig {
  clubId: number | null = null;
}

/** Determines the club before the first render. Failures here never stop the application from starting. */
@Injectable({ providedIn: 'root' })
export class AppInitService {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly translationService = inject(TranslationService);
  private readonly appClubConfig = inject(AppClubConfig);
  private readonly pageAddress = inject(PageAddress);
  private readonly storage = inject(DeviceStorage);
  private readonly tabStorage = inject(TabStorage);
  private readonly linkToken = inject(LinkToken);
  private readonly renderedPage = inject(RenderedPage);
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly request = inject(REQUEST, { optional: true });
  private readonly application = inject(DestroyRef);

  /** True if the club failed to load, so that trying again may help. A URL that has no club (404) does not count. */
  isUnanswered = false;

  /** Loads the reference catalogue first, because loading it later would override the club's language. */
  async start(): Promise<void> {
    // The build starts the application without a request, only to list its routes.
    if (!this.isBrowser && !this.request) return;
    this.linkToken.collect();
    // A text that arrives later would be missing from the server's page.
    if (!this.isBrowser) await this.translationService.loadAllTexts();
    await this.translationService.loadTranslations();
    // The first navigation of a signed-in person waits for these.
    if (this.authService.isLoggedIn()) this.translationService.loadAllTexts().catch(() => undefined);
    if (this.isBrowser) await nextTask();
    const club = await this.initializeApp();
    if (this.isBrowser) await nextTask();
    if (club) this.renderedPage.keepOnlyFor(club.id);
    // The visitor has left the server meanwhile. Angular would still try to draw the page, and log the failure.
    if (this.application.destroyed) await new Promise(() => undefined);
  }

  async initializeApp(): Promise<ClubRecord | null> {
    try {
      return await this.enterOwnClub();
    } catch (error) {
      this.isUnanswered = error instanceof HttpErrorResponse && error.status !== 404;
      if (!this.clubsService.getClubData()) this.clubsService.setGenericStyle();
      return null;
    }
  }

  /**
   * Every club load ends with what the signed-in person may do there, so that no former right outlives it. Given the
   * club's id, the rights are asked for beside the club, and still applied after it.
   */
  async enterClub(load: () => Promise<ClubRecord | null>, clubId?: Id): Promise<ClubRecord | null> {
    const me = this.authService.getMe();
    const asked = clubId && me ? this.apiAuthService.askPermissions(clubId, me.id) : undefined;
    const club = await load();
    this.isUnanswered = false;
    if (club && this.authService.getMe()) {
      await this.apiAuthService.getUserPermissions(club.id === clubId ? asked : undefined).catch(() => undefined);
    }
    return club;
  }

  private enterOwnClub(): Promise<ClubRecord | null> {
    const id = environment.isClub ? this.hostPageClubId() : this.storedClubId();
    if (id) return this.enterClub(() => this.apiClubsService.getClubFromId(id), id);
    this.storage.remove(StorageKey.clubId);
    return this.enterClub(() => this.apiClubsService.getClubByUrl(this.pageAddress.origin));
  }

  private hostPageClubId(): Id {
    const id = parseInt(this.document.querySelector<HTMLMetaElement>('meta[name=clubId]')?.content ?? '', 10);
    if (isNaN(id)) throw new Error('The host page names no club');
    this.appClubConfig.clubId = id;
    return String(id);
  }

  /**
   * A tab that is loaded again keeps its club, unless somebody of other clubs has signed in meanwhile. A new one opens the
   * club that was used last.
   */
  private storedClubId(): Id | null {
    if (!this.isBrowser || !this.authService.isLoggedIn()) return null;
    const id = this.tabStorage.getText(StorageKey.clubId);
    const isOwn = id && (this.authService.isSuperAdmin() || this.authService.getClubIds().includes(id));
    return isOwn ? id : this.storage.getText(StorageKey.clubId);
  }
}
