import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '../../../globals/globals.variable';
import { AppService } from '../../core/services/app.service';

/** Stands in for an area that this build does not have. */
@Component({
  selector: 'app-placeholder',
  imports: [TranslatePipe],
  template: `<p>{{ 'global.state.coming_soon' | translate }}</p>`,
  styles: `
    :host {
      display: grid;
      min-height: 50vh;
      place-items: center;
      padding: var(--space-5);
      color: var(--ink-soft);
      text-align: center;
    }
  `,
})
export class PlaceholderComponent {
  constructor() {
    const area = inject(Router).url.split(/[/?#]/)[2];
    const isAdmin = area === 'admin';
    inject(AppService).broadcast('setLayout', { t: isAdmin ? 'vertical' : 'page' });
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    navbarBottom.activeItem = area === 'team' ? 'teams' : area;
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
