/*
 * Asks the accounting service whether the account in `savingId` has a mandate, and shows the
 * club's mail address and a download button once the answer is exactly true. Another account
 * starts the question anew, while the download reads the input at the moment of the click.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { attempt } from '@shared/feedback/attempt';
import { ContactTextComponent } from '@shared/text/contact-text.component';

/** Offers the mandate for direct debits that the club needs signed, if its account has one. A failed read offers nothing. */
@Component({
  selector: 'app-mandate-link',
  imports: [ContactTextComponent, MatButton, TranslatePipe],
  template: `
    @if (hasMandate.hasValue() && hasMandate.value() === true) {
      <p>
        {{ 'module.registrations.payment.sepa_description' | translate }}
        <app-contact-text [text]="clubMail" />
      </p>
      <button matButton type="button" (click)="download()">
        {{ 'module.registrations.payment.download_sepa' | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2) var(--space-4);
    }

    p {
      color: var(--ink-soft);
    }
  `,
})
export class MandateLinkComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  /**
   * Kept for `attempt`, because a click handler runs outside the injection context, where `inject`
   * would throw.
   */
  private readonly injector = inject(Injector);
  /**
   * Read once, when the component is created. A club without data, contact or address gives an
   * empty text.
   */
  protected readonly clubMail = inject(ClubsService).getClubData()?.contact?.email ?? '';

  /** The club's account that collects the debits. */
  readonly savingId = input.required<Id>();

  /**
   * The template has to ask `hasValue()` before `value()`, since reading the value of a resource
   * that has failed throws.
   */
  protected readonly hasMandate = rxResource({
    params: this.savingId,
    stream: ({ params: saving }) => this.apiAccountingService.hasSEPAdDocument(saving),
  });

  protected async download(): Promise<void> {
    const document = this.apiAccountingService.getSEPADocument(this.savingId());
    await attempt(this.injector, document, 'global.state.load_failed');
  }
}
