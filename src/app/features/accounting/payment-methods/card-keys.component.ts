/*
 * Lets a club switch card payment on, enter its keys and try them with a payment. `read` picks the
 * `STR` entry out of the payment methods, `recordForm` puts it into the form, and `save` sends the
 * form back. With card payment on, the keys go through `saveTriedKeys`, which also receives a
 * request that restores the former settings.
 */
import { Component, inject, Injector, viewChild } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CardKeys } from '@communications/api-payment.service';
import { Refused } from '@core/requests/api-error';
import { StripeService } from '@communications/stripe.service';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { setRequired } from './method-form';
import { keyWords, untouchedKey } from './save-method';
import { saveTriedKeys } from './save-tried-keys';
import { SecretFieldComponent } from './secret-field.component';
import { TestPaymentComponent } from './test-payment.component';

/** The club's keys for the card processor, and a payment to try them. */
@Component({
  selector: 'app-payment-config-admin',
  imports: [
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatCheckbox,
    SecretFieldComponent,
    TestPaymentComponent,
  ],
  templateUrl: './card-keys.component.html',
  styleUrl: '../form-page.scss',
  host: { class: 'form-page' },
  styles: `
    h2 {
      font-size: var(--text-l);
    }

    app-test-payment {
      display: block;
      margin-top: var(--space-5);
      padding-top: var(--space-4);
      border-top: 1px solid var(--line);
    }
  `,
})
export default class PaymentConfigAdminComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly injector = inject(Injector);
  private readonly stripeService = inject(StripeService);
  /**
   * A required view child throws if it is read before it is rendered. It is read only after a
   * save, when the form is already on screen.
   */
  private readonly test = viewChild.required(TestPaymentComponent);

  protected readonly formControl = new FormGroup({
    allowStripe: new FormControl(false, { nonNullable: true }),
    // Nobody could pay with keys of two accounts, so what two people have typed must not mix.
    keys: new FormGroup({
      stripePublic: new FormControl('', { nonNullable: true }),
      stripeSecret: new FormControl('', { nonNullable: true }),
    }),
  });

  /**
   * `values` turns the loaded record into the shape of the form. It leaves the secret field empty,
   * so `save` has to read an empty field as "nothing typed" and not as a key.
   */
  protected readonly config = recordForm('accounting', {
    load: () => this.read(),
    form: this.formControl,
    // A stored secret key is never shown.
    values: ({ allowStripe, stripePublic }: CardKeys) => ({ allowStripe, keys: { stripePublic, stripeSecret: '' } }),
    ...keyWords,
  });

  constructor() {
    usePage({ title: 'module.payment.config-title' });
    // Without the publishable key nobody could pay by card.
    const { allowStripe, keys } = this.formControl.controls;
    // Passing on the state of the box both sets the requirement and lifts it again.
    allowStripe.valueChanges.subscribe((isOn) => setRequired(keys.controls.stripePublic, isOn));
  }

  /**
   * The first function stores the keys and throws if they are refused. The second holds what
   * follows a success.
   */
  protected save(): Promise<void> {
    return this.config.submit(
      async ({ allowStripe, keys }, present) => {
        const api = this.apiPaymentService;
        // Blanks around a pasted key are cut off. A secret field that is empty or holds only
        // blanks becomes `undefined`, so no empty key is sent in place of the stored one.
        const [stripePublic, stripeSecret] = [keys.stripePublic.trim(), keys.stripeSecret.trim() || undefined];
        // A function and not a request, so that `saveTriedKeys` can decide when to send it.
        const save = () => api.savePaymentConfig({ allowStripe, stripePublic, stripeSecret });
        // With card payment off nobody pays with the keys, so they are stored without a try.
        if (!allowStripe) return firstValueFrom(save());
        // Built from the settings as they were before this save. The former secret passes through
        // `untouchedKey` and is not sent back just as it was read.
        const putBack = { ...present!, stripeSecret: untouchedKey(present!.stripeSecret) };
        const { error } = await saveTriedKeys(api, save, () => api.savePaymentConfig(putBack));
        // Without this throw a refused key would count as saved, and the success message would
        // follow.
        if (error) throw new Refused('module.accounting.stripe_connecting_error');
        return undefined;
      },
      () => {
        // The order matters: the kit has to be forgotten before the card is mounted, or the card
        // could still use one made for the former key.
        showSuccess(this.injector);
        this.stripeService.forgetKit();
        return this.test().mountCard();
      },
    );
  }

  private read(): Observable<CardKeys> {
    return this.apiPaymentService.getPaymentConfig().pipe(
      map((methods) => {
        // A club without a `STR` entry falls back to `{}`, which gives card payment off, an empty
        // publishable key and an undefined secret.
        const { allow, publicKey, stripeSecretKey } = methods.find(({ code }) => code === 'STR') ?? {};
        return { allowStripe: !!allow, stripePublic: publicKey ?? '', stripeSecret: stripeSecretKey };
      }),
    );
  }
}
