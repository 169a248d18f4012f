/*
 * Edits the settings of one payment method in a dialog and saves them with the savings accounts
 * that take it. `settings` loads the configuration and the accounts and reaches the form through
 * `entered`, which joins the plain fields to one `AccountEntry` per account. Once loading is done,
 * `start` works out whether a secret is stored, which fields are required and whether the card
 * processor is connected. A submit checks for a ticked account, may ask for confirmation, and then
 * saves. For STR, changed keys are tried first, and a first connection leaves the dialog open so
 * that accounts can be chosen.
 */
import { Component, computed, effect, inject, Injector, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { StripeAccounts } from '@communications/api-payment.service';
import { Refused, StillEditing } from '@core/requests/api-error';
import { StripeService } from '@communications/stripe.service';
import type { StripeAccount, StripeConfig } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { listNames } from '@shared/text/list-names';
import { MethodAccountComponent } from './method-account.component';
import { entriesOf, methodForm, openedValues, setRequired } from './method-form';
import type { AccountEntry, MethodSettings, MethodValues } from './method-form';
import { methodRows } from './method-list';
import type { PaymentMethodRow } from './method-list';
import { registrationsLosing } from './offering';
import { keyWords, methodBody, saveMethod } from './save-method';
import type { MethodBody } from './save-method';
import { saveTriedKeys } from './save-tried-keys';
import { SecretFieldComponent } from './secret-field.component';

/**
 * CAS has no text here, so `introduction` is undefined for it.
 */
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
    MatSlideToggle,
    MethodAccountComponent,
    SecretFieldComponent,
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
  private readonly dialogRef = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly stripeService = inject(StripeService);
  private readonly translate = inject(TranslateService);
  protected readonly row = inject<PaymentMethodRow>(MAT_DIALOG_DATA);

  protected readonly method = this.row.type;
  protected readonly introduction = introductions[this.method];
  protected readonly form = methodForm();

  /** The form, with the accounts that stand beside it. */
  private readonly entered = {
    // The raw value includes disabled controls, so a locked `active` switch is still reported. The
    // entries' own values replace those of the form array, which lack the id, the name and the
    // document.
    getRawValue: () => ({ ...this.form.getRawValue(), savings: this.accounts().map(({ values }) => values) }),
    patchValue: (values: Partial<MethodValues>) => this.show(values),
    control: () => this.form,
  };

  /** What the card processor answers to the stored keys. */
  private readonly processor = rxResource({
    // Other methods get null at once and without a request, and `start` then leaves the connection
    // alone.
    stream: () => (this.method === 'STR' ? this.apiPaymentService.getStripeAccounts() : of(null)),
  });
  protected readonly settings = recordForm('accounting', {
    load: () => this.read(),
    needs: this.processor,
    form: this.entered,
    values: openedValues,
    texts: keyWords.texts,
    labels: {
      ...keyWords.labels,
      'savings.bankIdentifier': 'module.accounting.bank_code',
      'savings.document': 'global.placeholder.document',
      'savings.stripeClientId': 'module.payment.stripe-account',
    },
  });

  /**
   * Filled by `show`. The entries' forms are the same objects that sit in the form's `savings`
   * array, so an invalid account makes the whole form invalid.
   */
  protected readonly accounts = signal<AccountEntry[]>([]);
  /** Null while the club is not connected to the card processor. */
  protected readonly stripeAccounts = signal<StripeAccount[] | null>(null);
  protected readonly stripeError = signal(false);
  protected readonly hasSecret = signal(false);
  /**
   * Starts as true and changes only in `submit`, so a missing tick is not reported before the user
   * tries to save.
   */
  protected readonly savingSelected = signal(true);
  /** The accounts to choose from belong to keys that are not stored yet, and the user may go back to the stored ones. */
  private listsOtherAccounts = false;

  /**
   * An empty list counts as connected, because only null is falsy here. For every method but STR
   * this is false.
   */
  protected readonly mustConnect = computed(() => this.method === 'STR' && !this.stripeAccounts());
  /**
   * Also true while nothing is loaded yet, except for CAS, which needs no account.
   */
  protected readonly lacksSavings = computed(() => this.method !== 'CAS' && !this.settings.stored()?.savings.length);
  protected readonly cannotSave = computed(() => this.lacksSavings() && ['STR', 'DOM', 'TRA'].includes(this.method));

  constructor() {
    // `setRequired` revalidates a control, which emits here again. That ends because it returns
    // early when the validator is already as wanted.
    this.form.valueChanges.subscribe(() => this.applyRules());
    // `start` reads and writes further signals. Untracked, they cannot run it again in the middle
    // of editing; only a change of `isReady` can.
    effect(() => {
      if (this.settings.isReady()) untracked(() => this.start(this.settings.stored()!));
    });
  }

  protected async submit(): Promise<void> {
    // An unconnected STR has no accounts to offer, so its keys can be saved without one. An active
    // TRA with two unticked accounts, however, stops here and has its fields marked.
    const needsAccount =
      this.form.controls.active.value && !['CAS', 'RDS'].includes(this.method) && !this.mustConnect();
    this.savingSelected.set(!needsAccount || this.accounts().some(({ isTicked }) => isTicked));
    if (!this.savingSelected()) return this.form.markAllAsTouched();

    // Read before saving, because `saveCards` changes the connection. False before and connected
    // afterwards means a first connection, which keeps the dialog open.
    const wasConnected = !this.mustConnect();
    await this.settings.submit(
      async (values, present) => {
        // The stored settings are brought into the shape of the form, so that both sides can be
        // compared account by account. Declining the question throws before anything is sent.
        if (!(await this.mayNarrow(openedValues(present!), values))) throw new StillEditing();
        const body = this.bodyOf(values, present!);
        if (this.method !== 'STR') return firstValueFrom(saveMethod(this.apiPaymentService, this.method, body));
        // The second body holds the stored settings, to be written back if the new keys fail. Both
        // bodies are built before `saveCards` can change the connection, on which `bodyOf`
        // depends.
        const saving = this.saveCards(
          body as StripeConfig,
          this.bodyOf(openedValues(present!), present!) as StripeConfig,
        );
        return saving.finally(() => this.stripeService.forgetKit());
      },
      () => {
        // After the first connection, the accounts that take cards are still to be chosen.
        if (wasConnected || this.mustConnect()) this.dialogRef.close();
        else this.keepSecret();
      },
    );
  }

  /** Asks first if families can still choose what the club will no longer collect. What cannot be read keeps nobody back. */
  private async mayNarrow(before: MethodValues, after: MethodValues): Promise<boolean> {
    const titles = await registrationsLosing(this.injector, this.method, before, after).catch(() => []);
    // The subject of a question is cut off after three lines.
    const warning = listNames(this.translate, titles);
    // Without titles the answer is true and no dialog opens.
    return !titles.length || openConfirmDialog(this.injector, { type: 'switch-off-method', warning });
  }

  /** Puts the present settings back if the card processor does not take the keys. */
  private async saveCards(config: StripeConfig, present: StripeConfig): Promise<void> {
    const api = this.apiPaymentService;
    const wasConnected = !this.mustConnect();
    // Both configurations come from `bodyOf` with the same entry, so a key field that was left
    // alone compares as equal.
    const hasNewKey = config.stripePublic !== present.stripePublic || config.stripeSecret !== present.stripeSecret;
    this.stripeError.set(false);
    // The trial can be skipped if the keys are the stored ones, the listed accounts belong to
    // them, and the method is either off or already connected. Switching on an unconnected STR
    // therefore tries its keys even if they are unchanged.
    if (!hasNewKey && !this.listsOtherAccounts && (!config.active || wasConnected)) {
      await firstValueFrom(api.saveStripeConfig(config));
      return;
    }
    // The last function decides whether an answer is acceptable. A club that was connected must
    // also find its chosen accounts in it; on a first connection, missing ones are merely cleared
    // below.
    const processor = await saveTriedKeys(
      api,
      () => api.saveStripeConfig(config),
      () => api.saveStripeConfig(present),
      (answer) => !answer.error && !(wasConnected && this.accountsMissingIn(answer).length),
    );
    if (processor.error) {
      // A platform that withholds the secret key may not have been able to put it back.
      this.connect(await firstValueFrom(api.getStripeAccounts()));
      // Must follow `connect`, which sets this signal from the latest answer and would clear it if
      // the restored keys work.
      this.stripeError.set(true);
      throw new StillEditing();
    }
    // Also runs when chosen accounts are missing, so that the user can pick from the list that
    // belongs to the new keys.
    this.connect(processor);
    // New keys can belong to another customer of the card processor, whose accounts must be chosen anew.
    const missing = this.accountsMissingIn(processor);
    // A reset control is null, which `accountsMissingIn` skips, so the old id does not hold back
    // the next attempt. `missing` was computed before and keeps its length for the check below.
    for (const { form } of missing) form.controls.stripeClientId.reset();
    if (!wasConnected || !missing.length) return;
    // From now on each save goes through the trial. If the user types the stored keys again,
    // `hasNewKey` is false, but the list on screen must still be fetched anew.
    this.listsOtherAccounts = true;
    throw new Refused('module.accounting.stripe_choose_accounts');
  }

  /** The key that has just been stored need not be sent again. */
  private keepSecret(): void {
    // Set before the reset, which triggers `applyRules`: with the flag still false, the emptied
    // field would be required.
    this.hasSecret.set(true);
    this.form.controls.keys.controls.stripeSecret.reset();
  }

  /**
   * Looks at unticked accounts too, but not at those without a chosen id. With the choices A, B
   * and null and an answer that lists only B, it returns the entry of A.
   */
  private accountsMissingIn({ data = [] }: StripeAccounts): AccountEntry[] {
    return this.accounts().filter(({ form }) => {
      const { value } = form.controls.stripeClientId;
      return value && !data.some(({ id }) => id === value);
    });
  }

  /**
   * Both requests must succeed. The row given to the dialog serves only if the configuration
   * yields none, which cannot happen for the four basic methods.
   */
  private read(): Observable<MethodSettings> {
    return forkJoin([this.apiPaymentService.getPaymentConfig(), this.apiAccountingService.getAllSavings()]).pipe(
      map(([config, savings]) => ({
        row: methodRows(config).find(({ type }) => type === this.method) ?? this.row,
        entry: config.find(({ code }) => code === this.method),
        savings,
      })),
    );
  }

  /** Until the club is connected to the card processor, no account takes cards. */
  private bodyOf(values: MethodValues, { entry }: MethodSettings): MethodBody {
    return methodBody(this.method, this.mustConnect() ? { ...values, savings: [] } : values, entry);
  }

  /**
   * The first call builds the entries, so the stored settings must be there by then. Later calls
   * update the same entries by account id and ignore unknown ids.
   */
  private show({ savings = [], ...fields }: Partial<MethodValues>): void {
    if (!this.accounts().length) {
      this.accounts.set(entriesOf(this.settings.stored()!));
      for (const { form } of this.accounts()) this.form.controls.savings.push(form);
    }
    this.form.patchValue(fields);
    for (const values of savings) {
      const account = this.accounts().find(({ saving }) => saving.id === values.id);
      if (account) account.values = values;
    }
  }

  private start(stored: MethodSettings): void {
    const processor = this.processor.value();
    const { publicKey, stripeSecretKey, merchantKey } = stored.entry ?? {};
    // A platform that withholds the secret key shows that it has one by listing the connected accounts.
    const isWithheld = stripeSecretKey === undefined && !!processor && !processor.error;
    // A secret that is undefined counts as withheld if the processor answered without an error;
    // one that is null counts as absent.
    this.hasSecret.set(!!(stripeSecretKey || merchantKey) || isWithheld);
    // Needs `hasSecret`, which decides whether the secret field is required.
    this.applyRules();
    if (this.cannotSave()) this.form.controls.active.disable();
    // An error is passed on so that it can be shown. Without an error, both keys must be stored;
    // otherwise `stripeAccounts` stays null and the club counts as unconnected.
    if (processor && (processor.error || (publicKey && this.hasSecret()))) this.connect(processor);
  }

  /**
   * Any error disconnects, but only BADSTRIPE raises the message about the keys.
   */
  private connect({ error, message, data = [] }: StripeAccounts): void {
    this.stripeError.set(error && message === 'BADSTRIPE');
    this.stripeAccounts.set(error ? null : data);
  }

  /**
   * Nothing is required by these rules while the method is off. For an active DOM, a ticked
   * account needs its bank identifier and an unticked one does not.
   */
  private applyRules(): void {
    const { active, keys } = this.form.controls;
    setRequired(keys.controls.stripePublic, this.method === 'STR' && active.value);
    setRequired(keys.controls.stripeSecret, this.method === 'STR' && active.value && !this.hasSecret());
    for (const { form, isTicked } of this.accounts()) {
      setRequired(form.controls.bankIdentifier, this.method === 'DOM' && active.value && isTicked);
    }
  }
}
