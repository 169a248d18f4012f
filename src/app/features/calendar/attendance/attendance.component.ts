/*
 * Shows a bar of tabs above the routed attendance page and adds a translation key to the page
 * title once, when the component is created.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { PageTitle } from '@layout/page-title.service';

@Component({
  selector: 'app-attendance',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: '<app-navbar-tabs navbar="navbarAttendance" /><router-outlet />',
})
export class AttendanceComponent {
  constructor() {
    inject(PageTitle).addPart(() => 'global.title.attendance');
  }
}
