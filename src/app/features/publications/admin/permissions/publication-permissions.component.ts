/*
 * Frames the permission pages: it sets the page title, shows the tab bar and leaves the content to
 * the child routes in the router outlet.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

/** Sets who may publish, comment and notify, by role and per user. */
@Component({
  selector: 'app-publication-permissions',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    <app-navbar-tabs navbar="publicationPermission" />
    <router-outlet />
  `,
})
export default class PublicationPermissionsComponent {
  constructor() {
    usePage({ title: 'global.title.permission_management' });
    // Changes the tab state shared through GlobalVars, so the effect reaches beyond this
    // component.
    inject(GlobalVars).tabsMenu.showTabs = true;
  }
}
