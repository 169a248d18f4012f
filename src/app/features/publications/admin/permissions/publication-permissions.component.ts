import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

/** Who may publish, comment and notify: by role, and for single people. */
@Component({
  selector: 'app-publication-permissions',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    <app-navbar-tabs navbar="publicationPermission" />
    <router-outlet />
  `,
})
export class PublicationPermissionsComponent {
  constructor() {
    usePage({ title: 'global.title.permission_management' });
    inject(GlobalVars).tabsMenu.showTabs = true;
  }
}
