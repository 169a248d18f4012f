import { Component, inject } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { NavigationComponent } from '@layout/navigation/navigation.component';

/** The administration menu as a page of its own, for phones. */
@Component({
  selector: 'app-menu-admin',
  imports: [NavigationComponent],
  template: '<fuse-navigation layout="vertical" />',
})
export class MenuAdminComponent {
  constructor() {
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    Object.assign(navbarTop, {
      title: 'global.roles.ADM',
      image: null,
      bgClass: 'bg-primary',
      backLink: false,
      customBackLink: '',
    });
    navbarBottom.activeItem = 'more';
  }
}
