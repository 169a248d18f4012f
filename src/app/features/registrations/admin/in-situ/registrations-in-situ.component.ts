/*
 * Leads the office through a sign-up in one page, where the step shown follows from signals and
 * not from routes. The loader reads the registrations and the users, then either leaves
 * inscriptions empty, so that the options are asked first, or fills it at once. After that a null
 * people shows the choice of persons, and a set one shows the forms. The step is also kept as JSON
 * in the fragment of the router's URL, written before the loader returns, so that the parts drawn
 * afterwards start with it in place.
 */
import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  resource,
  signal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, UserRecord } from '@core/records';
import { TabStorage } from '@core/services/device-storage.service';
import { NextStep } from '@layout/next-step.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { coveredBy, optionIdsOf } from '../../basket/basket-rules';
import type { TitledInscription } from '../../basket/basket-rules';
import { RegistrationBasket } from '../../basket/registration-basket.service';
import { RegistrationPublicWidgetComponent } from '../../basket/registration-public-widget.component';
import RegistrationPublicSelectOptionsComponent from '../../basket/select-options.component';
import { PeopleStepperComponent } from '../../form/people-stepper.component';
import { receivedRequestsPage } from '../../requests/request-actions';
import { RegistrationPublicFormComponent } from '../../form/registration-public-form.component';
import { SignUpSender } from '../../sign-up/sign-up-sender.service';
import { RunningSignUp } from '../../sign-up/running-sign-up.service';
import { scrollToTop } from '../../sign-up/scrolling';
import { signUpState } from '../../sign-up/sign-up-address';
import type { SignUpAddressState } from '../../sign-up/sign-up-address';
import { InSituPeopleComponent } from './in-situ-people.component';
import type { InSituPeople } from './in-situ-people.component';

