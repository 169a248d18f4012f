/*
 * Binds the shared legal page to the privacy policy, for use as a route.
 */
import { Component } from '@angular/core';
import { LegalPageComponent } from './legal-page.component';

@Component({
  selector: 'app-privacy-policy',
  imports: [LegalPageComponent],
  template: '<app-legal-page page="privacy" />',
})
export class PrivacyPolicyPageComponent {}
