import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';

/** The frame of the club's photos and videos. */
@Component({ selector: 'app-club-media', imports: [RouterOutlet], template: '<router-outlet />' })
export class ClubMediaComponent {
  constructor() {
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    inject(AppService).broadcast('setLayout', { t: 'news' });
    Object.assign(navbarTop, { image: null, bgClass: 'bg-primary', backLink: true });
    Object.assign(navbarTop, { customBackLink: '', rightIcon: null, rightLink: null });
    Object.assign(navbarBottom, { status: true, activeItem: 'media' });
  }
}
