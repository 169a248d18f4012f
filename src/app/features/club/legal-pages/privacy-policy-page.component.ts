import { Component } from '@angular/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LegalPageComponent } from './legal-page.component';
import { OwnerDataComponent } from './owner-data.component';

@Component({
  selector: 'app-privacy-policy',
  imports: [AppLinkDirective, LegalPageComponent, OwnerDataComponent],
  templateUrl: './privacy-policy-page.component.html',
})
export class PrivacyPolicyPageComponent {}
