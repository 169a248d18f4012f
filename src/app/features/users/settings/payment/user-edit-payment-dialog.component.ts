/*
 * Takes the payment details of one person, in one of three ways chosen by `data.type`. For `iban`
 * the stored account is loaded into a form and saved by `saveAccount`. For `stripe` a card element
 * is mounted once the dialog is drawn, and `saveCard` turns it into a payment method and hands
 * that to the platform. For `redsys` the card is entered at the gateway, and `accept` merely
 * closes the dialog afterwards. Each loader checks the type, so the parts for the other two ways
 * stay idle.
 */
import { afterNextRender, Component, computed, DestroyRef, inject, resource, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import type { StripeCardElement } from '@stripe/stripe-js';
import { firstValueFrom } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CardRecord } from '@communications/api-payment.service';
import { ApiUsersService } from '@communications/api-users.service';
import { StripeService } from '@communications/stripe.service';
import { ownerLength, plainAccount } from '@core/iban';
import { loaded } from '@core/loaded';
import type { Editable, Id, UserPaymentData, UserRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { environment } from '@environments/environment';
import { GatewayFormComponent } from '@features/store/shared/gateway-form.component';
import { GatewayOnSiteComponent } from '@features/store/shared/gateway-on-site.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { onceChanged } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { notBlank } from '@shared/forms/not-blank';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { notSavedKey, readPerson } from '../../person/person';
import { textControl } from '../forms/user-forms';

export type PaymentKind = 'iban' | 'stripe' | 'redsys';
export type PaymentEntryDialogData = { type: PaymentKind; ownerId: Id; username: string };

/**
 * Shown when the card is refused without a message of its own, by the processor or by the
 * platform.
 */
const refusedKey = 'module.registrations.payment.card_refused';

/** Takes a bank account or a card. Card numbers are typed into the processor's own field or on the gateway's page. */
@Component({
  selector: 'app-user-edit-payment-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    GatewayFormComponent,
    GatewayOnSiteComponent,
    LoadStateComponent,
    FormFields,
  ],
  templateUrl: './user-edit-payment-dialog.component.html',
  styles: '#user-card:not(:empty) { padding: var(--space-3); border: 1px solid var(--ink-soft); border-radius: 4px; }',
})
export class UserEditPaymentDialogComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly stripeService = inject(StripeService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogRef = inject<MatDialogRef<unknown>>(MatDialogRef);

  protected readonly data = inject<PaymentEntryDialogData>(MAT_DIALOG_DATA);

  protected readonly ownerLength = ownerLength;
  protected readonly form = new FormGroup({
    // A sign-up takes longer names and foreign documents, which must not keep a new IBAN from being saved.
    owner: textControl(
      '',
      notBlank,
      onceChanged(Validators.minLength(ownerLength.minlength), Validators.maxLength(ownerLength.maxlength)),
    ),
    ownerIdentificationDocument: textControl('', Validators.required, onceChanged(FormValidators.documentValidator)),
    IBAN: textControl('', Validators.required, FormValidators.IBAN),
  });
  /**
   * The other two types load null, as they have no account to edit.
   */
  protected readonly person = recordEditor('person', {
    load: () => (this.data.type === 'iban' ? this.read() : null),
    form: this.form,
    // The first stored account is the one edited; without one the form starts with empty texts.
    values: ({ userPaymentData }) => accountOf(userPaymentData?.[0] ?? {}),
  });
  /**
   * The form is passed on for a bank account alone. A card leaves these required fields empty, so
   * their errors must not count against its submission.
   */
  protected readonly sending = submission(this.data.type === 'iban' ? this.form : undefined);

  private readonly isDrawn = signal(false);
  /**
   * Kept up to date by the element's change events and read when the card is saved. No computed
   * value depends on it, so it is no signal.
   */
  private isCardComplete = false;
  protected readonly cardError = signal('');
  /**
   * Undefined params keep a resource idle. The loader thus waits for `isDrawn`, since `#user-card`
   * must be in the page before an element can be mounted there.
   */
  protected readonly card = resource({
    params: () => (this.data.type === 'stripe' && this.isDrawn()) || undefined,
    loader: () => this.mountCard(),
  });

  /**
   * In the app this is the address of the current page, otherwise a false value. It also decides
   * whether the gateway's form is requested here: with an address, `gateway` stays idle.
   */
  protected readonly sitePage = environment.app && inject(Router).url;
  protected readonly gateway = rxResource({
    params: () => (this.data.type === 'redsys' && !this.sitePage) || undefined,
    stream: () => this.apiPaymentService.generateRedsysFormById(this.data.ownerId),
  });

  /** The card is typed on the gateway's page, which does not tell this one when that is done. */
  protected readonly isGatewayOpen = signal(false);
  /**
   * Undefined while there is nothing to confirm: for a card until its element is mounted, and for
   * the gateway until it has been opened.
   */
  protected readonly verb = computed(() => {
    if (this.isGatewayOpen()) return 'module.store.gateway_done';
    return this.data.type === 'iban' || loaded(this.card)?.element ? 'module.user.confirm_data' : undefined;
  });

  constructor() {
    // Runs after the first rendering, when the place for the card element can be in the page.
    afterNextRender(() => this.isDrawn.set(true));
  }

  protected async saveAccount(): Promise<void> {
    await this.sending.run(async () => {
      // The values pass through `accountOf`, so nulls become empty texts, and `IBAN` is renamed to
      // `iban` for `plainAccount`.
      await this.person.save((values) => {
        const { IBAN: iban, owner, ownerIdentificationDocument } = accountOf(values);
        const body = plainAccount({ owner, ownerIdentificationDocument, iban });
        return this.apiUsersService.setIBAN(this.data.ownerId, this.clubId, body);
      });
      // A failed save throws before this line, so the dialog stays open with what was typed.
      this.dialogRef.close();
    }, notSavedKey);
  }

  protected accept(): void {
    if (this.isGatewayOpen()) this.dialogRef.close();
    else void this.saveCard();
  }

  protected async saveCard(): Promise<void> {
    const element = loaded(this.card)?.element;
    // Nothing can be sent while the element is loading or if it could not be created.
    if (!element) return;
    // A message that is already shown, such as the processor's about a wrong number, is kept, as
    // it says more than the general one.
    if (!this.isCardComplete) return this.cardError.update((shown) => shown || 'global.validator.fill_all');
    this.cardError.set('');
    await this.sending.run(async () => {
      const result = await this.stripeService.createPaymentMethod(element);
      // The error may be plain `true` or an object. `true`, or an object without a message, gives
      // the general key; an object with a message shows that message.
      if (result.error) return this.cardError.set((result.error !== true && result.error.message) || refusedKey);
      const card = result.paymentMethod as unknown as CardRecord;
      const { error } = await firstValueFrom(
        this.apiPaymentService.saveUserPaymentMethod({ data: card }, this.data.ownerId),
      );
      // The platform can answer the request and still report an error in its body, which does not
      // throw. The dialog closes just when neither step has reported one.
      if (error) this.cardError.set(refusedKey);
      else this.dialogRef.close();
    }, notSavedKey);
  }

  private read(): Promise<UserRecord | undefined> {
    const { ownerId: id, username } = this.data;
    return readPerson(this.apiUsersService, { id, username }, ['paymentData']);
  }

  /**
   * Gives the element, a `code` if it could not be created, or an empty object if the dialog was
   * closed in the meantime. `verb` and `saveCard` look for `element`, so the last two cases offer
   * nothing to save.
   */
  private async mountCard(): Promise<{ element?: StripeCardElement; code?: string }> {
    // The dialog may be closed while the kit loads.
    await this.stripeService.getStripe();
    if (this.destroyRef.destroyed) return {};
    const element = await this.stripeService.createCardForm('#user-card', { base: 'full-width-form' });
    if ('error' in element) return { code: element.code };
    // The element is not part of Angular's view, so it has to be destroyed along with the dialog.
    this.destroyRef.onDestroy(() => element.destroy());
    element.on('change', ({ complete, error }) => {
      this.isCardComplete = complete;
      // Each change replaces the message, so correcting the entry also removes an earlier refusal.
      this.cardError.set(error?.message ?? '');
    });
    return { element };
  }
}

/** Returns a bank account, empty if there is none yet. */
const accountOf = ({ owner, ownerIdentificationDocument, IBAN }: Editable<UserPaymentData>): UserPaymentData => ({
  owner: owner ?? '',
  ownerIdentificationDocument: ownerIdentificationDocument ?? '',
  IBAN: IBAN ?? '',
});
