/*
 * Frames the lists of movements with tabs and a page title that follow the list on display. A list
 * broadcasts its navigation name, the subscription stores it in the signal, and both the tabs and
 * the title part read it from there. The ClubChoices provided here is shared by the lists in the
 * outlet.
 */
import { Component, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { PageTitle } from '@layout/page-title.service';
import { usePage } from '@layout/use-page';
import { ClubChoices } from './club-choices.service';
import type { NavigationName } from './views';

/**
 * Declaration merging adds the event to AppEvents, which ties its name to a NavigationName
 * payload.
 */
declare module '@core/services/app.service' {
  interface AppEvents {
    /** A list of movements names the tabs that go with it. */
    changeTransactionNavigation: NavigationName;
  }
}

const kinds: Record<NavigationName, string | null> = {
  navbarTransactions: null,
  navbarTransactionsPositive: 'global.navbar.navtabs.accounting-positive',
  navbarTransactionsNegative: 'global.navbar.navtabs.accounting-negative',
};

/** The tabs above the lists of movements. */
@Component({
  selector: 'app-accounting-transactions',
  imports: [NavbarTabsComponent, RouterOutlet],
  providers: [ClubChoices],
  template: `<app-navbar-tabs [navbar]="navbarTransactions()" /> <router-outlet />`,
})
export class AccountingTransactionsComponent {
  protected readonly navbarTransactions = signal<NavigationName>('navbarTransactions');

  constructor() {
    usePage({ title: 'module.accounting.transactions' });
    // Passed as a function so that the title part is looked up from the signal's present value.
    inject(PageTitle).addPart(() => kinds[this.navbarTransactions()]);
    inject(AppService).subscribe('changeTransactionNavigation', (name) => this.navbarTransactions.set(name));
  }
}
