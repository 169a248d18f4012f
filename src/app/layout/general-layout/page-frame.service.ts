import { isPlatformBrowser } from '@angular/common';
import {
  inject,
  Injectable,
  Injector,
  makeStateKey,
  PLATFORM_ID,
  runInInjectionContext,
  TransferState,
} from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { hasRanking, hasSocialFeeds, hasSponsors, pageLayouts } from '@core/page-layouts';
import type { LayoutName } from '@core/page-layouts';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { barsOf, isAdminPage } from './page-bars';

const activeItemKey = makeStateKey<string>('activeItem');

/** Sets what stands around the page. Each screen asks for it by the name of its layout. */
@Injectable({ providedIn: 'root' })
export class PageFrame {
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly state = inject(TransferState);

  private lastLayout = '';

  /** Sets the bars from the URL before the first page loads, so that they do not flash on a page without bars. */
  start(address: string, isEmpty: boolean): void {
    this.appService.subscribe('setLayout', ({ t }) => this.setLayout(t));
    const { desktop, phone, bottom } = barsOf(address);
    const { navbarTop, navbarBottom } = this.globalVars;
    navbarTop.show = phone;
    if (isEmpty) navbarTop.showDesktop = desktop;
    if (isEmpty && isAdminPage(address) && this.authService.isLoggedIn()) this.setLayout('vertical');
    // A page marks its area in the bottom bar once its code has loaded. Until then the server's mark stays.
    if (this.isBrowser) navbarBottom.activeItem = this.state.get(activeItemKey, '');
    else this.state.onSerialize(activeItemKey, () => navbarBottom.activeItem);
    // The admin area says so itself, but only once its code has loaded.
    navbarBottom.show = bottom && !isAdminPage(address);
  }

  /** Sets the tabs, side columns and bars around the page. An unknown name changes no flag. */
  private setLayout(name: LayoutName = 'home'): void {
    const club = this.clubsService.getClubData();
    const layout = Object.hasOwn(pageLayouts, name) ? pageLayouts[name] : null;
    if (layout) {
      const { tabsMenu, navbarBottom } = this.globalVars;
      tabsMenu.showTabs = layout.showTabs;
      tabsMenu.twoColumns = layout.twoColumns;
      setFlags(tabsMenu.leftAside, layout.left);
      setFlags(tabsMenu.rightAside, layout.right);
      tabsMenu.leftAside.ranking &&= hasRanking(club);
      this.globalVars.showSponsors = layout.sponsors && hasSponsors(club);
      this.globalVars.showRRSS = name === 'home' && hasSocialFeeds(club);
      if (name === 'home') navbarBottom.activeItem = 'home';
    }
    if (name === 'vertical') void this.showAdminMenu(this.lastLayout !== 'vertical');
    this.lastLayout = name;
    this.appService.setIsHome(name === 'home' || name === 'userVertical');
  }

  /** Loaded on demand, to keep it out of the initial bundle. Entering the admin area always builds a new model. */
  private async showAdminMenu(isEntering: boolean): Promise<void> {
    const [{ AdminNavigationModel }, { NavigationService }] = await Promise.all([
      import('@layout/navigation/admin-navigation-model'),
      import('@layout/navigation/navigation.service'),
    ]);
    if (this.lastLayout !== 'vertical') return;
    const navigationService = this.injector.get(NavigationService);
    // A page may have installed its own menu without changing the layout.
    if (!isEntering && navigationService.holds(AdminNavigationModel)) return;
    const model = runInInjectionContext(this.injector, () => new AdminNavigationModel());
    navigationService.setNavigationModel(model);
  }
}

function setFlags<Name extends string>(flags: Record<Name, boolean>, on: readonly Name[]): void {
  for (const name of Object.keys(flags) as Name[]) flags[name] = on.includes(name);
}
