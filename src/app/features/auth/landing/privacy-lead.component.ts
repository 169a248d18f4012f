import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';

const policy = '/static/politica-de-privacidad';

/** A sentence that ends with a link to the privacy policy, which opens beside the page that asks for consent. */
@Component({
  selector: 'app-privacy-lead',
  imports: [TranslatePipe],
  template: `
    {{ text() | translate }}
    <a target="_blank" rel="noopener" [href]="address">{{ 'module.auth.data_protection_policy' | translate }}</a>.
  `,
  host: { class: 'lead' },
})
export class PrivacyLeadComponent {
  readonly text = input.required<string>();

  protected readonly address = inject(GlobalVars).setLanguageInUrl(policy);
}
