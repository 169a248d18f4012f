import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** Leads those who may edit the site menu from an empty one to its editor. */
@Component({
  selector: 'app-empty-menu',
  imports: [AppLinkDirective, TranslatePipe],
  template: `
    {{ 'module.wordpress.no_elements' | translate }}
    <a appLink="/admin/content/menu/list">{{ 'global.button.add_link' | translate }}</a>
  `,
  styles: `
    a {
      color: inherit;
      text-decoration: underline;
    }
  `,
})
export class EmptyMenuComponent {}
