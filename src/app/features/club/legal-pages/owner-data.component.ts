/*
 * Lists the owner's data under fixed Spanish labels. Only the row of the issue number disappears
 * when its value is empty; the other rows keep their label.
 */
import { Component, input } from '@angular/core';
import type { SiteOwner } from './site-owner';

/** Identifies the site's owner, as the legal notice and the privacy policy both must. */
@Component({
  selector: 'app-owner-data',
  template: `
    <ul>
      <li><b>Titular:</b> {{ owner().clubPropietary }}</li>
      <li><b>Nombre comercial:</b> {{ owner().clubName }}</li>
      <li><b>NIF:</b> {{ owner().clubCIF }}</li>
      <li><b>Domicilio social:</b> {{ owner().clubAddress }}</li>
      <li><b>Correo electrónico:</b> {{ owner().clubMail }}</li>
      @if (owner().clubExpeditionNumber; as number) {
        <li><b>Número de expedición:</b> {{ number }}</li>
      }
      <li><b>Fecha de expedición:</b> {{ owner().clubExpeditionDate }}</li>
    </ul>
  `,
})
export class OwnerDataComponent {
  /**
   * Required, so the template reads its fields without a check for null.
   */
  readonly owner = input.required<SiteOwner>();
}
