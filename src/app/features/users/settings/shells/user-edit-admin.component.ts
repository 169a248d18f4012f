import { Component, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { fullNameOf } from '@core/people';
import { AuthService } from '@core/services/auth.service';
import { UserService } from '@core/services/user.service';
import { GlobalVars } from '@globals/globals.variable';
import { GlobalTabsService } from '@layout/navbar-tabs/global-tabs.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import type { TabBarItem } from '@layout/navbar-tabs/tab-schemas';
import { provideEmbeddedScreens, usePage } from '@layout/use-page';

/** The tabs around the pages of one user or client in the administration. */
@Component({
  selector: 'app-user-edit-admin',
  imports: [NavbarTabsComponent, RouterOutlet],
  providers: [provideEmbeddedScreens()],
  template: '<app-navbar-tabs [tabs]="tabs" /><router-outlet />',
})
export class UserEditAdminComponent {
  private readonly authService = inject(AuthService);
  private readonly isClient = !!inject(ActivatedRoute).snapshot.data['client'];

  protected readonly tabs: TabBarItem[];

  constructor() {
    const userService = inject(UserService);
    const { navbarTop } = inject(GlobalVars);
    usePage(() => {
      const { firstName, lastName } = userService.getData() ?? {};
      return { title: this.isClient ? firstName : fullNameOf({ firstName, lastName }) };
    });

    // The back tab leads to the page that opened this one. The list is a copy, so that no other visit inherits it.
    const [back, ...pages] = inject(GlobalTabsService).schemaNavTabs[this.schemaName()];
    this.tabs = [{ ...back, link: navbarTop.historyURL.at(-1) || back.link }, ...pages];
    if (navbarTop.historyURL.length > 1) navbarTop.historyURL = navbarTop.historyURL.slice(0, -1);
  }

  private schemaName(): string {
    if (this.isClient) return 'navbarAdminClient';
    const isOnlyAccountant = !this.authService.isClubAdministrator() && this.authService.isAccounting();
    return isOnlyAccountant ? 'navbarAccountingUser' : 'navbarAdminUser';
  }
}
