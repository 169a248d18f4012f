import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { StripeAccounts } from '@communications/api-payment.service';
import { StripeService } from '@communications/stripe.service';
import type { StripeAccount, StripeConfig } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { MethodAccountComponent } from './method-account.component';
import { AccountEntry, methodForm, setRequired } from './method-form';
import type { PaymentMethodRow } from './method-list';
import { saveMethod, stripeConfig } from './save-method';
import { saveTriedKeys } from './save-tried-keys';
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
  private storedCards?: StripeConfig;
  /** The accounts to choose from belong to keys that are not stored yet, and the user may go back to the stored ones. */
  private listsOtherAccounts = false;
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
      if (this.method === 'STR') return this.saveCards().finally(() => this.stripeService.forgetKit());
      const values = this.form.getRawValue();
      await firstValueFrom(saveMethod(this.apiPaymentService, this.method, values, this.accounts(), this.entry()));
      return this.dialogRef.close({ error: false });
    });
  }

  /** Returns false, with the earlier settings back in place, if the card processor does not take the keys. */
  private async saveCards(): Promise<boolean> {
    const [stored, config] = [this.storedCards!, this.cardConfig()];
    const wasConnected = !this.mustConnect();
    const hasNewKey = config.stripePublic !== stored.stripePublic || config.stripeSecret !== stored.stripeSecret;
    this.stripeError.set(false);

    if (hasNewKey || this.listsOtherAccounts || (config.active && !wasConnected)) {
      const api = this.apiPaymentService;
      const processor = await saveTriedKeys(
        api,
        () => api.saveStripeConfig(config),
        () => api.saveStripeConfig(stored),
        (answer) => !answer.error && !(wasConnected && this.accountsMissingIn(answer).length),
      );
      if (processor.error) {
        // A platform that withholds the secret key may not have been able to put it back.
        this.connect(await firstValueFrom(api.getStripeAccounts()));
        this.stripeError.set(true);
        return false;
      }
      this.connect(processor);
      // New keys can belong to another customer of the card processor, whose accounts must be chosen anew.
      const missing = this.accountsMissingIn(processor);
      for (const { form } of missing) form.controls.stripeClientId.reset();
      if (wasConnected && missing.length) {
        this.listsOtherAccounts = true;
        this.sending.error.set('module.accounting.stripe_choose_accounts');
        return false;
      }
    } else await firstValueFrom(this.apiPaymentService.saveStripeConfig(config));

    this.storedCards = config;
    this.result.set({ error: false });
    // After the first connection, the accounts that take cards are still to be chosen.
    if (wasConnected || this.mustConnect()) this.dialogRef.close(this.result());
    return true;
  }

  private cardConfig(): StripeConfig {
    return stripeConfig(this.form.getRawValue(), this.mustConnect() ? [] : this.accounts(), this.entry());
  }

  private accountsMissingIn({ data = [] }: StripeAccounts): AccountEntry[] {
    return this.accounts().filter(({ form }) => {
      const { value } = form.controls.stripeClientId;
      return value && !data.some(({ id }) => id === value);
    });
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
    if (this.method === 'STR') this.storedCards = this.cardConfig();
  }

  private connect({ error, message, data = [] }: StripeAccounts): void {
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
