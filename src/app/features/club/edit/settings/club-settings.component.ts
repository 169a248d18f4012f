import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

/** The tabs of the club's profile. */
@Component({
  selector: 'app-club-settings',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    <app-navbar-tabs navbar="clubEdit" />
    <router-outlet />
  `,
})
export default class ClubSettingsComponent {
  constructor() {
    // Setting the layout hides the tabs, so the order matters.
    usePage({ layout: 'vertical' });
    inject(GlobalVars).tabsMenu.showTabs = true;
  }
}
