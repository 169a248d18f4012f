import { afterNextRender, Component, computed, inject, Injector, signal } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { ApiAuthService } from '@communications/api-auth.service';
import { errorKey, forbiddenKey, goneKey } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { UserService } from '@core/services/user.service';
import { GlobalVars } from '@globals/globals.variable';
import { GlobalTabsService } from '@layout/navbar-tabs/global-tabs.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { provideEmbeddedScreens, usePage } from '@layout/use-page';
import { showFailure } from '@shared/feedback/attempt';
import { followPerson, injectPerson } from '../../person/person';

/** The platform refuses coaches the data of these pages, or what they save there. */
const officeTabs = ['registrations', 'transactions', 'payment', 'basics', 'privacity'];

/** The tabs around the pages of one user or client in the administration. */
@Component({
  selector: 'app-user-edit-admin',
  imports: [NavbarTabsComponent, RouterOutlet],
  providers: [provideEmbeddedScreens()],
  template: '<app-navbar-tabs [tabs]="tabs()" /><router-outlet />',
})
export default class UserEditAdminComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly isClient = !!inject(ActivatedRoute).snapshot.data['client'];

  private readonly isOffice = this.authService.isClubAdministrator() || this.authService.isAccounting();
  private readonly schema = inject(GlobalTabsService).schemaNavTabs[this.schemaName()];
  private readonly openedFrom = signal('');

  /** The back tab leads to the page that opened this one. The list is a copy, so that no other visit inherits it. */
  protected readonly tabs = computed(() => {
    const [back, ...pages] = this.schema.filter(({ id }) => this.isOffice || !officeTabs.includes(id));
    return [{ ...back, link: this.openedFrom() || back.link }, ...pages];
  });

  constructor() {
    const userService = inject(UserService);
    const slot = injectSlot();
    const { navbarTop } = inject(GlobalVars);
    usePage(() => {
      const { firstName, lastName } = userService.getData(slot()) ?? {};
      return { title: this.isClient ? firstName : fullNameOf({ firstName, lastName }) };
    });
    const injector = inject(Injector);
    // The form of a client reads the client again itself.
    if (!this.isClient) followPerson(injectPerson(), async () => showFailure(injector, await this.whyGone()));
    // Tabs that the last public profile had hidden do not apply here.
    inject(AppService).setNavScheme([]);
    // The opener enters the history only when the navigation ends, which may be after this shell is created.
    afterNextRender(() => {
      this.openedFrom.set(navbarTop.historyURL.at(-1) ?? '');
      if (navbarTop.historyURL.length > 1) navbarTop.historyURL = navbarTop.historyURL.slice(0, -1);
    });
  }

  private whyGone(): Promise<Message> {
    return this.apiAuthService.hasLostRole().then((hasLostRole) => (hasLostRole ? forbiddenKey : goneKey), errorKey);
  }

  private schemaName(): string {
    if (this.isClient) return 'navbarAdminClient';
    const isOnlyAccountant = !this.authService.isClubAdministrator() && this.authService.isAccounting();
    return isOnlyAccountant ? 'navbarAccountingUser' : 'navbarAdminUser';
  }
}
