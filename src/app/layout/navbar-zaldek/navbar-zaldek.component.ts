/*
 * Works out what the narrow toolbar shows from the settings in `navbarTop`, the club's images and
 * the session. Title and club image are `computed` separately, and an empty title leaves the place
 * to the image. Login and the menu button report through `AppService` broadcasts, so the toolbar
 * needs no reference to the drawer or to other listeners.
 */
import { isPlatformServer } from '@angular/common';
import { Component, computed, inject, Injector, PLATFORM_ID } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import { InboxCounts } from '../user-drawer/inbox-counts.service';
import { OwnPictureComponent } from '../user-drawer/own-picture.component';

/** The toolbar at the top of narrow screens. Each screen configures it through `navbarTop`. */
@Component({
  selector: 'app-navbar-zaldek',
  imports: [AppLinkDirective, LazyLoadImageDirective, OwnPictureComponent, TranslatePipe],
  templateUrl: './navbar-zaldek.component.html',
  styleUrl: './navbar-zaldek.component.scss',
})
export class NavbarZaldekComponent {
  private readonly injector = inject(Injector);
  private readonly authService = inject(AuthService);
  private readonly inboxCounts = inject(InboxCounts);
  private readonly imagesService = inject(ImagesService);
  protected readonly appService = inject(AppService);
  protected readonly clubsService = inject(ClubsService);
  protected readonly globalVars = inject(GlobalVars);
  /**
   * The object is fetched once, at construction. Changes to its fields are seen here, but a new
   * object put in its place would not be.
   */
  protected readonly navbarTop = this.globalVars.navbarTop;

  protected readonly isServer = isPlatformServer(inject(PLATFORM_ID));
  protected readonly isLogged = computed(() => this.authService.isLoggedIn());
  /** The home page may show the club's image instead of a title. */
  protected readonly title = computed(() => {
    // Both conditions must hold for an empty title: with `image` set, any screen but the home page
    // still shows its title.
    const { title, image } = this.navbarTop;
    return image && this.appService.getIsHome() ? '' : title;
  });
  protected readonly clubImage = computed(() => {
    // The club's own `navbarApp` picture counts as bearing its name, the bar logo does not.
    // `hasName` therefore travels with the address, so that the two cannot disagree.
    const hasName = !!this.clubsService.getClubData()?.clubImages?.navbarApp;
    const { navbarApp } = this.imagesService.getLatestImagesFromClub();
    return { address: hasName ? navbarApp : this.imagesService.getBarLogo(), hasName };
  });

  protected async openLogin(): Promise<void> {
    if (!(await openLoginDialog(this.injector))) return;
    // Sent before the rebuild starts, so that listeners on the present page hear of the login
    // first.
    this.appService.broadcast('login', {});
    await rebuildPage(this.injector);
  }

  protected openMenu(): void {
    // The drawer gets the counts as they stand at the moment of the click.
    this.appService.broadcast('openDrawer', this.inboxCounts.value());
  }
}
