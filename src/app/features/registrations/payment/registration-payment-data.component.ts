import type { ElementRef } from '@angular/core';
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  Injector,
  input,
  model,
  output,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { NextStep } from '@layout/next-step.service';
import { usePage } from '@layout/use-page';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { submission } from '@shared/forms/submission';
import { scrollToTop } from '../sign-up/scrolling';
import { sameIds } from '../sign-up/sign-up-address';
import { DueDaysComponent } from './due-days.component';
import { isSelfService, OfferReader } from './offer-reader';
import { OptionGroupComponent } from './option-group.component';
import { Payer } from './payer.service';
import {
  agreementOf,
  isSameAgreement,
  lacksProduct,
  lostChoices,
  paymentsOf,
  purchaseOf,
  selectionOf,
} from './payment-choices';
import type { LostChoice, PaymentStepEntry } from './payment-choices';
import { PaymentMethodComponent } from './payment-method.component';
import type { PaymentChoice, PaymentInfo, PaymentTask } from './payment-task';
import { PricePipe } from './price.pipe';

const sendError = 'module.registrations.send_error';
const idsOf = ({ inscriptions }: PaymentTask): Id[] => inscriptions.map(({ id }) => id);

/** The buttons that end the step, and that leave it, if there is one. */
const verbs: Record<PaymentTask['kind'], { finish: string; leave?: string }> = {
  signUp: { finish: 'global.button.finish', leave: 'global.button.go_back' },
  validation: { finish: 'global.button.finish', leave: 'global.button.go_back' },
  change: { finish: 'global.button.save_changes', leave: 'global.button.cancel' },
};

/**
 * The last stage of a sign-up: first the products and their prices, then a method for each payment. It sends no purchase
 * itself, but hands the result to the screen around it.
 */
