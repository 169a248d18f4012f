import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';

/** What all registrations of the club share: conditions and mails. */
@Component({
  selector: 'app-registrations-config',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: '<app-navbar-tabs navbar="navbarInscripcionConfig" /><router-outlet />',
})
export class RegistrationsConfigComponent {}
