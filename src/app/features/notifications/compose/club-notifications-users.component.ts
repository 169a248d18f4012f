/*
 * Joins the ticks of the audience and the state of the draft into one choice, and asks the server
 * for the recipients whenever that choice changes. Their count decides whether sending is allowed.
 * On send, confirm asks for the recipients once more and opens the dialog, which does the actual
 * sending and returns the outcome. After a success the form, the channels and the audience return
 * to their start. The component provides the audience itself, so the choice ends with the page.
 */
import type { ElementRef } from '@angular/core';
import { Component, computed, inject, Injector, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormGroupDirective } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { ApiMessagesService } from '@communications/api-messages.service';
import type { ClubNotification } from '@communications/api-messages.service';
import { withScheme } from '@core/addresses';
import { beforeSave } from '@core/requests/before-save';
import { ClubsService } from '@core/services/clubs.service';
import { NextStep } from '@layout/next-step.service';
import { openDialog } from '@shared/dialogs/open-dialog';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { Audience } from './audience.service';
import { ClubNotificationDialogSenderComponent } from './club-notification-dialog-sender.component';
import type { SendOutcome } from './club-notification-dialog-sender.component';
import { MessageDraft } from './message-draft';
import { MessageFieldsComponent } from './message-fields.component';
import { TickListComponent } from './tick-list.component';

/** Sends one message by e-mail, push or both to the people of the chosen teams and roles. */
@Component({
  selector: 'app-club-notifications-users',
  imports: [
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    MessageFieldsComponent,
    TickListComponent,
  ],
  templateUrl: './club-notifications-users.component.html',
  styles: `
    @use 'step';

    form {
      --step-number: counter(step) '. ';

      display: grid;
      max-width: var(--form-width);
      counter-reset: step;
    }

    /* The headings stand beside their steps where there is room. */
    @media (min-width: 1200px) {
      form {
        --beside-heading: var(--space-3);
        --beside-text-heading: var(--space-5);

        column-gap: var(--space-6);
        grid-template-columns: 200px minmax(0, 1fr);

        > :not(h2, :first-child) {
          grid-column: 2;
        }
      }

      form > :is(app-message-fields, :first-child) {
        grid-column: 1 / -1;
      }

      form > app-message-fields {
        grid-template-columns: subgrid;
      }
    }

    p {
      color: var(--ink-soft);
    }

    mat-form-field {
      max-width: 280px;
    }
  `,
  providers: [Audience],
})
export default class ClubNotificationsUsersComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly nextStep = inject(NextStep);
  private readonly form = viewChild.required(FormGroupDirective);
  private readonly start = viewChild.required<ElementRef<HTMLElement>>('start');

  protected readonly audience = inject(Audience);
  protected readonly draft = new MessageDraft();
  protected readonly sending = submission(this.draft.form);
  /**
   * Undefined while the teams load, false when the list is there but offers no team.
   */
  protected readonly hasTeams = computed(() => this.audience.teamGroups()?.some(({ items }) => items.length));

  /** Nothing is counted while the teams load, since their ticks may still change. */
  private readonly choice = computed(() => {
    const { audience, draft } = this;
    // Without a season no teams are ever requested, so the choice does not wait for them then.
    if (!audience.club.hasValue() || (audience.seasonId() && !audience.teamGroups())) return undefined;
    // Each signal read here takes part in the choice, so a change to one of them leads to a new
    // request for the recipients.
    return { teams: audience.teamIds(), roles: audience.roles(), channel: draft.channels(), force: draft.force() };
  });
  /**
   * No request is sent while the choice is undefined, and a new choice drops the request still
   * running for the old one.
   */
  protected readonly recipients = rxResource({
    params: this.choice,
    stream: ({ params }) => this.apiMessagesService.getNotificationRecipients(params),
  });
  /**
   * Gives 0 while a request runs and after one has failed, which locks sending through maySend
   * until the number fits the current choice.
   */
  private readonly count = computed(() =>
    this.recipients.hasValue() && !this.recipients.isLoading() ? this.draft.countPeople(this.recipients.value()) : 0,
  );
  protected readonly maySend = computed(() => this.count() > 0);
  /**
   * Empty when nobody is reached, so no sentence with a zero appears.
   */
  protected readonly addressees = computed(() => {
    const [count, who] = [this.count(), this.audience.description()];
    return count ? this.translate.instant('module.notification.recipients', { count, who }) : '';
  });

  /**
   * Has three results: undefined once a role is ticked, a hint when roles are offered but none is
   * ticked, and an empty text when no roles are offered yet.
   */
  protected readonly whyNobody = computed(() => {
    if (this.audience.roles().length) return undefined;
    return this.audience.offersRoles() ? 'module.notification.choose_roles' : '';
  });

  protected async send(): Promise<void> {
    if (!this.maySend()) return;
    // Carries the answer of the dialog out of the callback below. It stays undefined when the
    // question is dismissed or the new count finds nobody, and the form then keeps its contents.
    let outcome: SendOutcome | undefined;
    await this.sending.run(async () => (outcome = await this.confirm()));
    if (!outcome) return;
    // The dialog has closed with its own submission, so its error is passed on to the one of this
    // page. Nothing is reset, and the text can be sent again.
    if (outcome.status === 'error') return this.sending.error.set(outcome.message);
    // Waits until the notice is closed before the form is emptied.
    await openInfoDialog(this.injector, { type: 'sucess-notification-delivery' });
    // Called on the directive, because this also takes back the submitted state, which a reset of
    // the form group alone would leave.
    this.form().resetForm();
    // The channels are signals of the draft and are set back one by one, both to on.
    this.draft.push.set(true);
    this.draft.email.set(true);
    this.audience.reset();
    // The empty form locks its button, which had the focus.
    this.nextStep.startOn(this.start().nativeElement);
  }

  /**
   * Counts anew, asks the question and returns the outcome of the dialog, or undefined when
   * nothing was sent.
   */
  private async confirm(): Promise<SendOutcome | undefined> {
    // A message may take long to write, and the question names how many people get it.
    const recipients = await beforeSave(this.apiMessagesService.getNotificationRecipients(this.choice()!));
    // Puts the fresh answer into the resource, so that maySend, addressees and the counts below
    // all work from it at once.
    this.recipients.set(recipients);
    // The new count may have dropped to 0, and then no question is asked.
    if (!this.maySend()) return undefined;
    const countOf = (channel: 'push' | 'email') => this.draft.reached(channel, this.recipients.value()).length;
    // Both numbers are always passed, 0 included, and the dialog leaves out the line of a channel
    // that reaches nobody.
    const numUsers = { push: countOf('push'), email: countOf('email') };
    const data = { audience: this.addressees(), numUsers, notification: this.notification() };
    return openDialog(this.injector, ClubNotificationDialogSenderComponent, data, { size: 'modal-sm' });
  }

  /**
   * Builds the request from the current choice and the form. An empty link falls back to the
   * club's address. A channel that is off adds no key, because spreading false adds nothing: with
   * push alone the object has push and no email.
   */
  private notification(): ClubNotification {
    // The raw value also includes controls that are disabled, which the plain value would omit.
    const { subject, text: body, url, urlText } = this.draft.form.getRawValue();
    return {
      ...this.choice()!,
      link: withScheme(url) || (this.clubsService.getClubData()?.clubUrl ?? ''),
      linkText: urlText,
      ...(this.draft.email() && { email: { subject, body } }),
      ...(this.draft.push() && { push: { title: subject, body } }),
    };
  }
}