/** The office signs people up at the counter: the optional registrations, who signs up and who pays, then each form. */
@Component({
  selector: 'app-registrations-in-situ',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    InSituPeopleComponent,
    LoadStateComponent,
    MatButton,
    PeopleStepperComponent,
    RegistrationPublicFormComponent,
    RegistrationPublicSelectOptionsComponent,
    RegistrationPublicWidgetComponent,
    TranslatePipe,
  ],
  // The office's sign-up stays apart from its own family's, and leaves nothing on the counter's computer.
  providers: [RegistrationBasket, RunningSignUp, SignUpSender, { provide: TabStorage, useValue: null }],
  template: `
    @if (!selected || (allUsers.hasValue() && !allUsers.value())) {
      <app-alerts type="warning" mensaje="module.registrations.NOT_FOUND_OR_PRIVATE" />
    } @else if (allUsers.hasValue() && allUsers.value(); as users) {
      @if (!inscriptions().length) {
        <app-registration-public-select-options inSitu (chosen)="begin($event)" />
      } @else if (people(); as people) {
        <div class="person">
          <app-people-stepper [people]="people.currentSupervised" [current]="currentUser()" />
          <app-registration-public-form
            inSitu
            [currentUsers]="people.currentSupervised"
            [activeTutor]="people.currentTutor"
            [isSameUser]="!people.currentTutor"
            [validInscriptionData]="inscriptions()"
            (signedUp)="showNext()"
            (finished)="isSignedUp.set(true)"
          />
          @if (isSignedUp()) {
            <a matButton="outlined" class="on" [appLink]="requestsPage">
              {{ 'module.admin.goto_inscriptions' | translate }}
            </a>
          }
        </div>
      } @else {
        <app-in-situ-people [allUsers]="users" (chosen)="fillFor($event)" />
      }
      <app-registration-public-widget [class.repeated]="!inscriptions().length" />
    } @else {
      <app-load-state [of]="allUsers" />
    }
  `,
  styles: `
    :host {
      display: grid;
      align-items: start;
      gap: var(--space-5);
      grid-template-columns: minmax(0, 1fr);
      max-width: 1200px;
      margin-inline: auto;
      padding-block: var(--space-4);
    }
    /* The choice of options has the same summary at the foot of a small screen. */
    @media (max-width: 959.98px) {
      .repeated {
        display: none;
      }
    }
    .person {
      display: grid;
      gap: var(--space-4);
      grid-template-columns: minmax(0, 1fr);
    }
    .on {
      justify-self: end;
    }
    @media (min-width: 992px) {
      :host:has(> app-registration-public-widget) {
        grid-template-columns: minmax(0, 1fr) 260px;
      }
    }
  `,
})
export default class RegistrationsInSituComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly nextStep = inject(NextStep);
  private readonly router = inject(Router);
  /**
   * Stands above selected because field initialisers run in order and selected reads it.
   */
  private readonly state = signUpState();

  /**
   * Read once, as a plain value. The loader writes a new address state itself, and a signal here
   * could make that write start the loading again.
   */
  protected readonly selected = this.state()?.selected;
  /** Empty while the optional registrations are being chosen. */
  protected readonly inscriptions = signal<TitledInscription[]>([]);
  /**
   * Null until the persons are chosen, and again after begin(). The two linked signals below take
   * it as their source.
   */
  protected readonly people = signal<InSituPeople | null>(null);
  /**
   * Index into currentSupervised. A new choice of people puts it back to 0, so a second round
   * never starts at the position where the first one stopped.
   */
  protected readonly currentUser = linkedSignal({ source: this.people, computation: () => 0 });
  /**
   * Falls back to false with each new choice of people, which also makes the question about
   * unsaved work apply again.
   */
  protected readonly isSignedUp = linkedSignal({ source: this.people, computation: () => false });
  protected readonly requestsPage = receivedRequestsPage;
  /** Null if the registration is gone. */
  protected readonly allUsers = resource({
    // An undefined selected keeps the loader from running at all; the template tests selected
    // first and shows the warning instead of a load state that would not end.
    params: () => this.selected,
    loader: ({ params: selected, abortSignal }) => this.open(selected, abortSignal),
  });

  /**
   * Leaving is questioned only between the choice of people and the finished sign-up. Before that
   * there are no forms to lose, and afterwards the entries are sent.
   */
  constructor() {
    askBeforeLosing(() => !!this.people() && !this.isSignedUp());
  }

  /**
   * Both the options and the people have to fit each other, so new registrations drop the people
   * chosen before. The filled inscriptions then move the template from the options to the choice
   * of persons.
   */
  protected begin(inscriptions: TitledInscription[]): void {
    this.inscriptions.set(inscriptions);
    this.people.set(null);
    this.startOnTop();
  }

  protected fillFor(people: InSituPeople): void {
    this.people.set(people);
    this.startOnTop();
  }

  /**
   * Moves on by one after a person's form is done: with three people the index runs 0, 1, 2. It
   * has no upper limit of its own.
   */
  protected showNext(): void {
    this.currentUser.update((position) => position + 1);
  }

  /**
   * Loads the data and picks the first step. A null result means that no registration was found,
   * which the template tells apart from loading because hasValue() is true for null. If either
   * request fails, the promise rejects and the load state takes over.
   */
  private async open(selected: Id[], abortSignal: AbortSignal): Promise<UserRecord[] | null> {
    const [registrations, users] = await firstValueFrom(
      forkJoin([this.apiInscriptionsService.getInscriptionNewByIds(selected), this.apiUsersService.getUsersAndRoles()]),
    );
    // The signal is not handed to the requests, so they may end after the page is gone. Stopping
    // here keeps a late answer from navigating and from filling the signals.
    abortSignal.throwIfAborted();
    if (!registrations.length) return null;
    // With options to choose, inscriptions stays empty and the template shows the options. The
    // state is written only if the address is not at step 2 already, which spares a navigation to
    // the same place.
    if (optionIdsOf(registrations).length) {
      if (this.state()?.step !== 2) await this.setState({ selected, ids: selected, step: 2 });
      return users;
    }
    // The payment step prices only the listed registrations, so the mandatory children are listed too.
    const covered = coveredBy(registrations);
    // If registration 7 is selected and brings the mandatory child 8, ids becomes [7, 8] while
    // selected stays [7].
    const ids = covered.map(({ id }) => id);
    // Awaited before the users are returned: the template draws the next step only once allUsers
    // has a value, and by then the address holds step 3.
    await this.setState({ inscriptions: ids, ids, selected, step: 3 });
    this.inscriptions.set(covered);
    return users;
  }

  /** The pressed button leaves with its step. Whatever took the focus instead would scroll down to its place. */
  private startOnTop(): void {
    scrollToTop();
    // The heading of the new step exists only after the next render, hence the delay. The injector
    // is passed because this runs from event handlers, outside an injection context. Each step
    // reached this way has to render an h2, since the result is not checked for null.
    afterNextRender(() => this.nextStep.startOn(this.host.querySelector('h2')!), { injector: this.injector });
  }

  /**
   * Replaces the fragment alone, so path and query stay as they are. With skipLocationChange the
   * router takes the new state but the browser's address and history do not, so the back button
   * does not walk through these writes.
   */
  private setState(state: SignUpAddressState): Promise<boolean> {
    const address = this.router.parseUrl(this.router.url);
    address.fragment = JSON.stringify(state);
    return this.router.navigateByUrl(address, { skipLocationChange: true });
  }
}
