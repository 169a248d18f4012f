/*
 * Leads the user from a list of banks through credentials, account and product to a linked savings
 * account. `selectedBank` and `step` decide what is shown, and every step sends its request
 * through `send`, which repeats the credentials and adds what has been chosen so far. The answer
 * either closes the dialog with a result, moves to the next step or sets `error`. `cancel` takes
 * everything back to the list and also runs when the component is destroyed.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { debounce, finalize, map, of, Subscription, timer } from 'rxjs';
import type { HttpErrorResponse } from '@angular/common/http';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type {
  NeobankAccount,
  NeobankBank,
  NeobankCredentials,
  NeobankLinkAnswer,
  NeobankProduct,
} from '@communications/api-accounting.service';
import type { SavingRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormFields } from '@shared/forms/form-fields';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';

/**
 * `authorizationId` is present only if the link was completed by choosing a product.
 */
export type NeobankLinkResult =
  { error: false; validated: true; data: NeobankLinkAnswer; authorizationId?: string } | { error: 'NOSAVINGDATA' };

type Choice = Partial<Pick<NeobankCredentials, 'accountId' | 'product' | 'authorizationId'>>;

/**
 * The one error code after the credentials that leads on to the choice of an account. Any other
 * ends in a message.
 */
const mustChooseAccount = 50;
const refused = 'module.accounting.bank_refused';

/**
 * A function, because each field needs a control of its own.
 */
const credential = () => new FormControl('', { nonNullable: true, validators: Validators.required });

/** After the credentials step, the service marks an accepted request by an `error` that is not null. */
const isAccepted = ({ error }: NeobankLinkAnswer) => error !== undefined && error !== null;

