/*
 * Tracks with two flags whether the club's images are in place and whether a sign-in or club
 * selection page is shown. `start` subscribes to the app's events and applies the images at once
 * if club data is there. From then on, `leavePage` shows the splash screen while images are due,
 * and `enterPage` applies them and hides it. `changeClub`, the `resetStyles` event and sign-in
 * pages that `enterPage` handles make them due again.
 */
import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID } from '@angular/core';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { FuseSplashScreen } from '@core/services/fuse-splash-screen.service';
import { ImagesService } from '@core/services/images.service';

/**
 * Ids of link elements that also serve as part of the file name: for `icon_32`, `favicon.png`
 * becomes `favicon.icon_32.png`. The space that ends the first piece keeps two ids apart.
 */
const iconLinks =
  'apple_touch_57 apple_touch_60 apple_touch_72 apple_touch_76 apple_touch_114 apple_touch_120 apple_touch_144 ' +
  'apple_touch_152 apple_touch_180 icon_192 icon_32 icon_96 icon_16';

/** Puts the club's splash logo and favicons into the host page, and shows its splash screen while the club changes. */
@Injectable({ providedIn: 'root' })
export class ClubLook {
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);
  private readonly fuseSplashScreen = inject(FuseSplashScreen);
  private readonly globalVars = inject(GlobalVars);
  private readonly imagesService = inject(ImagesService);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /** The splash logo and the favicons are those of the current club. */
  private isDesingLoaded = false;
  /** True while the sign-in or club selection page is shown. */
  private isLoggin = true;

  start(): void {
    this.appService.subscribe('resetStyles', () => {
      this.clubsService.setGenericStyle();
      this.isDesingLoaded = false;
    });
    this.appService.subscribe('logedIn', () => {
      this.isLoggin = false;
      this.fuseSplashScreen.showDeviceSplashScreen();
    });
    this.appService.subscribe('changeImages', () => this.applyFavicons());
    if (this.clubsService.getClubData()) this.apply();
  }

  /** The favicons follow with the next page. */
  changeClub(): void {
    this.isDesingLoaded = false;
    this.applySplashLogo();
  }

  leavePage(): void {
    if (!this.isDesingLoaded && !this.isLoggin) this.fuseSplashScreen.showDeviceSplashScreen();
  }

  enterPage(path: string): void {
    const isSignIn = path.includes('/auth/login');
    // Outside the app, the sign-in page changes neither the flags nor the splash screen.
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
    // With the id `-1` nothing is applied and the images stay due, so that a later page with
    // another id applies them.
    if (this.clubsService.getClubId() === '-1') this.isDesingLoaded = false;
    else if (!this.isDesingLoaded) this.apply();
    this.fuseSplashScreen.hideDeviceSplashScreen();
  }

  private apply(): void {
    this.applySplashLogo();
    this.applyFavicons();
    this.isDesingLoaded = true;
  }

  private applySplashLogo(): void {
    const logo = this.isBrowser && this.document.getElementById('logoLoading');
    if (logo) logo.setAttribute('src', this.imagesService.getUrlImagesFromClub().splash);
  }

  private applyFavicons(): void {
    if (!this.isBrowser || !this.clubsService.getClubData()?.clubImages?.favicon) return;
    // The time in the query makes the address new to the browser's cache. The address is fixed
    // before the delay, and equal delays end in order, so after two quick changes the later icons
    // win.
    const address = this.imagesService.getUrlImagesFromClub(undefined, `?reload=${Date.now()}`).favicon;
    setTimeout(() => {
      this.replaceIcon('favicon_default', address);
      for (const id of iconLinks.split(' ')) this.replaceIcon(id, address.replace('favicon', `favicon.${id}`));
    }, 500);
  }

  /** Browsers only reload a favicon when its element is replaced. */
  private replaceIcon(id: string, address: string): void {
    const link = this.document.getElementById(id);
    if (!link) return;
    // The shallow copy keeps the `id`, so the next change finds the element again.
    const copy = link.cloneNode() as HTMLLinkElement;
    copy.href = address;
    link.replaceWith(copy);
  }
}
