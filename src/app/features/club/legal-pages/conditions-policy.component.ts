import { Component } from '@angular/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LegalPageComponent } from './legal-page.component';
import { OwnerDataComponent } from './owner-data.component';

@Component({
  selector: 'app-conditions-policy',
  imports: [AppLinkDirective, LegalPageComponent, OwnerDataComponent],
  templateUrl: './conditions-policy.component.html',
})
export class ConditionsPolicyComponent {}
