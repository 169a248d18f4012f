import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { ComingSoonComponent } from '@shared/feedback/coming-soon.component';

/** Stands in for an area that this build does not have. */
@Component({
  selector: 'app-placeholder',
  imports: [ComingSoonComponent],
  template: '<app-coming-soon />',
})
export class PlaceholderComponent {
  constructor() {
    const area = inject(Router).url.split(/[/?#]/)[2];
    const isAdmin = area === 'admin';
    inject(AppService).broadcast('setLayout', { t: isAdmin ? 'vertical' : 'page' });
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    navbarBottom.activeItem = area;
    Object.assign(navbarTop, {
      title: isAdmin ? 'global.navigation.administration' : '',
      image: 'club',
      rightLink: '',
      rightIcon: '',
    });
    // The administration keeps the button of its menu.
    if (!isAdmin) Object.assign(navbarTop, { backLink: true, customBackLink: '', customLink: '' });
  }
}
