import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';

/** The tabs above a billing profile. */
@Component({
  selector: 'app-accounting-billing',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `<app-navbar-tabs navbar="navbarAdminBilling" [active]="true" /> <router-outlet />`,
})
export class AccountingBillingComponent {}
