/*
 * Loads the sent notifications, turns each record into a table row and shows the rows with a
 * channel filter. The rows derive from the loaded records and the channel signal, so choosing a
 * channel filters in the browser without another request. The table's header reports back through
 * press, which changes the channel or goes to the page for composing. An unfolded row renders a
 * panel that uses the SentTeams instance provided here.
 */
import { Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiMessagesService } from '@communications/api-messages.service';
import { mayNotify } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { dateAndTime } from '@core/services/date.service';
import { GlobalVars } from '@globals/globals.variable';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { NotificationsListPanelComponent } from './notifications-list-panel.component';
import { ChannelsCellComponent, SenderCellComponent } from './sent-cells';
import { sentRow } from './sent-row';
import type { SentNotificationRow } from './sent-row';
import { SentTeams } from './sent-teams.service';

type ChannelFilter = 'all' | 'MAIL' | 'PUSH';

/**
 * A function rather than a constant, because the condition of the send button needs the
 * AuthService that the component injects.
 */
const tableSettings = (authService: AuthService): TableConfigPrototype<SentNotificationRow> => ({
  title: 'notifications',
  noDataMessage: 'notifications_not_found',
  class: 'full-height-zaldek-table',
  showTotalResults: false,
  paginator: { size: 20, paginatorType: 'vertical' },
  expansionPanel: { showExpansion: true, renderComponent: NotificationsListPanelComponent },
  buttonsDesktop: [
    {
      type: 'selector',
      broadcastKey: 'channel',
      placeholder: 'global.common.types',
      default: 'all',
      options: [
        { name: 'global.navbar.navtabs.notification-list-all', value: 'all' },
        { name: 'global.navbar.navtabs.notification-list-mail', value: 'MAIL' },
        { name: 'global.navbar.navtabs.notification-list-phone', value: 'PUSH' },
      ],
    },
    {
      type: 'primary',
      icon: 'fas fa-paper-plane',
      text: 'module.messages.send_notifications',
      broadcastKey: 'send_notification',
      // Asks for the same right as the guard on the users route, so the button and the page it
      // leads to agree.
      condition: () => mayNotify(authService),
    },
  ],
  columns: {
    icon: { type: 'custom', renderComponent: ChannelsCellComponent },
    date: { ...dateColumn('date', dateAndTime), class: 'long-text short-name' },
    type: { title: 'type', role: 'detail', sort: true, filter: true },
    sender: { title: 'send_by', type: 'custom', renderComponent: SenderCellComponent },
    subject: { title: 'subject', role: 'name', class: 'short-name', sort: true, filter: true },
    receivers: { title: 'receivers', type: 'number', sort: true, filter: true, filterType: { type: 'number' } },
  },
});

/** Lists the notifications that the club has sent. Coaches and coordinators see only their own. */
@Component({
  selector: 'app-club-notifications-list',
  imports: [LoadStateComponent, ZaldekTableComponent],
  providers: [SentTeams],
  template: `
    @if (sent.hasValue()) {
      <app-zaldek-table [settings]="settings" [source]="rows" (onButtonClicked)="press($event)" />
    } @else {
      <app-load-state [of]="sent" />
    }
  `,
})
export default class ClubNotificationsListComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly authService = inject(AuthService);
  private readonly translate = inject(TranslateService);
  private readonly globalVars = inject(GlobalVars);
  /**
   * Starts with the same value as the selector's default in the table settings. If the two
   * differed, the table would at first filter by something other than what the selector shows.
   */
  private readonly channel = signal<ChannelFilter>('all');

  /**
   * Field initialisers run from top to bottom, so authService must stay declared above this line.
   */
  protected readonly settings = tableSettings(this.authService);
  protected readonly sent = rxResource({ stream: () => this.load() });
  protected readonly rows = sourceOf(() => {
    // Until there is a value the list is empty. hasValue() is asked first, since value() can be
    // undefined while loading or throw after a failed load.
    const [rows, channel] = [this.sent.hasValue() ? this.sent.value() : [], this.channel()];
    // A row with MAIL and PUSH passes under each choice, one with MAIL alone is dropped under
    // PUSH, and one without channels shows only under all.
    return channel === 'all' ? rows : rows.filter(({ channels }) => channels.includes(channel));
  });

  protected press(button: ButtonEvent): void {
    // An object is taken as the selector's event and carries the chosen channel in event.value;
    // anything else is taken as the send button. The broadcastKey is not compared, so a further
    // button or selector needs its own case here.
    if (typeof button === 'object') this.channel.set(button.event.value);
    else void this.globalVars.navigate('/admin/edit/notifications/users');
  }

  /**
   * Administrators and editors ask without a person's id, others pass their own. The narrowing is
   * done by the request, not by the table.
   */
  private load() {
    const isManager = this.authService.isClubAdministrator() || this.authService.isClubEditor();
    const text = (key: string) => String(this.translate.instant(key));
    // Translated while loading and stored in the rows, so the type column sorts and filters by the
    // shown words. Rows already loaded keep their words when the language changes.
    const typeNames = {
      MSG: text('module.messages.user_group'),
      PUB: text('global.common.publication'),
      ALL: text('global.common.all'),
    };
    // sentRow also takes records with missing lists or broken content, so one such record does not
    // make the whole list fail.
    return this.apiMessagesService
      .getNotificationsSend(isManager ? undefined : this.authService.getMe()?.id)
      .pipe(map((records) => records.map((record) => sentRow(record, typeNames))));
  }
}
