import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** A sentence that ends with the privacy policy and the link to it. */
@Component({
  selector: 'app-privacy-lead',
  imports: [AppLinkDirective, TranslatePipe],
  template: `
    {{ text() | translate }}
    <a appLink="/static/politica-de-privacidad">{{ 'module.auth.data_protection_policy' | translate }}</a>.
  `,
  host: { class: 'lead' },
})
export class PrivacyLeadComponent {
  readonly text = input.required<string>();
}
