/*
 * Shows one mail below its table row, with its button title, link, message and attached
 * registrations. It changes nothing itself: removing or adding a registration is left to the
 * `MailDesk`, which gets the displayed mail along with the request. What is shown follows from the
 * `rowData` input.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { InscriptionMail } from '@core/records';
import { IconButtonComponent } from '@shared/icon-button.component';
import { webLink } from '../conditions/condition';
import { MailDesk } from './mail-desk.service';

/** The content of a mail, and the registrations that it is attached to. */
@Component({
  selector: 'app-registrations-mails-expansion-panel',
  imports: [IconButtonComponent, MatButton, TranslatePipe],
  template: `
    @let mail = rowData();
    <h2>{{ mail.subject }}</h2>
    <dl>
      <dt class="note">{{ 'module.registrations.mails.actionTitle' | translate }}</dt>
      <dd>{{ mail.actionTitle || '-' }}</dd>
      <dt class="note">{{ 'module.registrations.mails.actionUrl' | translate }}</dt>
      <dd>
        @if (link(); as link) {
          <a target="_blank" rel="noopener" [href]="link">{{ mail.actionUrl }}</a>
        } @else {
          {{ mail.actionUrl || '-' }}
        }
      </dd>
      <dt class="note">{{ 'module.registrations.mails.message' | translate }}</dt>
      <dd class="message">{{ mail.message }}</dd>
    </dl>
    <h3>{{ 'module.registrations.mails.inscriptions_attached' | translate }}</h3>
    @for (registration of mail.inscription; track registration.id) {
      <div class="line">
        <app-icon-button [subject]="registration.title" (click)="desk.deleteInscription(mail, registration.id)" />
        <span class="grow">{{ registration.title }}</span>
      </div>
    } @empty {
      <p class="note">{{ 'module.registrations.mails.no_inscriptions_linked' | translate }}</p>
    }
    <button matButton="outlined" type="button" class="add" (click)="desk.addInscription(mail)">
      <i class="fas fa-plus" aria-hidden="true"></i>
      {{ 'module.registrations.add_child_inscriptions' | translate }}
    </button>
  `,
  styleUrl: '../widgets/stack.scss',
  styles: `
    dd {
      margin: 0 0 var(--space-2);
      overflow-wrap: anywhere;
    }
    .message {
      white-space: pre-line;
    }
  `,
})
export class RegistrationsMailsExpansionPanelComponent {
  /**
   * Not provided here, so it has to come from a component above, as `RegistrationsMailsComponent`
   * does. A desk of its own would have an empty source, and `addInscription` would then exclude
   * nothing from the choice.
   */
  protected readonly desk = inject(MailDesk);
  /**
   * The template and the desk need `inscription` to be a list, which `MailDesk` ensures when it
   * loads the rows.
   */
  readonly rowData = input.required<InscriptionMail>();
  /**
   * Computed again when the row changes. Without a result the template shows the stored text
   * unlinked, or "-" if that is empty.
   */
  protected readonly link = computed(() => webLink(this.rowData().actionUrl));
}
