import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';

@Component({
  selector: 'app-attendance',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: '<app-navbar-tabs navbar="navbarAttendance" /><router-outlet />',
})
export class AttendanceComponent {}
