import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

/** The tabs above the list of clients and providers and the list of users. */
@Component({
  selector: 'app-accounting-client-provider-list',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `<app-navbar-tabs navbar="navbarClients" /> <router-outlet />`,
})
export class AccountingClientProviderListComponent {
  constructor() {
    usePage({ title: 'global.title.clients_providers' });
  }
}
