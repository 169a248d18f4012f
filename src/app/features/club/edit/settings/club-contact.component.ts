/*
 * Shows and saves the four contact fields of the club. The club is read by its id, its `contact`
 * part fills the form, and on submit the form's values go back as that part through
 * `ClubEditService`. The outcome is told in a dialog, both for a failure and for a success, and
 * the form actions follow the progress through `contact.sending`.
 */
import { Component, inject, Injector } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { from } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ClubsService } from '@core/services/clubs.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordForm } from '@shared/forms/record-form';
import { ClubEditService } from '../../shared/club-edit.service';

/** The contact data that the club's public contact page shows. */
@Component({
  selector: 'app-club-contact',
  imports: [FormActionsComponent, FormFields, LoadStateComponent],
  template: `
    @if (contact.isReady()) {
      <form class="form-grid" [formGroup]="contactForm" (ngSubmit)="onNext()">
        @for (field of fields; track field.name) {
          <app-text-field [label]="field.label" [type]="field.type" [control]="contactForm.controls[field.name]" />
        }
        <app-form-actions inView [submission]="contact.sending" />
      </form>
    } @else {
      <app-load-state [of]="contact" />
    }
  `,
  styleUrl: '../../settings-page.scss',
})
export default class ClubContactComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);

  /**
   * The template draws the inputs from this list, in this order. `as const` keeps the names as
   * literal types, so that looking up `contactForm.controls[field.name]` is checked by the
   * compiler; a new field needs an entry here, a control below and a line in `values`.
   */
  protected readonly fields = [
    { name: 'name', label: 'module.club.contact_name', type: 'text' },
    { name: 'phone', label: 'global.placeholder.phone', type: 'tel' },
    { name: 'email', label: 'global.common.e_mail', type: 'email' },
    { name: 'address', label: 'global.placeholder.direction', type: 'text' },
  ] as const;
  protected readonly contactForm = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    phone: requiredText(),
    email: ['', [Validators.required, FormValidators.email]],
    address: requiredText(),
  });
  protected readonly contact = recordForm('club', {
    load: () => from(this.apiClubsService.getClub(this.clubId)),
    form: this.contactForm,
    // A club may have no contact data yet. The optional chaining then gives undefined for all four
    // fields instead of throwing.
    values: ({ contact }) => ({
      name: contact?.name,
      phone: contact?.phone,
      email: contact?.email,
      address: contact?.address,
    }),
  });

  protected async onNext(): Promise<void> {
    // The whole save runs inside `sending.run`, including the dialog that reports a failure. The
    // returned boolean tells it how the save ended.
    await this.contact.sending.run(async () => {
      // The form's values are nested under `contact`, as they were read. The club that was loaded
      // is passed along as the record to update, so saving relies on loading having finished,
      // which the template ensures by drawing the form only then.
      const saving = this.contact.save((contact, club) => this.clubEditService.updateClub(club!, { contact }));
      if (!(await attemptWithDialog(this.injector, saving))) return false;
      // Not awaited, so the submission ends while the message is still open instead of lasting
      // until the user closes it.
      void openInfoDialog(this.injector, { type: 'sucess-saved-information' });
      return true;
    });
  }
}
