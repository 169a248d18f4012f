import { Component, computed, inject, resource } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import type { InscriptionRecord } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { RecordTabBarComponent } from '@layout/table-tabs/record-tab-bar.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { PriceSetup } from '../prices/price-setup.service';
import { hasRequests } from '../stored-registration';
import type { RegistrationName } from '../stored-registration';

/** The tab of one registration. Its views depend on whether it has requests and whether the club can sell. */
@Component({
  selector: 'app-registrations-id',
  imports: [RecordTabBarComponent, RouterOutlet, SpinnerComponent],
  template: `
    @if (canCreatePrices.isLoading()) {
      <app-spinner />
    } @else {
      <app-record-tab-bar [base]="'./' + params.id" [tabs]="schema()" [params]="params" />
      <router-outlet />
    }
  `,
})
export class RegistrationsIdComponent {
  private readonly priceSetup = inject(PriceSetup);
  private readonly tab = injectRecordTab<RegistrationName>();
  private readonly registration = inject(RegistrationsRequestsService).getData(this.tab.link.id);

  protected readonly params = { id: this.tab.info.id };
  /** The requests must stay within reach when the books cannot be read, so a failure only hides the price tabs. */
  protected readonly canCreatePrices = resource({ loader: () => this.priceSetup.canCreatePrices().catch(() => false) });
  protected readonly schema = computed(() => {
    const isFrozen = hasRequests((this.registration ?? {}) as Partial<InscriptionRecord>);
    if (this.canCreatePrices.value()) return isFrozen ? 'navbarInscriptionInfo' : 'navbarInscriptionEdit';
    return isFrozen ? 'navbarInscriptionInfoNoPrices' : 'navbarInscriptionEditNoPrices';
  });
}
