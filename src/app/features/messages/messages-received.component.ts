/*
 * Loads the messages once, turns each into a table row and puts the rows into a client data source
 * that the table shows. Opening a row unfolds MessageInfoComponent below it and calls goToMessage,
 * which marks the row as read in the source and then on the server. An empty inbox still shows the
 * table, with a hint above it.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiMessagesService } from '@communications/api-messages.service';
import type { ClubMessage } from '@core/records';
import { mayNotify } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { PressButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { dateAndTime } from '@core/services/date.service';
import { MessageInfoComponent } from './message-info.component';
import { MessageStateCellComponent } from './message-state-cell.component';

/**
 * The table works on these flat rows, and the unfolded message reads its id from them.
 */
export interface MessageRow extends Pick<ClubMessage, 'id' | 'title' | 'firstName' | 'createdAt'> {
  /** The message has been read. */
  state: boolean;
  /**
   * The record that the row was made from, the same object and not a copy.
   */
  messageElement: ClubMessage;
}

/**
 * The template passes no button to goToContactEdit, so that method answers each press the table
 * reports. A second button with another purpose would have to be told apart there.
 */
const editContact: PressButton = {
  type: 'custom',
  icon: 'far fa-edit',
  text: 'module.messages.edit_contact_data',
  broadcastKey: 'edit_contact',
};

/**
 * Returns a new object per call, so two instances of the component share no settings. The class of
 * a row follows its state: true gives 'seen', anything else 'unseen'.
 */
const tableSettings = (): TableConfigPrototype<MessageRow> => ({
  title: 'messages',
  noDataMessage: 'no_messages_found',
  rowClickEvent: true,
  expansionPanel: { renderComponent: MessageInfoComponent },
  conditionalDataClass: [{ columnName: 'state', operator: '==', value: true, trueClass: 'seen', falseClass: 'unseen' }],
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  buttonsDesktop: [{ type: 'filter' }, editContact],
  columns: {
    actions: { type: 'custom', role: 'icon', renderComponent: MessageStateCellComponent },
    title: { title: 'subject', sort: true, filter: true },
    firstName: { title: 'global.inscription.name', sort: true, filter: true },
    createdAt: dateColumn('date', dateAndTime),
  },
});

/** The inbox of the club's public contact page. */
@Component({
  selector: 'app-messages-received',
  imports: [AlertsComponent, AppLinkDirective, LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  template: `
    @if (messages.hasValue() && messages.value(); as source) {
      @if (!source.data.length) {
        <app-alerts mensaje="module.messages.inbox_info">
          @if (mayNotify) {
            &ngsp;<a appLink="/admin/edit/notifications">{{ 'module.messages.send_notifications' | translate }}</a>
          }
        </app-alerts>
      }
      <app-zaldek-table
        [settings]="settings"
        [source]="source"
        (onRowClicked)="goToMessage(source, $event)"
        (onButtonClicked)="goToContactEdit()"
      />
    } @else {
      <app-load-state [of]="messages" />
    }
  `,
})
export class MessagesReceivedComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly globalVars = inject(GlobalVars);

  protected readonly settings = tableSettings();
  protected readonly mayNotify = mayNotify(inject(AuthService));
  /**
   * Without params the request runs once, when the component is created. The value is the data
   * source itself, so later changes to a row go through its update method and not through the
   * resource.
   */
  protected readonly messages = rxResource({
    stream: () =>
      this.apiMessagesService.getMessagesAll().pipe(map((messages) => new ClientDataSource(messages.map(messageRow)))),
  });

  constructor() {
    usePage({ layout: 'vertical', title: 'module.messages.received_messages' });
  }

  /** Marks the opened message as read, and undoes that if saving fails. */
  protected goToMessage(source: ClientDataSource<MessageRow>, row: MessageRow): void {
    // A message that has been read already needs no request.
    if (row.state) return;
    // Changed before the server answers, so that the row counts as read at once; the error handler
    // below sets it back.
    source.update(row, { state: true });
    // The subscription is not tied to the component, so leaving the inbox does not cancel the
    // saving.
    this.apiMessagesService.setMessageRead(row.id).subscribe({
      error: () => source.update(row, { state: false }),
    });
  }

  protected goToContactEdit(): void {
    void this.globalVars.navigate('/admin/edit/settings/contact');
  }
}

/**
 * The status of the record becomes the state of the row, which goToMessage changes later on the
 * row alone.
 */
function messageRow(message: ClubMessage): MessageRow {
  const { id, title, firstName, createdAt, status } = message;
  return { state: status, title, id, firstName, createdAt, messageElement: message };
}
