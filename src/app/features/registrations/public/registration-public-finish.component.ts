/*
 * Shows a fixed success message and adds a part to the page title, without loading anything or
 * reading the state of a sign-up.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PageTitle } from '@layout/page-title.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';

/** Confirms a sign-up to someone who arrives by a link. */
@Component({
  selector: 'app-registration-public-finish',
  imports: [AlertsComponent, TranslatePipe],
  template: `
    <h1>{{ 'global.title.inscriptions' | translate }}</h1>
    <app-alerts type="success" mensaje="module.registrations.success_registration_message" />
  `,
  styleUrl: './page.scss',
})
export default class RegistrationPublicFinishComponent {
  constructor() {
    // Hands over a function that returns the translation key, not the translated text.
    inject(PageTitle).addPart(() => 'module.registrations.request_success');
  }
}
