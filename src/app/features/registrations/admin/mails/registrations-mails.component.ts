/*
 * Puts the registration mails on a page, as a table whose rows expand to
 * `RegistrationsMailsExpansionPanelComponent`. The page provides the `MailDesk`, shows its load
 * state until the mails have arrived, and then passes its source to the table. Row menus call the
 * desk with their mail, and the button above the table calls it without one, which starts a new
 * mail.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { InscriptionMail } from '@core/records';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { MailDesk } from './mail-desk.service';
import { RegistrationsMailsExpansionPanelComponent } from './mail-panel.component';

/**
 * A function rather than a constant, because the menu entries call the desk of the page that is
 * open. The key `add_mail` is not compared anywhere on this page: the template answers a button
 * event with `desk.edit()` whatever its key, so another button with an action of its own would
 * need a check there.
 */
const tableSettings = (desk: MailDesk): TableConfigPrototype<InscriptionMail> => ({
  title: 'inscription_mails',
  class: 'full-height-padding-zaldek-table',
  noDataMessage: 'no_inscription_mails_found',
  paginator: { size: 20, paginatorType: 'vertical' },
  rowClickEvent: true,
  expansionPanel: { showExpansion: true, renderComponent: RegistrationsMailsExpansionPanelComponent },
  buttonsDesktop: [
    { type: 'filter' },
    {
      type: 'primary',
      icon: 'fas fa-plus',
      text: 'module.registrations.new_inscription_mail',
      broadcastKey: 'add_mail',
    },
  ],
  columns: {
    actions: menuColumn((mail) => [
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => desk.edit(mail) },
      { text: 'global.common.remove', icon: 'fas fa-trash', danger: true, run: () => desk.delete(mail) },
    ]),
    subject: { title: 'subject', type: 'string', sort: true, filter: true },
  },
});

/** Lists the mails that the platform sends to the applicants of the registrations attached to them. */
@Component({
  selector: 'app-registrations-mails',
  imports: [LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  template: `
    <p>{{ 'module.registrations.mails.inscription_email_alert' | translate }}</p>
    @if (desk.mails.hasValue()) {
      <app-zaldek-table [settings]="settings" [source]="desk.source" (onButtonClicked)="desk.edit()" />
    } @else {
      <app-load-state [of]="desk.mails" />
    }
  `,
  styles: 'p { margin-block: var(--space-3); color: var(--ink-soft); }',
  providers: [MailDesk],
})
export default class RegistrationsMailsComponent {
  protected readonly desk = inject(MailDesk);
  /**
   * Reads `desk`, so it has to stay below that field.
   */
  protected readonly settings = tableSettings(this.desk);

  constructor() {
    usePage({ title: 'global.navbar.navtabs.email' });
  }
}
