/*
 * Frames the legal pages with a bar of tabs above the outlet that shows the routed one. On
 * creation it sets the page title and turns on the tabs in the shared GlobalVars.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

/** The tabs of the club's three legal texts. */
@Component({
  selector: 'app-lopd-config',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    <app-navbar-tabs navbar="navbarLopd" />
    <router-outlet />
  `,
})
export default class LopdConfigComponent {
  constructor() {
    usePage({ title: 'global.navigation.lopd_config' });
    inject(GlobalVars).tabsMenu.showTabs = true;
  }
}
