import { isPlatformBrowser, NgComponentOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  effect,
  inject,
  PLATFORM_ID,
  signal,
  viewChild,
} from '@angular/core';
import type { ElementRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { BannersService } from '@core/services/banners.service';
import { ClubsService } from '@core/services/clubs.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { CookieConsent } from '../cookie-consent';
import { NavbarVerticalComponent } from '../navbar-vertical/navbar-vertical.component';
import { AsideNewsComponent } from '../widgets/aside-news/aside-news.component';
import { BannersLeftComponent } from '../widgets/banners/banners-left.component';
import { BgMainComponent } from '../widgets/bg-main/bg-main.component';
import { FooterLegalComponent } from '../widgets/footer-legal/footer-legal.component';
import { GamesWidgetComponent } from '../widgets/games-widget/games-widget.component';
import { showsGamesWidget } from '../widgets/games-widget/shows-games-widget';
import { ImagePhotoSwipeComponent } from '../widgets/image-photo-swipe/image-photo-swipe.component';
import type { PhotoSlide } from '../widgets/image-photo-swipe/image-photo-swipe.component';
import { RankingWidgetComponent } from '../widgets/ranking-widget/ranking-widget.component';
import { StickyAsideComponent } from '../widgets/sticky-aside/sticky-aside.component';
import { TeamsAsideComponent } from '../widgets/teams-aside/teams-aside.component';
import { wideWindow } from '../wide-window';
import { AsideWidget } from './aside-widget';
import { barsOf } from './page-bars';

/** In pixels from the top of the window, as in the stylesheet. */
const stickyTop = 125;

/** The frame of every page of a club: its columns, the cookie notice and the full-screen image viewer. */
@Component({
  selector: 'app-general-layout',
  imports: [
    AppLinkDirective,
    AsideNewsComponent,
    BannersLeftComponent,
    BgMainComponent,
    FooterLegalComponent,
    GamesWidgetComponent,
    ImagePhotoSwipeComponent,
    NavbarVerticalComponent,
    NgComponentOutlet,
    RankingWidgetComponent,
    RouterOutlet,
    StickyAsideComponent,
    TeamsAsideComponent,
    TranslatePipe,
  ],
  host: { '[class.has-notice]': 'showsNotice()' },
  templateUrl: './general-layout.component.html',
  styleUrl: './general-layout.component.scss',
})
export class GeneralLayoutComponent {
  private readonly appService = inject(AppService);
  private readonly bannersService = inject(BannersService);
  private readonly clubsService = inject(ClubsService);
  protected readonly globalVars = inject(GlobalVars);
  private readonly router = inject(Router);
  protected readonly tabsMenu = this.globalVars.tabsMenu;
  protected readonly asideWidget = inject(AsideWidget).shown;
  /** Browser only: the server cannot know who has accepted, and would show them the notice on every page load. */
  protected readonly asksForConsent = !environment.app && isPlatformBrowser(inject(PLATFORM_ID));

  protected readonly isWide = wideWindow();
  protected readonly isHome = computed(() => this.appService.getIsHome());
  protected readonly hasLeftAside = computed(() => {
    const { vertical, games, verticalUser, teams, banners, footer } = this.tabsMenu.leftAside;
    return vertical || games || verticalUser || teams || banners || footer;
  });
  protected readonly hasRightAside = computed(() => {
    const { news, footer, inscriptions } = this.tabsMenu.rightAside;
    return footer || inscriptions || (news && this.mayHaveNews());
  });
  /** The column keeps its room until the banners are known, since most clubs have some. */
  private readonly mayHaveNews = computed(
    () =>
      !this.bannersService.hasBannersSaved() ||
      !!this.bannersService.getBanners('right')?.some(({ visible }) => visible) ||
      this.clubsService.getClubId() === environment.fanEngagementClubId,
  );
  protected readonly hasGames = computed(
    () => this.tabsMenu.leftAside.games && showsGamesWidget(this.clubsService.getClubData()),
  );

  private readonly main = viewChild.required<ElementRef<HTMLElement>>('main');
  /**
   * A page that fits into the window sticks beside longer columns. A longer one must not: where something is inserted
   * above the reader's place, browsers keep that place only outside of sticky elements.
   */
  protected readonly isSticky = signal(false);

  private readonly showNavbarBottom = signal(false);
  /** The admin area has no bottom bar. */
  protected readonly hasBottomBar = computed(() => this.showNavbarBottom() && !this.appService.getIsAdmin());
  /**
   * The bars, and whether the layout allows each to show. A bar that a screen hides itself stays hidden until the user
   * has visited a page that does not have that bar.
   */
  private readonly bars = [
    {
      name: 'desktop',
      isAllowed: signal(false),
      show: (value: boolean) => (this.globalVars.navbarTop.showDesktop = value),
    },
    {
      name: 'phone',
      isAllowed: signal(false),
      show: (value: boolean) => (this.globalVars.navbarTop.show = value),
    },
    {
      name: 'bottom',
      isAllowed: this.showNavbarBottom,
      show: (value: boolean) => (this.globalVars.navbarBottom.show = value),
    },
  ] as const;
  private hasShownPage = false;

  protected readonly consent = inject(CookieConsent);
  protected readonly showsNotice = computed(() => this.asksForConsent && !this.consent.isAccepted());
  protected readonly modal = signal<{ images: PhotoSlide[]; index: number } | null>(null);

  constructor() {
    const destroyRef = inject(DestroyRef);
    const { classList } = inject(DOCUMENT).documentElement;
    effect(() => void classList.toggle('asks-for-consent', this.showsNotice()));
    afterNextRender(() => {
      const main = this.main().nativeElement;
      const sizes = new ResizeObserver(() => this.isSticky.set(main.offsetHeight + stickyTop <= window.innerHeight));
      sizes.observe(main);
      destroyRef.onDestroy(() => sizes.disconnect());
    });
    this.appService.subscribe('navbarBottomVisibility', ({ show }) => {
      this.showNavbarBottom.set(show);
      this.globalVars.navbarBottom.show = show;
    });
    this.appService.subscribe('openModal', ({ open, imagesModal, imagePointer }) =>
      this.modal.set(open ? { images: imagesModal as PhotoSlide[], index: imagePointer } : null),
    );
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.onPage(event);
    });
  }

  private onPage({ url, urlAfterRedirects }: NavigationEnd): void {
    if (!url.includes('user')) {
      this.appService.broadcast('noUserPage', {});
      this.globalVars.navbarTop.isMe = false;
    }
    // A page that opens under another page's URL keeps that page's bars, if there was one.
    if (this.hasShownPage && this.router.currentNavigation()?.extras.skipLocationChange) return;
    this.hasShownPage = true;
    const bars = barsOf(urlAfterRedirects);
    for (const { name, isAllowed, show } of this.bars) {
      const isMeant = bars[name];
      if (isMeant && isAllowed()) continue;
      isAllowed.set(isMeant);
      show(isMeant);
      if (!isMeant) this.appService.broadcast('setLayout', { t: 'userVertical' });
    }
  }
}
