import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import type { UrlTree } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@core/services/auth.service';
import RequestDetailComponent from '@features/registrations/shared/requests/request-detail.component';
import RequestListComponent from '@features/registrations/shared/requests/request-list.component';
import type { OpenedRequest } from '@features/registrations/shared/requests/request-list.component';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { provideEmbeddedScreens, usePage } from '@layout/use-page';
import { isOfAge, usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';

/** The registration requests that a person has made, or one of them in full. */
@Component({
  selector: 'app-user-registrations',
  imports: [PersonHeadingComponent, RequestDetailComponent, RequestListComponent, RouterLink, TranslatePipe],
  providers: [provideEmbeddedScreens()],
  template: `
    <app-person-heading text="global.navbar.navtabs.registrations" />
    @if (request(); as request) {
      <app-registrations-request-id
        userPage
        [registrationId]="request.id"
        [inscriptionId]="request.inscriptionId"
        (closed)="show(null)"
      />
    } @else {
      @if (isOwnOfTutor) {
        <p>
          <a routerLink="../supervised">{{ 'module.user.registrations_of_supervised' | translate }}</a>
        </p>
      }
      @if (mayHaveSignedUpOthers) {
        <p class="soft">{{ 'module.registrations.seen_once_accepted' | translate }}</p>
      }
      <app-registrations-requests
        [userId]="user.id"
        [hasPermission]="hasPermission"
        [fullHeightTable]="fullHeightTable"
        (opened)="show($event)"
      />
    }
  `,
  styleUrl: '../person/person.scss',
})
export default class UserRegistrationsComponent {
  private readonly authService = inject(AuthService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly isInTab = !!inject(RECORD_TAB, { optional: true });

  private readonly person = usePersonPage('global.navbar.navtabs.registrations');
  protected readonly user = this.person.user;
  /** The list has only what is for the person themselves, and parents look here for their children first. */
  protected readonly isOwnOfTutor = this.person.isMe && this.authService.isTutor();
  /** The request for somebody whom the club does not know yet belongs to nobody until the club accepts it. */
  protected readonly mayHaveSignedUpOthers = this.person.isMe && (!this.user.birthdate || isOfAge(this.user.birthdate));
  protected readonly hasPermission = this.authService.isClubAdministrator() || this.authService.isAccounting();
  protected readonly fullHeightTable = !!this.route.snapshot.data['fullHeightTable'];
  private readonly query = toSignal(this.route.queryParamMap, { requireSync: true });
  /** The request that is shown in full. The address names it, so that a step back leads to the list. */
  protected readonly request = computed((): OpenedRequest | null => {
    const [id, inscriptionId] = [this.query().get('request'), this.query().get('inscription')];
    return id && inscriptionId ? { id, inscriptionId } : null;
  });

  constructor() {
    usePage(() => (this.request() ? { customBackLink: this.addressOf(null).toString() } : null), {
      evenIfEmbedded: true,
    });
  }

  /** Without a request, the list is shown. */
  protected show(request: OpenedRequest | null): void {
    // The page of a record tab has no address of its own.
    void this.router.navigateByUrl(this.addressOf(request), { skipLocationChange: this.isInTab });
  }

  private addressOf(request: OpenedRequest | null): UrlTree {
    const queryParams = { request: request?.id ?? null, inscription: request?.inscriptionId ?? null };
    return this.router.createUrlTree([], { relativeTo: this.route, queryParams, queryParamsHandling: 'merge' });
  }
}
