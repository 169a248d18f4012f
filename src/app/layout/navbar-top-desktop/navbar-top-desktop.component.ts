/*
 * Combines the session, the club and its images into the values the bar's template reads, and
 * handles its three actions. Rights and pictures are `computed`, so they follow the signals read
 * beneath them. A language change is only broadcast for others to carry out, while publishing and
 * login open dialogs through the injector.
 */
import { isPlatformServer } from '@angular/common';
import { Component, computed, inject, Injector, input, PLATFORM_ID } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import type { ClubLanguageRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import { openPublishDialog } from '@features/publications/shared/open-dialogs';
import { OwnPictureComponent } from '../user-drawer/own-picture.component';
import { UserMenuComponent } from '../user-drawer/user-menu.component';
import { mayPublish, staffRoles } from '@core/rights';
import { SearchBarComponent } from '../user-search-bar/search-bar.component';
import { MenuStripComponent } from './menu-strip.component';

/** The top bar on wide screens: the club, the user's actions and the site menu. */
@Component({
  selector: 'app-navbar-top-desktop',
  imports: [
    AppLinkDirective,
    LazyLoadImageDirective,
    MenuStripComponent,
    OwnPictureComponent,
    SearchBarComponent,
    TranslatePipe,
    UserMenuComponent,
  ],
  templateUrl: './navbar-top-desktop.component.html',
  styleUrl: './navbar-top-desktop.component.scss',
})
export class NavbarTopDesktopComponent {
  private readonly injector = inject(Injector);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly imagesService = inject(ImagesService);
  protected readonly clubsService = inject(ClubsService);
  protected readonly navbarTop = inject(GlobalVars).navbarTop;

  /** In the admin area the bar shows the page's title in place of the club. */
  readonly isAdminPanel = input(false);

  protected readonly isServer = isPlatformServer(inject(PLATFORM_ID));
  protected readonly me = computed(() => this.authService.getMe());
  /**
   * `getIsAdmin()` is required for both roles: an administrator gets no search while it is false.
   */
  protected readonly maySearch = computed(
    () => this.appService.getIsAdmin() && (this.authService.isAdministrator() || this.authService.isCoachClub()),
  );
  /**
   * The bare name inside the arrow function is the imported function, not this field, which would
   * need `this.`.
   */
  protected readonly mayPublish = computed(() => mayPublish(this.authService));
  protected readonly mayAdminister = computed(() => this.authService.hasSomeRole(staffRoles));

  protected readonly languages = computed(() => this.clubsService.getClubLanguages().filter(({ active }) => active));

  protected readonly crest = computed(() => this.imagesService.getBarLogo());
  /**
   * The club record only tells whether a title image exists; its address comes from the images
   * service. Without one the value is falsy rather than an address.
   */
  protected readonly titleImage = computed(
    () =>
      this.clubsService.getClubData()?.clubImages?.navbarTitle &&
      this.imagesService.getLatestImagesFromClub().navbarTitle,
  );

  protected changeLanguage(language: ClubLanguageRecord): void {
    // Read before the broadcast, because a listener may switch the language and the old code would
    // then be lost.
    const lastLanguage = this.clubsService.getLanguageInUseCode();
    // Choosing the language in use does nothing. If none is in use yet, the id compared is
    // `undefined` and the choice goes through.
    if (language.id !== this.clubsService.getLanguageInUse()?.id) {
      this.appService.broadcast('changeLanguage', { lastLanguage, language });
    }
  }

  protected publish(): void {
    // Nothing here depends on how the dialog ends, so its promise is deliberately not awaited.
    void openPublishDialog(this.injector, {});
  }

  protected async openLogin(): Promise<void> {
    // A dialog that ends without a login gives a falsy result and leaves the page as it is. The
    // injector is passed along because `inject` cannot be called from an event handler.
    if (await openLoginDialog(this.injector)) await rebuildPage(this.injector);
  }
}
