/*
 * Binds the shared legal page to the legal notice, for use as a route.
 */
import { Component } from '@angular/core';
import { LegalPageComponent } from './legal-page.component';

@Component({
  selector: 'app-conditions-policy',
  imports: [LegalPageComponent],
  template: '<app-legal-page page="legal_notice" />',
})
export class ConditionsPolicyComponent {}