/** Links a savings account to the club's bank: the bank, its credentials, then the account and the product. */
@Component({
  selector: 'app-accounting-config-globa-talent',
  imports: [AlertsComponent, DialogFrameComponent, FormFields, LoadingBarComponent, LoadStateComponent, MatButton],
  templateUrl: './neobank-wizard.component.html',
  styleUrls: ['./choices.scss', './neobank-wizard.component.scss'],
})
export class AccountingConfigGlobaTalentComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly dialogRef = inject<MatDialogRef<unknown, NeobankLinkResult>>(MatDialogRef);
  private readonly saving = inject<{ saving?: SavingRecord } | null>(MAT_DIALOG_DATA)?.saving;
  /**
   * The empty subscription lets `cancel` unsubscribe before any request has been sent.
   */
  private request = Subscription.EMPTY;
  private chosenAccount: Choice = {};

  /**
   * Without a savings account the params are undefined, so the resource stays idle and no banks
   * are requested.
   */
  protected readonly banks = rxResource({
    params: () => this.saving,
    stream: () => this.api.getGlobaTalentBanksInfo().pipe(map(({ data }) => data)),
  });
  protected readonly filter = new FormControl('', { nonNullable: true });
  /**
   * A typed text waits for a pause of 500 ms, while an emptied filter takes effect at once and
   * shows all banks again.
   */
  private readonly filterText = toSignal(
    this.filter.valueChanges.pipe(debounce((text) => (text ? timer(500) : of(0)))),
    {
      initialValue: '',
    },
  );
  /**
   * Undefined until the banks are there, which differs from an empty list, where no name matches.
   */
  protected readonly filteredBanks = computed(() =>
    this.banks.value()?.filter(({ fullname }) => fullname.toLowerCase().includes(this.filterText().toLowerCase())),
  );

  protected readonly selectedBank = signal<NeobankBank | null>(null);
  /** 0 asks for the credentials, 1 for the account, 2 for the product. */
  protected readonly step = signal<0 | 1 | 2>(0);
  protected readonly accounts = signal<NeobankAccount[]>([]);
  protected readonly products = signal<NeobankProduct[]>([]);
  protected readonly error = signal('');
  protected readonly sending = signal(false);

  protected readonly secrets = ['pass', 'pass2', 'pass3'] as const;
  protected readonly form = new FormGroup({
    user: credential(),
    pass: credential(),
    pass2: credential(),
    pass3: credential(),
  });
  /**
   * Undefined means no confirm button text: in steps 1 and 2, choosing an entry sends the request
   * itself.
   */
  protected readonly verb = computed(() => {
    if (!this.selectedBank() || this.step()) return undefined;
    return this.sending() ? 'global.common.saving' : 'global.common.confirm';
  });

  constructor() {
    if (!this.saving) this.dialogRef.close({ error: 'NOSAVINGDATA' });
    askBeforeLosing(() => this.form.dirty);
    inject(DestroyRef).onDestroy(() => this.cancel());
  }

  /**
   * All fields are enabled first, since the bank chosen before may have disabled some. A field
   * marked '0' is then disabled and no longer counts for validity: with `pass3` at '0', user,
   * `pass` and `pass2` are enough.
   */
  protected selectBank(bank: NeobankBank): void {
    this.form.enable();
    for (const name of ['pass2', 'pass3'] as const) if (bank[name] === '0') this.form.controls[name].disable();
    this.selectedBank.set(bank);
  }

  /**
   * Here a missing error means success, unlike in the later steps, which use `isAccepted`. With
   * the code for choosing an account, `additional_info` holds the accounts to choose from.
   */
  protected sendGlobaTalent(): void {
    if (this.form.invalid) return;
    this.send({}, (answer) => {
      const { error, additional_info: accounts, message } = answer.data ?? {};
      if (!error) return this.dialogRef.close({ error: false, validated: true, data: answer });
      if (error.code !== mustChooseAccount) return this.error.set(message || refused);
      this.accounts.set(accounts ?? []);
      this.step.set(1);
    });
  }

  protected selectAccount({ account_id: accountId }: NeobankAccount): void {
    this.send({ accountId }, (answer) => {
      if (!isAccepted(answer)) return this.error.set(answer.data?.message || refused);
      // Kept for the last request, which must name the account and the authorization along with
      // the product.
      this.chosenAccount = { accountId, authorizationId: answer.data?.authorizationId ?? '' };
      this.products.set(answer.data?.accounts ?? []);
      this.step.set(2);
    });
  }

  protected selectProduct({ product }: NeobankProduct): void {
    const { authorizationId } = this.chosenAccount;
    this.send({ ...this.chosenAccount, product }, (answer) => {
      if (!isAccepted(answer)) return this.error.set(answer.data?.message || refused);
      this.dialogRef.close({ error: false, validated: true, data: answer, authorizationId });
    });
  }

  /** Returns to the banks. A late answer must not link the bank that the user has left, nor may its credentials stay. */
  protected cancel(): void {
    // Unsubscribing also runs `finalize`, which sets `sending` back to false. Otherwise `send`
    // would ignore the next bank's request.
    this.request.unsubscribe();
    this.form.reset();
    this.filter.reset();
    this.selectedBank.set(null);
    this.error.set('');
    this.step.set(0);
  }

  /**
   * Needs a selected bank. The defaults stand for what is not chosen yet, and `choice` overrides
   * them: the first request sends account -1, the second the chosen id with an empty product.
   */
  private send(choice: Choice, onAnswer: (answer: NeobankLinkAnswer) => void): void {
    // A second click during a request is ignored, so `request` always refers to the one that
    // `cancel` must stop.
    if (this.sending()) return;
    this.error.set('');
    this.sending.set(true);
    const { service } = this.selectedBank()!;
    this.request = this.api
      .vinculeGlobaTalent({
        ...this.form.getRawValue(),
        service,
        accountId: -1,
        product: '',
        authorizationId: '',
        ...choice,
      })
      .pipe(finalize(() => this.sending.set(false)))
      .subscribe({
        next: onAnswer,
        // A failed request returns to the credentials, which are still in the form, whatever step
        // it came from.
        error: (failure: HttpErrorResponse) => {
          this.error.set(failure.error?.error?.message || refused);
          this.step.set(0);
        },
      });
  }
}
