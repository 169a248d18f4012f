import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { StripeService } from '@communications/stripe.service';
import type { StripeAccount } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { MethodAccountComponent } from './method-account.component';
import { AccountEntry, methodForm, setRequired } from './method-form';
import type { PaymentMethodRow } from './method-list';
import { saveMethod } from './save-method';
import { SecretFieldComponent } from './secret-field.component';

const introductions: Partial<Record<PaymentMethodRow['type'], string>> = {
  STR: 'module.accounting.info-stripe',
  TRA: 'module.accounting.info-transactions',
  DOM: 'module.accounting.info-dom',
  RDS: 'module.accounting.info-redsys',
  GBT: 'module.accounting.info-globa-talent',
};

/** The settings of one payment method, and the accounts that take it. */
@Component({
  selector: 'app-accounting-payment-method-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    LoadingBarComponent,
    LoadStateComponent,
    MatSlideToggle,
    MethodAccountComponent,
    SecretFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './method-dialog.component.html',
  styles: `
    mat-slide-toggle,
    p {
      margin-bottom: var(--space-3);
    }
  `,
})
export class AccountingPaymentMethodDialogComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly dialogRef = inject<MatDialogRef<unknown, { error: false }>>(MatDialogRef);
  private readonly stripeService = inject(StripeService);
  protected readonly row = inject<PaymentMethodRow>(MAT_DIALOG_DATA);

  protected readonly method = this.row.type;
  protected readonly introduction = introductions[this.method];
  protected readonly form = methodForm(this.row);
  protected readonly sending = submission(this.form);

  protected readonly loaded = rxResource({
    stream: () =>
      forkJoin({
        savings: this.apiAccountingService.getAllSavings(),
        config: this.method === 'STR' || this.method === 'RDS' ? this.apiPaymentService.getPaymentConfig() : of([]),
        processor: this.method === 'STR' ? this.apiPaymentService.getStripeAccounts() : of(null),
      }),
  });
  private readonly entry = computed(() => this.loaded.value()?.config.find(({ code }) => code === this.method));

  protected readonly accounts = signal<AccountEntry[]>([]);
  /** Null while the club is not connected to the card processor. */
  protected readonly stripeAccounts = signal<StripeAccount[] | null>(null);
  protected readonly stripeError = signal(false);
  protected readonly hasSecret = signal(false);
  protected readonly savingSelected = signal(true);
  /** Saving the card processor's keys leaves the dialog open, but the list must learn of it. */
  protected readonly result = signal<{ error: false } | undefined>(undefined);

  protected readonly mustConnect = computed(() => this.method === 'STR' && !this.stripeAccounts());
  protected readonly lacksSavings = computed(
    () => this.method !== 'CAS' && this.loaded.hasValue() && !this.loaded.value().savings.length,
  );
  protected readonly cannotSave = computed(() => this.lacksSavings() && ['STR', 'DOM', 'TRA'].includes(this.method));

  constructor() {
    this.form.valueChanges.subscribe(() => this.applyRules());
    effect(() => this.loaded.hasValue() && untracked(() => this.start()));
  }

  protected async submit(): Promise<void> {
    const needsAccount =
      this.form.controls.active.value && !['CAS', 'RDS'].includes(this.method) && !this.mustConnect();
    this.savingSelected.set(!needsAccount || this.accounts().some(({ isTicked }) => isTicked));
    if (!this.savingSelected()) return this.form.markAllAsTouched();

    await this.sending.run(async () => {
      const values = this.form.getRawValue();
      const accounts = this.mustConnect() ? [] : this.accounts();
      await firstValueFrom(saveMethod(this.apiPaymentService, this.method, values, accounts, this.entry()));
      this.result.set({ error: false });
      if (this.method === 'STR') this.stripeService.forgetKit();
      const hasNewKey = values.stripeSecret || values.stripePublic !== this.entry()?.publicKey;
      if (this.mustConnect() || (this.method === 'STR' && values.active && hasNewKey)) await this.tryKeys();
      else this.dialogRef.close(this.result());
    });
  }

  /** The platform stores keys without trying them, so only the list of connected accounts shows whether they work. */
  private async tryKeys(): Promise<void> {
    const wasConnected = !this.mustConnect();
    const processor = await firstValueFrom(this.apiPaymentService.getStripeAccounts());
    this.connect(processor);
    const lost = this.accounts().filter(({ form: { controls } }) => {
      const { value } = controls.stripeClientId;
      return value && !processor.data?.some(({ id }) => id === value);
    });
    if (wasConnected && !processor.error && !lost.length) return this.dialogRef.close(this.result());
    // New keys can belong to another customer of the card processor, whose accounts must be chosen anew.
    if (!processor.error) for (const { form } of lost) form.controls.stripeClientId.reset();
  }

  private start(): void {
    const { processor } = this.loaded.value()!;
    const { publicKey = null, stripeSecretKey, merchantCode = null, merchantKey, useToken } = this.entry() ?? {};
    // A platform that withholds the secret key shows that it has one by listing the connected accounts.
    const isWithheld = stripeSecretKey === undefined && !!processor && !processor.error;
    this.hasSecret.set(!!(stripeSecretKey || merchantKey) || isWithheld);
    this.form.patchValue({ stripePublic: publicKey, merchantCode, useToken: !!useToken });
    if (this.cannotSave()) this.form.controls.active.disable();
    if (!processor) this.listAccounts();
    else if (processor.error || (publicKey && this.hasSecret())) this.connect(processor);
  }

  private connect({ error, message, data = [] }: { error: boolean; message?: string; data?: StripeAccount[] }): void {
    this.stripeError.set(error && message === 'BADSTRIPE');
    this.stripeAccounts.set(error ? null : data);
    if (!error && !this.accounts().length) this.listAccounts();
  }

  private listAccounts(): void {
    const method = this.method;
    if (method === 'CAS') return;
    this.accounts.set(this.loaded.value()!.savings.map((saving) => new AccountEntry(saving, method)));
    for (const { form } of this.accounts()) this.form.controls.savings.push(form);
  }

  private applyRules(): void {
    const { active, stripePublic, stripeSecret } = this.form.controls;
    setRequired(stripePublic, this.method === 'STR' && active.value);
    setRequired(stripeSecret, this.method === 'STR' && active.value && !this.hasSecret());
    for (const { form, isTicked } of this.accounts()) {
      setRequired(form.controls.bankIdentifier, this.method === 'DOM' && active.value && isTicked);
    }
  }
}
