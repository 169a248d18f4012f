import { Component, DestroyRef, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';

/** Stands around the pages of the news desk. */
@Component({ selector: 'app-publication-admin-layout', imports: [RouterOutlet], template: '<router-outlet />' })
export class PublicationAdminLayoutComponent {
  constructor() {
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    const { backLink, customLink } = navbarTop;
    inject(AppService).broadcast('setLayout', { t: 'vertical' });
    Object.assign(navbarTop, {
      title: 'global.title.publications',
      bgClass: 'bg-primary',
      backLink: true,
      customLink: null,
      image: null,
      rightIcon: null,
      rightLink: null,
    });
    Object.assign(navbarBottom, { status: true, activeItem: '' });
    // The other pages of the administration lead to its menu instead.
    inject(DestroyRef).onDestroy(() => Object.assign(navbarTop, { backLink, customLink }));
  }
}
