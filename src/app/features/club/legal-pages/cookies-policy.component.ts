/*
 * Binds the shared legal page to the cookie policy, as a route.
 */
import { Component } from '@angular/core';
import { LegalPageComponent } from './legal-page.component';

@Component({
  selector: 'app-cookies-policy',
  imports: [LegalPageComponent],
  template: '<app-legal-page page="cookies" />',
})
export class CookiesPolicyComponent {}
