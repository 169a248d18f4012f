/*
 * Gives each of three legal pages a component of its own, while one shared editor does the work.
 * The fixed text input tells that editor which pair of fields to read and write.
 */
import { Component } from '@angular/core';
import { LegalTextEditorComponent } from './legal-text-editor.component';

@Component({
  selector: 'app-legal-notice',
  imports: [LegalTextEditorComponent],
  template: '<app-legal-text-editor text="legalNotice" />',
})
export class LegalNoticeComponent {}

@Component({
  selector: 'app-privacy-policy',
  imports: [LegalTextEditorComponent],
  template: '<app-legal-text-editor text="privacy" />',
})
export class PrivacyPolicyComponent {}

@Component({
  selector: 'app-cookies',
  imports: [LegalTextEditorComponent],
  template: '<app-legal-text-editor text="cookies" />',
})
export class CookiesComponent {}
