/*
 * Places Stripe's card entry in the page and turns what is typed there into a payment method for
 * Payer to store. The first render starts the resource, whose loader waits for the kit and then
 * creates the entry. From then on the entry's change events keep the completeness flag and the
 * shown problem up to date, and saving relies on both. No value means that the entry is loading or
 * has failed, null that it is unavailable.
 */
import { afterNextRender, Component, DestroyRef, inject, output, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { StripeCardElement } from '@stripe/stripe-js';
import type { CardRecord } from '@communications/api-payment.service';
import { StripeService } from '@communications/stripe.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { Payer } from './payer.service';

const incomplete = 'global.validator.fill_all';
/**
 * Stands in when Stripe gives no message of its own, and when Payer does not accept the card.
 */
const refused = 'module.registrations.payment.card_refused';

/** Adds or changes the payer's card. Its number is typed into the card processor's own entry and never seen here. */
@Component({
  selector: 'app-card-form',
  imports: [AlertsComponent, FormActionsComponent, LoadStateComponent, MatButton, TranslatePipe],
  template: `
    <form class="form-stack" (submit)="$event.preventDefault(); save()">
      <div
        id="stripe-form"
        role="group"
        [attr.aria-label]="'module.registrations.payment.stripe_data' | translate"
      ></div>
      @if (!entry.hasValue()) {
        <app-load-state size="small" [of]="entry" />
      } @else if (!entry.value()) {
        <app-alerts type="warning" mensaje="module.registrations.payment.card_unavailable" />
      }
      <p class="field-error" role="alert">{{ problem() | translate }}</p>
      <app-form-actions
        verb="global.common.save"
        [submission]="sending"
        [disabled]="!entry.hasValue() || !entry.value()"
      >
        <button
          matButton="outlined"
          type="button"
          [disabled]="!payer.hasData('STR') || sending.busy()"
          (click)="cancelled.emit()"
        >
          {{ 'global.common.cancel' | translate }}
        </button>
      </app-form-actions>
    </form>
  `,
  styles: `
    #stripe-form:not(:empty) {
      padding: var(--space-3);
      border: 1px solid var(--ink-soft);
      border-radius: 4px;
      background: var(--surface);
    }
  `,
})
export class CardFormComponent {
  private readonly stripeService = inject(StripeService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly payer = inject(Payer);

  readonly cancelled = output();

  /**
   * The entry needs its container in the page. While this is false, the resource's params are
   * undefined, which keeps its loader from running.
   */
  private readonly isDrawn = signal(false);
  /**
   * A plain field is enough, because only save reads it and the template does not depend on it.
   */
  private isComplete = false;
  /** Null if the club has no key for the card processor. */
  protected readonly entry = resource({ params: () => this.isDrawn() || undefined, loader: () => this.mount() });
  /**
   * Holds either a translation key or a text from Stripe. The translate pipe gives back a text it
   * has no key for, so both can be shown the same way.
   */
  protected readonly problem = signal('');
  protected readonly sending = submission();

  constructor() {
    afterNextRender(() => this.isDrawn.set(true));
    // The card entry has no Angular control to mark as touched, so a reminder sets the message
    // directly.
    this.payer.reminders.pipe(takeUntilDestroyed()).subscribe((code) => {
      if (code === 'STR') this.problem.set(incomplete);
    });
  }

  protected async save(): Promise<void> {
    // Asks hasValue first, since reading the value of a resource that failed to load can throw.
    const entry = this.entry.hasValue() && this.entry.value();
    if (!entry) return;
    // A message already shown, such as Stripe's about a wrong number, says more than the general
    // one and stays.
    if (!this.isComplete) return this.problem.update((shown) => shown || incomplete);
    this.problem.set('');
    // Both calls run inside one submission, so cancelling stays disabled until the card has been
    // stored or refused.
    await this.sending.run(async () => {
      const result = await this.stripeService.createPaymentMethod(entry);
      // The error may be just true, or an object whose message is empty; both fall back to the
      // general text. Payer is asked to store the card only if there is no error.
      if (result.error) this.problem.set((result.error !== true && result.error.message) || refused);
      else if (!(await this.payer.saveCard(result.paymentMethod as unknown as CardRecord))) this.problem.set(refused);
    });
  }

  private async mount(): Promise<StripeCardElement | null> {
    // The form may be closed while the kit loads, and another one opened under the same id.
    await this.stripeService.getStripe();
    if (this.destroyRef.destroyed) return null;
    const entry = await this.stripeService.createCardForm('#stripe-form', { base: 'full-width-form' });
    // Null makes the template show a warning and keeps saving disabled, whereas a loader that
    // throws would leave the resource without a value.
    if ('error' in entry) return null;
    // Stripe made this element, so Angular does not dispose of it along with the view.
    this.destroyRef.onDestroy(() => entry.destroy());
    // A change without an error also clears a reminder or an earlier refusal as soon as the payer
    // types again.
    entry.on('change', ({ complete, error }) => {
      this.isComplete = complete;
      this.problem.set(error?.message ?? '');
    });
    return entry;
  }
}
