/*
 * Takes a visitor's message to the club through a form and sends it, next to the contact details
 * from the club's record. The constructor sets up the page and its meta data, and from then on the
 * work starts in onRegister. That method runs the request through the submission built on the same
 * form group, and contactMessage turns the raw form values into the message. A failed run ends
 * there, while a successful one resets the form, unless it was edited meanwhile, and reports
 * success.
 */
import { Component, computed, effect, inject, Injector, viewChild } from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { Router } from '@angular/router';
import { translate } from '@ngx-translate/core';
import { ApiMessagesService } from '@communications/api-messages.service';
import type { NewClubMessage } from '@communications/api-messages.service';
import { outcomeUnknownKey } from '@core/requests/api-error';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { usePage } from '@layout/use-page';
import { ConsentTextComponent } from '@shared/forms/consent-text.component';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { showSuccess } from '@shared/feedback/attempt';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';

const heading = 'global.title.contact';
/**
 * The platform stores the phone as a number, so two of them would run together. The invisible marks come along with a
 * number that is copied from a contact.
 */
const onePhoneNumber = /^[\s(\p{Cf}]*(\+?([\s().\p{Pd}\p{Cf}]*\d){9,15}[\s\p{Cf}]*)?$/u;

/** Shows the form for writing to the club, beside the club's contact details. */
@Component({
  selector: 'app-club-public-contact',
  imports: [ConsentTextComponent, ContactTextComponent, FormActionsComponent, FormFields, LabelPipe, MatCheckbox],
  templateUrl: './club-public-contact.component.html',
  styleUrl: './club-public-contact.component.scss',
})
export default class ClubPublicContactComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly clubsService = inject(ClubsService);
  /**
   * showSuccess runs after an await, where inject() can no longer be called, so the injector is
   * kept here and handed over.
   */
  private readonly injector = inject(Injector);

  protected readonly contactRequest = new FormGroup({
    firstName: requiredText(),
    phone1: new FormControl('', { nonNullable: true, validators: Validators.pattern(onePhoneNumber) }),
    email: new FormControl('', { nonNullable: true, validators: [Validators.required, FormValidators.email] }),
    title: requiredText(),
    description: requiredText(),
    dataProtection: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
  });
  /**
   * The reset goes through this directive because its resetForm clears the submitted flag together
   * with the values.
   */
  private readonly form = viewChild.required(FormGroupDirective);
  protected readonly sending = submission(this.contactRequest);

  /**
   * Entries without a value are dropped: a club with only an email gives one row, and a missing
   * club record gives an empty list.
   */
  protected readonly contactData = computed(() => {
    const contact = this.clubsService.getClubData()?.contact;
    return [
      { label: 'global.common.direction', icon: 'fa-location-dot', value: contact?.address },
      { label: 'global.common.email', icon: 'fa-envelope', value: contact?.email, isContact: true },
      { label: 'module.auth.contact_person', icon: 'fa-user', value: contact?.name },
      { label: 'global.common.phone', icon: 'fa-phone', value: contact?.phone, isContact: true },
    ].filter(({ value }) => value);
  });

  constructor() {
    usePage({ layout: 'page', title: heading, bottomItem: 'contact' });
    // Has to be called from the constructor, because setMeta uses inject() and effect(), which
    // need an injection context.
    this.setMeta();
  }

  protected async onRegister(): Promise<void> {
    // Passed on as a function, so the form is read when the submission calls it and not before.
    const send = () => this.apiMessagesService.sendMessageToClub(this.contactMessage());
    const errorKeys = { default: 'module.messages.contact_failed', unanswered: outcomeUnknownKey };
    if (!(await this.sending.run(send, errorKeys))) return;
    // What was typed meanwhile belongs to the next message.
    if (this.contactRequest.pristine) this.form().resetForm();
    showSuccess(this.injector, 'module.messages.contact_sent');
  }

  private contactMessage(): NewClubMessage {
    const { firstName, phone1, email, title, description } = this.contactRequest.getRawValue();
    // Keeps the digits only, so "+34 612 345 678" becomes 34612345678. The pattern allows at most
    // 15 digits, which a JavaScript number still holds exactly. An empty field gives 0, and the
    // spread below then leaves the phone out of the message.
    const phone = Number(phone1.replace(/\D/g, ''));
    return { firstName, email, ...(phone && { phone }), title, description, dataProtection: {} };
  }

  private setMeta(): void {
    const seoNamesService = inject(SeoNamesService);
    const image = inject(ImagesService).seoImage();
    const { url } = inject(Router);
    const name = translate(heading);
    // The translated name is read inside the effect, so the meta data is written again when the
    // translation changes.
    effect(() => {
      const title = String(name());
      seoNamesService.setMeta({ title, description: title, image, url });
    });
  }
}
