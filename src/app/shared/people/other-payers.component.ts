/*
 * Turns each payer into an info notice with their name and, where the reader may open it, a link
 * to that payer's payment data. The notices are computed from the `payers` input, and `pageOf`
 * picks the link for each of them. Without payers the host stays empty and its style hides it.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { OtherPayer } from '@core/pending-charges';
import type { Message } from '@core/requests/api-error';
import { bookkeepingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { AlertsComponent } from '../feedback/alerts/alerts.component';

/** Names those who pay somebody's pending movements with their own data, and leads whoever may change those to them. */
@Component({
  selector: 'app-other-payers',
  imports: [AlertsComponent],
  template: `
    @for (notice of notices(); track $index) {
      <app-alerts type="info" [mensaje]="notice" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    :host(:empty) {
      display: none;
    }
  `,
})
export class OtherPayersComponent {
  private readonly auth = inject(AuthService);

  readonly payers = input.required<readonly OtherPayer[]>();

  protected readonly notices = computed(() =>
    this.payers().map((payer): Message => ({
      text: 'module.registrations.payment.other_payer',
      values: { name: payer.name },
      link: this.pageOf(payer),
      linkText: 'global.title.payment_data',
    })),
  );

  /**
   * The reader's own page is tried first, so bookkeepers who pay themselves get their own settings
   * and not the admin page. Without a username no address can be built, and the notice has no
   * link.
   */
  private pageOf({ id, username }: OtherPayer): string | undefined {
    if (!username) return undefined;
    if (this.auth.isThisUser(id)) return `/user/${username}/settings/payment`;
    return this.auth.hasSomeRole(bookkeepingRoles) ? `/admin/users/edit/${username}/payment` : undefined;
  }
}
