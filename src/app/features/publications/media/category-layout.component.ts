import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';

/** The frame of all categories' pages. */
@Component({ selector: 'app-category-layout', imports: [RouterOutlet], template: '<router-outlet />' })
export class CategoryLayoutComponent {
  constructor() {
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    inject(AppService).broadcast('setLayout', { t: 'news' });
    Object.assign(navbarTop, { image: null, bgClass: 'bg-primary', backLink: true });
    Object.assign(navbarTop, { customLink: null, customBackLink: '', rightIcon: null, rightLink: null });
    Object.assign(navbarBottom, { status: true, activeItem: '' });
  }
}
