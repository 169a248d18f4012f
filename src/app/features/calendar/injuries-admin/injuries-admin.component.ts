/*
 * Frames the administration of injuries: tabs on top, and below them the outlet where the router
 * places the page of the active child route.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

@Component({
  selector: 'app-injuries-admin',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: '<app-navbar-tabs navbar="navbarInjuriesAdmin" /><router-outlet />',
})
export class InjuriesAdminComponent {
  constructor() {
    usePage({ title: 'module.injuries.injuries' });
  }
}
