/*
 * Shows one registration's tab: a load state until the price check yields a value, then the tab
 * bar above the router outlet. Which tab bar appears is derived from the registration held under
 * the tab's link id and from the answer of that check. A change to registrations or requests reads
 * the registration again and puts it into the same holder, from which the derived values follow.
 */
import { Component, computed, inject, resource } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorStatus, isSessionEnded } from '@core/requests/api-error';
import { followRecords } from '@core/requests/record-changes';
import type { InscriptionRecord } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { RecordTabBarComponent } from '@layout/table-tabs/record-tab-bar.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { PriceSetup } from '../prices/price-setup.service';
import { hasRequests } from '../stored-registration';
import type { RegistrationName } from '../stored-registration';

/** The tab of one registration. Its views depend on whether it has requests and whether the club can sell. */
@Component({
  selector: 'app-registrations-id',
  imports: [LoadStateComponent, RecordTabBarComponent, RouterOutlet],
  template: `
    @if (!canCreatePrices.hasValue()) {
      <app-load-state [of]="canCreatePrices" />
    } @else {
      <app-record-tab-bar [base]="'./' + params.id" [tabs]="schema()" [params]="params" />
      <router-outlet />
    }
  `,
})
export class RegistrationsIdComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly holder = inject(RegistrationsRequestsService);
  private readonly priceSetup = inject(PriceSetup);
  private readonly tab = injectRecordTab<RegistrationName>();
  private readonly registration = computed(
    () => this.holder.getData(this.tab.link.id) as Partial<InscriptionRecord> | null,
  );

  protected readonly params = { id: this.tab.info.id };
  /**
   * The requests must stay within reach when the books cannot be read, so a failure only hides the price tabs. An ended
   * session is no such failure.
   */
  protected readonly canCreatePrices = resource({
    // An ended session is rejected again, so the resource gets no value and the load state stays.
    // Another failure turns into `false`, which counts as a value, so the tabs appear without
    // prices.
    loader: () =>
      this.priceSetup.canCreatePrices().catch((error) => (isSessionEnded(error) ? Promise.reject(error) : false)),
  });
  /**
   * The template reads this once the check has a value. With requests and a check of `false`, for
   * example, the result is 'navbarInscriptionInfoNoPrices'.
   */
  protected readonly schema = computed(() => {
    const isFrozen = hasRequests(this.registration() ?? {});
    if (this.canCreatePrices.value()) return isFrozen ? 'navbarInscriptionInfo' : 'navbarInscriptionEdit';
    return isFrozen ? 'navbarInscriptionInfoNoPrices' : 'navbarInscriptionEditNoPrices';
  });

  constructor() {
    followRecords(['registration', 'request'], () => this.readAgain());
  }

  private readAgain(): void {
    this.apiInscriptionsService.getInscriptionForm(this.params.id).subscribe({
      // Stored under the id that `registration` reads, as a new object.
      next: (registration) => this.holder.setData({ ...registration }, this.tab.link.id),
      // A 404 drops the tab. Other errors leave the held registration as it was.
      error: (error) => errorStatus(error) === 404 && this.tab.drop(),
    });
  }
}
