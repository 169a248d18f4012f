import { Component, computed, effect, ElementRef, inject, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { translate, TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiMessagesService } from '@communications/api-messages.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { ConsentTextComponent } from '@shared/forms/consent-text.component';
import { focusInvalid } from '@shared/forms/focus-invalid';
import { FormValidators } from '@shared/forms/form-validators/form-validators';

const heading = 'global.title.contact';
/** The platform stores the phone as a number, so two of them would run together. */
const onePhoneNumber = /^[\s(]*(\+?([\s().-]*\d){9,15}\s*)?$/;
const required = { nonNullable: true, validators: Validators.required };

/** Visitors write to the club here, beside the ways to reach it directly. */
@Component({
  selector: 'app-club-public-contact',
  imports: [
    AlertsComponent,
    ConsentTextComponent,
    MatButton,
    MatCheckbox,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    ReactiveFormsModule,
    SpinnerComponent,
    TranslatePipe,
  ],
  templateUrl: './club-public-contact.component.html',
  styleUrl: './club-public-contact.component.scss',
})
export class ClubPublicContactComponent {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly clubsService = inject(ClubsService);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly contactRequest = new FormGroup({
    firstName: new FormControl('', required),
    phone1: new FormControl('', { nonNullable: true, validators: Validators.pattern(onePhoneNumber) }),
    email: new FormControl('', { nonNullable: true, validators: [Validators.required, FormValidators.email] }),
    title: new FormControl('', required),
    description: new FormControl('', required),
    dataProtection: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
  });
  private readonly form = viewChild.required(FormGroupDirective);
  protected readonly isSending = signal(false);
  protected readonly outcome = signal<'sent' | 'failed' | null>(null);
  /** Sending an empty form names the short fields only: the long one speaks up once the person has been there. */
  protected readonly onceTouched: ErrorStateMatcher = {
    isErrorState: (control) => !!control && control.invalid && control.touched,
  };

  protected readonly contactData = computed(() => {
    const contact = this.clubsService.getClubData()?.contact;
    return [
      { label: 'global.common.direction', icon: 'fa-location-dot', value: contact?.address },
      { label: 'global.common.email', icon: 'fa-envelope', value: contact?.email },
      { label: 'module.auth.contact_person', icon: 'fa-user', value: contact?.name },
      { label: 'global.common.phone', icon: 'fa-phone', value: contact?.phone },
    ].filter(({ value }) => value);
  });

  private readonly notice = viewChild(AlertsComponent, { read: ElementRef });

  constructor() {
    usePage({ layout: 'page', title: heading, bottomItem: 'contact' });
    this.setMeta();
    // On a phone the send button stands far below the answer.
    effect(() => this.notice()?.nativeElement.scrollIntoView({ block: 'nearest' }));
  }

  protected async onRegister(): Promise<void> {
    if (this.isSending()) return;
    if (this.contactRequest.invalid) {
      focusInvalid(this.element);
      return;
    }
    this.outcome.set(null);
    this.isSending.set(true);
    try {
      await firstValueFrom(this.apiMessagesService.sendMessageToClub(this.contactMessage()));
      this.form().resetForm();
      this.outcome.set('sent');
    } catch {
      this.outcome.set('failed');
    } finally {
      this.isSending.set(false);
    }
  }

  private contactMessage(): object {
    const { firstName, phone1, email, title, description } = this.contactRequest.getRawValue();
    const phone = Number(phone1.replace(/\D/g, ''));
    return { firstName, email, ...(phone && { phone }), title, description, dataProtection: {} };
  }

  private setMeta(): void {
    const seoNamesService = inject(SeoNamesService);
    const image = inject(ImagesService).seoImage();
    const { url } = inject(Router);
    const name = translate(heading);
    effect(() => {
      const title = String(name());
      seoNamesService.setMeta({ title, description: title, image, url });
    });
  }
}
