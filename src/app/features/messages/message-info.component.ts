/*
 * Loads one message by its id and lists its subject, sender, contact data and date above the text.
 * The id comes from one of two inputs, and a change of id loads anew. The template reads only
 * detail, which is null until the resource has a value, and shows the state of loading in the
 * meantime.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiMessagesService } from '@communications/api-messages.service';
import type { Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';

/** Shows one message, either below its row in the inbox or as a page of its own. */
@Component({
  selector: 'app-message-info',
  imports: [ContactTextComponent, LabelPipe, LoadStateComponent, TranslatePipe],
  template: `
    @if (detail(); as detail) {
      <dl>
        @for (line of detail.lines; track line.label) {
          <div>
            <dt>{{ line.label | translate | label }}</dt>
            <dd>
              @if (line.isContact) {
                <app-contact-text [text]="line.value" />
              } @else {
                {{ line.value }}
              }
            </dd>
          </div>
        }
      </dl>
      <p class="body">{{ detail.body }}</p>
    } @else {
      <app-load-state [of]="message" size="small" />
    }
  `,
  styleUrl: './message-info.component.scss',
})
export class MessageInfoComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly dateService = inject(DateService);

  /** Set from the route when the message is a page. */
  readonly idMessage = input<Id>();
  /** Set by the table when the message opens below its row. */
  readonly rowData = input<{ id: Id }>();

  protected readonly message = rxResource({
    // The id of the row wins over the one from the route. While both are missing this is
    // undefined, and rxResource then sends no request.
    params: () => this.rowData()?.id ?? this.idMessage(),
    stream: ({ params }) => this.apiMessagesService.getMessageInfo(params),
  });

  protected readonly detail = computed(() => {
    // Asked first because value() holds no message while loading and throws after a failure.
    if (!this.message.hasValue()) return null;
    const { title, firstName, email, phone, createdAt, description } = this.message.value();
    // The template tracks the lines by label, so each label may occur only once.
    const lines = [
      { label: 'global.common.subject', value: title },
      { label: 'module.messages.sender', value: firstName },
      { label: 'global.common.email', value: email, isContact: true },
      { label: 'global.common.phone', value: phone, isContact: true },
      { label: 'global.common.date', value: this.dateService.getLocalDate(createdAt, 'string', 'l') },
    ];
    // Lines with an empty or missing value drop out: a message that lacks only the phone number
    // shows four lines instead of five.
    return { lines: lines.filter(({ value }) => value), body: description };
  });

  constructor() {
    // Passed as a function because inputs are not yet set while the constructor runs.
    usePage(() => (this.rowData() ? null : { layout: 'vertical', title: 'module.messages.received_messages' }));
  }
}
