import { Component, effect, inject, Injector, untracked, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CardKeys } from '@communications/api-payment.service';
import { StripeService } from '@communications/stripe.service';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { setRequired } from './method-form';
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
    TranslatePipe,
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
export class PaymentConfigAdminComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly injector = inject(Injector);
  private readonly stripeService = inject(StripeService);
  private readonly test = viewChild.required(TestPaymentComponent);

  protected readonly config = rxResource({
    stream: () =>
      this.apiPaymentService.getPaymentConfig().pipe(
        map((methods): CardKeys => {
          const { allow, publicKey, stripeSecretKey } = methods.find(({ code }) => code === 'STR') ?? {};
          return { allowStripe: !!allow, stripePublic: publicKey ?? '', stripeSecret: stripeSecretKey };
        }),
      ),
  });

  protected readonly formControl = new FormGroup({
    allowStripe: new FormControl(false, { nonNullable: true }),
    stripePublic: new FormControl('', { nonNullable: true }),
    stripeSecret: new FormControl('', { nonNullable: true }),
  });
  protected readonly sending = submission(this.formControl);

  constructor() {
    usePage({ title: 'module.payment.config-title' });
    // Without the publishable key nobody could pay by card.
    const { allowStripe, stripePublic } = this.formControl.controls;
    allowStripe.valueChanges.subscribe((isOn) => setRequired(stripePublic, isOn));
    effect(() => {
      // A save also changes the value, but must not replace what was typed meanwhile.
      if (this.config.status() !== 'resolved') return;
      // A stored secret key is never shown.
      this.formControl.patchValue({ ...untracked(this.config.value), stripeSecret: '' });
    });
  }

  protected async save(): Promise<void> {
    const { stripeSecret, ...open } = this.formControl.getRawValue();
    const body = { ...open, stripeSecret: stripeSecret.trim() || undefined };
    const stored = this.config.value()!;
    const [api, save] = [this.apiPaymentService, () => this.apiPaymentService.savePaymentConfig(body)];
    const isSaved = await this.sending.run(async () => {
      if (!body.allowStripe) return firstValueFrom(save());
      const { error } = await saveTriedKeys(api, save, () => api.savePaymentConfig(stored));
      return error && this.sending.error.set('module.accounting.stripe_connecting_error');
    });
    if (!isSaved) return;
    this.config.set({ ...body, stripeSecret: body.stripeSecret ?? stored.stripeSecret });
    this.formControl.controls.stripeSecret.reset();
    showSuccess(this.injector);
    this.stripeService.forgetKit();
    await this.test().mountCard();
  }
}
