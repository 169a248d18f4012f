/*
 * Pairs each of the two channels of a message with the people it reaches, and hosts the message's
 * inputs. The draft and the recipients resource come in from the parent, so this component neither
 * loads nor sends anything itself. `lines` joins the two, and is worked out again when a channel
 * is switched or the recipients change.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import type { ResourceRef } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import type { NotificationRecipients } from '@communications/api-messages.service';
import type { Id } from '@core/records';
import { openUsersTableInfo } from '@features/users/shared/open-dialogs';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import type { MessageDraft } from './message-draft';

/** The channels with the people they reach, then the fields of the message. It goes inside the draft's `<form>`. */
@Component({
  selector: 'app-message-fields',
  imports: [FormFields, LoadFailedComponent, MatButton, MatCheckbox, MatSlideToggle, SpinnerComponent],
  templateUrl: './message-fields.component.html',
  styleUrl: './message-fields.component.scss',
})
export class MessageFieldsComponent {
  private readonly injector = inject(Injector);

  readonly draft = input.required<MessageDraft>();
  readonly recipients = input.required<ResourceRef<NotificationRecipients | undefined>>();
  /** Says in words who gets the message. */
  readonly audience = input('');
  /** Why the choice reaches nobody by any channel. "" means that the page has said so already. */
  readonly whyNobody = input<string>();

  protected readonly lines = computed(() => {
    const [draft, recipients] = [this.draft(), this.recipients()];
    // Until the resource has a value, `reached` gets undefined and returns an empty list, so both
    // lines stay in place without people.
    const counted = recipients.hasValue() ? recipients.value() : undefined;
    return [
      {
        label: 'global.common.app',
        isOn: draft.push,
        users: draft.reached('push', counted),
        condition: 'module.notification.reached_by_app',
      },
      {
        label: 'global.common.email',
        isOn: draft.email,
        users: draft.reached('email', counted),
        condition: 'module.notification.reached_by_email',
      },
    ];
  });

  constructor() {
    // The form is handed over as a function because a required input throws when it is read in the
    // constructor, before the parent has bound it.
    redrawWith(() => this.draft().form);
  }

  protected list(users: readonly Id[]): void {
    // A click handler runs outside an injection context, so the injector has to be passed along.
    void openUsersTableInfo(this.injector, { users });
  }
}
