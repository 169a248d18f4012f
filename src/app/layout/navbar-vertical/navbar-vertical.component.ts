import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  signal,
} from '@angular/core';
import { AppService } from '@core/services/app.service';
import type { AppEvents } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { NavigationComponent } from '../navigation/navigation.component';
import { NavigationService } from '../navigation/navigation.service';

/** An entry has its final position only once its section has slid open. In milliseconds. */
const sectionOpeningTime = 300;

/** The side column of the admin area and of user pages. Shows the club or user, and the menu. */
@Component({
  selector: 'app-navbar-vertical',
  imports: [AppLinkDirective, LazyLoadImageDirective, NavigationComponent],
  templateUrl: './navbar-vertical.component.html',
  styleUrl: './navbar-vertical.component.scss',
})
export class NavbarVerticalComponent {
  private readonly appService = inject(AppService);
  private readonly imagesService = inject(ImagesService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly clubsService = inject(ClubsService);

  protected readonly user = signal<AppEvents['userPage'] | null>(null);
  /** A club without a picture for this place shows its crest and its name. */
  protected readonly hasOwnLogo = computed(() => !!this.clubsService.getClubData()?.clubImages?.navbarApp);
  protected readonly clubLogo = computed(() =>
    this.hasOwnLogo() ? this.imagesService.getLatestImagesFromClub().navbarApp : this.imagesService.getBarLogo(),
  );

  constructor() {
    this.appService.subscribe('userPage', (user) => this.user.set(user));
    this.appService.subscribe('noUserPage', () => this.user.set(null));
    // A user page that is already open replies with "userPage".
    this.appService.broadcast('onLoadNavbar');

    const { activeUrl } = inject(NavigationService);
    afterRenderEffect((onCleanup) => {
      if (!activeUrl()) return;
      const timer = setTimeout(() => this.revealCurrentEntry(), sectionOpeningTime);
      onCleanup(() => clearTimeout(timer));
    });

    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      // The delay lets the menu reach its full height before the column is repositioned.
      const timer = setTimeout(() => this.appService.broadcast('asideReload', { position: 'left' }), 2000);
      destroyRef.onDestroy(() => clearTimeout(timer));
    });
  }

  /** Scrolls the column alone: `scrollIntoView` would move the page as well. */
  private revealCurrentEntry(): void {
    const column = this.element.parentElement;
    const entry = this.element.querySelector('[aria-current]')?.getBoundingClientRect();
    if (!column || !entry) return;
    const { top, bottom, height } = column.getBoundingClientRect();
    if (entry.top < top || entry.bottom > bottom) column.scrollTop += entry.top - top - height / 2;
  }
}
