import { Component, effect, inject, Injector, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import { StripeService } from '@communications/stripe.service';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { setRequired } from './method-form';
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

  /** The stored secret key is dropped here, and only its presence is kept. */
  protected readonly config = rxResource({
    stream: () =>
      this.apiPaymentService.getPaymentConfig().pipe(
        map((methods) => {
          const { allow, publicKey, stripeSecretKey } = methods.find(({ code }) => code === 'STR') ?? {};
          return { allowStripe: !!allow, stripePublic: publicKey ?? '', hasSecret: !!stripeSecretKey };
        }),
      ),
  });
  protected readonly hasSavedSecret = signal(false);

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
    effect(() => this.config.hasValue() && this.formControl.patchValue(this.config.value()));
  }

  protected async save(): Promise<void> {
    const { stripeSecret, ...open } = this.formControl.getRawValue();
    const body = { ...open, stripeSecret: stripeSecret.trim() || undefined };
    if (!(await this.sending.run(() => this.apiPaymentService.savePaymentConfig(body)))) return;
    if (body.stripeSecret) this.hasSavedSecret.set(true);
    this.formControl.controls.stripeSecret.reset();
    showSuccess(this.injector);
    this.stripeService.forgetKit();
    await this.test().mountCard();
  }
}
