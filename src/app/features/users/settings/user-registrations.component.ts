import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { AppService } from '@core/services/app.service';
import type { AppEvents } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestIdComponent } from '@features/registrations/shared/request-detail/registrations-request-id.component';
import { RegistrationsRequestsComponent } from '@features/registrations/shared/requests/registrations-requests.component';
import { provideEmbeddedScreens, usePage } from '@layout/use-page';
import { usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';

/** The registration requests that a person has made, or one of them in full. */
@Component({
  selector: 'app-user-registrations',
  imports: [PersonHeadingComponent, RegistrationsRequestIdComponent, RegistrationsRequestsComponent],
  providers: [provideEmbeddedScreens()],
  template: `
    <app-person-heading text="global.navbar.navtabs.registrations" />
    @let shown = view();
    @if (shown.type === 'info') {
      <app-registrations-request-id userPage [registrationId]="shown.requestId" [inscriptionId]="shown.inscriptionId" />
    } @else {
      <app-registrations-requests
        [userId]="user.id"
        [hasPermission]="hasPermission"
        [fullHeightTable]="fullHeightTable"
      />
    }
  `,
  styleUrl: '../person/person.scss',
})
export class UserRegistrationsComponent {
  private readonly authService = inject(AuthService);

  protected readonly user = usePersonPage('global.navbar.navtabs.registrations').user;
  protected readonly hasPermission = this.authService.isClubAdministrator() || this.authService.isAccounting();
  protected readonly fullHeightTable = !!inject(ActivatedRoute).snapshot.data['fullHeightTable'];
  protected readonly view = signal<AppEvents['changeView']>({ type: 'list' });

  constructor() {
    inject(AppService).subscribe('changeView', (view) => this.view.set(view));
    // The back button leads from a request to the list, which has the same address.
    const router = inject(Router);
    usePage(() => (this.view().type === 'info' ? { customBackLink: router.url } : null), { evenIfEmbedded: true });
    router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.view.set({ type: 'list' });
    });
  }
}
