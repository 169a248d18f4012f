import { Component, DestroyRef, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';

/** Stands around every page of the administration. */
@Component({ selector: 'app-admin', imports: [RouterOutlet], template: '<router-outlet />' })
export class AdminComponent {
  constructor() {
    const appService = inject(AppService);
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    appService.broadcast('setLayout', { t: 'vertical' });
    appService.setIsAdmin();
    // What a public page went without is no matter here.
    appService.setNavScheme([]);
    Object.assign(navbarTop, {
      image: null,
      bgClass: 'bg-primary',
      backLink: false,
      customLink: '/admin/menu',
      customBackLink: '',
    });
    navbarBottom.activeItem = '';
    inject(DestroyRef).onDestroy(() => {
      appService.setIsAdmin(false);
      navbarTop.customLink = '';
    });
  }
}
