/*
 * Frames the shop administration: it sets the vertical layout and the store title, and shows the
 * store tabs above the active child route.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

@Component({
  selector: 'app-store-admin',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    <app-navbar-tabs navbar="navbarStore" />
    <router-outlet />
  `,
})
export class StoreAdminComponent {
  constructor() {
    usePage({ layout: 'vertical', title: 'global.title.store' });
  }
}
