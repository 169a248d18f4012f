import { isPlatformBrowser } from '@angular/common';
import { Component, computed, effect, inject, Injector, PLATFORM_ID } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import { OwnPicture } from '../user-drawer/own-picture.service';

const everyTenMinutes = 10 * 60 * 1000;

/** The toolbar at the top of narrow screens. Each screen configures it through `navbarTop`. */
@Component({
  selector: 'app-navbar-zaldek',
  imports: [AppLinkDirective, LazyLoadImageDirective, TranslatePipe],
  templateUrl: './navbar-zaldek.component.html',
  styleUrl: './navbar-zaldek.component.scss',
})
export class NavbarZaldekComponent {
  private readonly injector = inject(Injector);
  private readonly authService = inject(AuthService);
  private readonly imagesService = inject(ImagesService);
  protected readonly appService = inject(AppService);
  protected readonly clubsService = inject(ClubsService);
  protected readonly globalVars = inject(GlobalVars);
  protected readonly navbarTop = this.globalVars.navbarTop;
  protected readonly ownPicture = inject(OwnPicture).address;

  protected readonly isLogged = computed(() => this.authService.isLoggedIn());
  /** The home page may show the club's image instead of a title. */
  protected readonly title = computed(() => {
    const { title, image } = this.navbarTop;
    return image && this.appService.getIsHome() ? '' : title;
  });
  protected readonly clubImage = computed(() => {
    const { navbarApp, navbar } = this.imagesService.getLatestImagesFromClub();
    const hasOwn = !!this.clubsService.getClubData()?.clubImages?.navbarApp;
    return { address: hasOwn ? navbarApp : navbar, hasName: hasOwn };
  });

  private counts = { notificationNumber: 0, taskNumber: 0 };

  constructor() {
    this.appService.subscribe('reload-notification-number', () => void this.count());
    this.appService.subscribe('read-notifications', () => (this.counts.notificationNumber = 0));
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    effect((onCleanup) => {
      const person = this.authService.getMe()?.id;
      this.counts = { notificationNumber: 0, taskNumber: 0 };
      if (!person || !this.clubsService.getClubData() || !this.globalVars.isMobile()) return;
      void this.count();
      const timer = setInterval(() => void this.count(), everyTenMinutes);
      onCleanup(() => clearInterval(timer));
    });
  }

  protected async openLogin(): Promise<void> {
    if (!(await openLoginDialog(this.injector))) return;
    this.appService.broadcast('login', {});
    await rebuildPage(this.injector);
  }

  protected openMenu(): void {
    this.appService.broadcast('openDrawer', { ...this.counts });
  }

  /** Keeps the previous counts if the request fails. */
  private async count(): Promise<void> {
    if (!this.isLogged()) return;
    const { ApiMessagesService } = await import('@communications/api-messages.service');
    const answer = this.injector.get(ApiMessagesService).getInAppNotifications(true, 0, 0, true, 0, 0);
    await firstValueFrom(answer).then(
      ({ unread, undone }) => (this.counts = { notificationNumber: unread, taskNumber: undone }),
      () => undefined,
    );
  }
}
