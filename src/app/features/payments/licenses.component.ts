/*
 * Loads the licences and shows two numbers, one for players and one for coaches. The counting is
 * done here from the full answer, and the load state takes the place of the numbers until they are
 * there.
 */
import { Component, inject, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiUsersService } from '@communications/api-users.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';

/** How many of the club's latest licences are those of players and of coaches. */
@Component({
  selector: 'app-payments-dashboard-licenses',
  imports: [LoadStateComponent, TranslatePipe],
  template: `
    @if (counts.hasValue()) {
      <p>
        <span>{{ 'module.payment.last_licenses' | translate }}</span>&ngsp;
        <span
          >{{ 'global.common.players' | translate }} <strong>{{ counts.value().playerLicenses }}</strong></span
        >&ngsp;
        <span
          >{{ 'global.common.coaches' | translate }} <strong>{{ counts.value().coachLicenses }}</strong></span
        >
      </p>
    } @else {
      <app-load-state size="small" [of]="counts" />
    }
  `,
  styles: `
    p {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2) var(--space-5);
    }
  `,
})
export class PaymentsDashboardLicensesComponent {
  private readonly apiUsersService = inject(ApiUsersService);

  protected readonly counts = resource({
    loader: async () => {
      // An empty answer counts as no licences, so both numbers become 0 instead of the load
      // failing.
      const licences = (await this.apiUsersService.getLicenses()) ?? [];
      // Licences with the roles PLA, PLA and COA give 2 and 1. One with another role code is
      // counted in neither number.
      const count = (code: string) => licences.filter(({ role }) => role.code === code).length;
      return { playerLicenses: count('PLA'), coachLicenses: count('COA') };
    },
  });
}