@Component({
  selector: 'app-registration-payment-data',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    DueDaysComponent,
    LoadStateComponent,
    MatButton,
    OptionGroupComponent,
    PaymentMethodComponent,
    PricePipe,
    SpinnerComponent,
    TranslatePipe,
  ],
  providers: [OfferReader, Payer],
  templateUrl: './registration-payment-data.component.html',
  styleUrl: './registration-payment-data.component.scss',
})
export class RegistrationPaymentDataComponent {
  private readonly authService = inject(AuthService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly nextStep = inject(NextStep);
  private readonly offers = inject(OfferReader);
  protected readonly payer = inject(Payer);

  readonly task = input.required<PaymentTask>();
  /** Tells every change, so that it can be offered again. */
  readonly chosen = output<{ choice: PaymentChoice; payer: PaymentInfo }>();
  readonly left = output();
  /** The step ends by itself if nothing is left to choose. Else this becomes false. */
  readonly isPassed = model(false);

  protected readonly verbs = computed(() => {
    const { kind } = this.task();
    // The stepper of a validation leads back from the prices.
    return kind === 'validation' && this.step() === 'products' ? { ...verbs[kind], leave: undefined } : verbs[kind];
  });
  private readonly isSignUp = computed(() => this.task().kind === 'signUp');
  protected readonly isSelfService = computed(() => isSelfService(this.task()));

  protected readonly loaded = resource({
    params: this.task,
    loader: ({ params, abortSignal }) => this.load(params, abortSignal),
  });
  /** One per registration; null for one without a product. */
  private readonly allEntries = computed(() => (this.loaded.hasValue() ? this.loaded.value() : []));
  protected readonly entries = computed(() => this.allEntries().filter((entry) => !!entry));

  protected readonly step = signal<'products' | 'methods' | 'done'>('products');
  protected readonly payments = computed(() => paymentsOf(this.entries()));
  protected readonly selectionOf = selectionOf;
  protected readonly taxErr = computed(() => this.payments().some(({ charge }) => !charge));
  private readonly isReady = computed(() => this.payments().every((payment) => this.payer.isReady(payment)));
  protected readonly isLocked = computed(() => {
    if (this.step() === 'methods') return !this.isReady();
    if (this.step() === 'done' || this.entries().some(({ groups }) => groups.some(lacksProduct))) return true;
    const lacksChoice = (entry: PaymentStepEntry) =>
      entry.mandatory && entry.groups.length > 0 && !selectionOf(entry).length;
    return this.isSelfService() && this.entries().some((entry) => !this.canPurchase(entry) || lacksChoice(entry));
  });
  protected readonly sending = submission(null, { isChanged: () => false });
  /** What the user had chosen costs something else now, or is no longer offered. */
  protected readonly hasChanged = signal(false);
  /** What a request has chosen and the club no longer offers. */
  private readonly lost = computed(() => lostChoices(this.entries(), this.task().inscriptions));
  protected readonly notices = computed((): LostChoice[] => {
    if (this.taxErr()) return [{ key: 'module.registrations.tax_error' }];
    const changed = this.hasChanged() ? [{ key: 'module.registrations.payment.prices_changed' }] : [];
    return [...changed, ...this.lost()];
  });
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  /** The stepper of a validation has gone on and taken the focus along, while this one starts over out of sight. */
  private isHandedOn = false;
  /** The user has gone back while the prices were being read again. */
  private isWithdrawn = false;

  constructor() {
    usePage(() => (this.isSignUp() && this.step() !== 'done' ? { stepBack: () => this.goBack() } : null));
    effect(() => {
      if (this.loaded.hasValue() && !this.entries().length && !this.hasChanged()) untracked(() => this.payNothing());
    });
    effect(() => {
      if (!this.entries().length || this.step() === 'done') return;
      const isAtMethods = this.step() === 'methods';
      const inscriptions = idsOf(untracked(this.task));
      const choice = { inscriptions, ...agreementOf(this.allEntries()), isAtMethods, lost: this.lost() };
      const payer = this.payer.info();
      untracked(() => this.chosen.emit({ choice, payer }));
    });
    effect(() => {
      if (this.isPassed() && !this.loaded.isLoading()) untracked(() => void this.finishIfReady());
    });
    // The pressed button leaves with its step, so the keyboard and the screen reader go on from the new one's heading.
    effect(() => {
      const heading = this.heading()?.nativeElement;
      if (heading && this.step() !== 'done' && !this.isHandedOn) this.nextStep.startOn(heading);
    });
  }

  /** Leads back to the prices. An account or card that is being typed stays, and with it the step, which needs it. */
  restart(): void {
    if (!this.payer.hasOpenForm()) this.startOver();
  }

  protected canPurchase({ groups }: PaymentStepEntry): boolean {
    return !groups.some(({ required, blockOnSub }) => required && blockOnSub);
  }

  protected showMethods(): void {
    if (this.isLocked()) return;
    this.isHandedOn = false;
    this.step.set('methods');
    scrollToTop();
  }

  protected async finish(): Promise<void> {
    if (!this.isLocked())
      await this.sending.run(() => this.handOnUnlessChanged(), { default: sendError, unanswered: sendError });
  }

  private async finishIfReady(): Promise<void> {
    if (this.loaded.hasValue() && !this.notices().length && this.isReady()) await this.finish();
    this.isPassed.set(false);
  }

  protected goBack(): void {
    if (this.step() === 'products' || this.task().kind === 'change') return this.left.emit();
    this.startOver();
    scrollToTop();
  }

  /** The club may have changed its prices meanwhile, and nobody must agree to one price and owe another. */
  private async handOnUnlessChanged(): Promise<void> {
    const [seen, task] = [this.allEntries(), this.task()];
    this.isWithdrawn = false;
    if (task.mayFinish && !(await task.mayFinish())) return;
    const agreement = agreementOf(seen);
    const [present, payerChanges] = await Promise.all([
      this.offers.read(task, agreement.purchases),
      this.isSelfService() ? this.payer.changes(this.payments()) : [],
    ]);
    const isLeft = this.destroyRef.destroyed;
    // The office has left its work. A sign-up is sent even if its page has been left.
    if (this.isWithdrawn || (isLeft && !this.isSignUp())) return;
    if (isSameAgreement(agreement, agreementOf(present))) {
      if (!isLeft) await confirmChanges(this.injector, payerChanges);
      return this.handOn(seen);
    }
    // The page alert then says that nothing was sent. Whoever comes back sees what has changed.
    if (isLeft) throw new Error('The prices have changed');
    this.payer.closeAllForms();
    this.loaded.set(present);
    this.hasChanged.set(true);
    if (this.entries().length) this.step.set('products');
    scrollToTop();
  }

  private payNothing(): void {
    this.step.set('done');
    const { inscriptions, submit } = this.task();
    submit(inscriptions.map(() => ({})));
  }

  /** By now, the page may be gone, and with it what it had loaded. */
  private handOn(seen: readonly (PaymentStepEntry | null)[]): void {
    if (!seen.some(Boolean)) return this.payNothing();
    this.hasChanged.set(false);
    const [purchases, paymentInfo] = [seen.map(purchaseOf), this.payer.info()];
    // The user of a validation may return to the step.
    if (this.task().kind === 'validation') {
      this.isHandedOn = true;
      this.startOver();
    } else this.step.set('done');
    this.task().submit(purchases, paymentInfo);
  }

  private startOver(): void {
    this.isWithdrawn = true;
    this.payer.closeAllForms();
    this.step.set('products');
  }

  private async load(task: PaymentTask, abortSignal: AbortSignal): Promise<(PaymentStepEntry | null)[]> {
    const { former, payer } = task;
    const paysOwnWay = this.isSelfService() && this.authService.isLoggedIn();
    const userId = payer.userId ?? (paysOwnWay ? this.authService.getId() : undefined);
    const loadPayer = () => this.payer.load({ ...payer, userId, isOwner: !!payer.userId }, abortSignal);
    const entries = await this.offers.read(task, former?.purchases, loadPayer);
    if (former && sameIds(former.inscriptions, idsOf(task))) {
      const isSame = isSameAgreement(former, agreementOf(entries));
      this.hasChanged.set(!isSame);
      // What has changed must be seen first.
      if (isSame ? former.isAtMethods : !entries.length) this.step.set('methods');
    }
    return entries;
  }
}
