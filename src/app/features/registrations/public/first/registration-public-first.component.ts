/*
 * Settles the applicant in one of two ways: a signed-in user's id, or personal data typed into a
 * form and kept in RunningSignUp. The form is built from the answer to a request for the
 * registrations named in the address, so it exists only once that answer is in. Both ways end in
 * goInscription, which writes the next page's state into the URL fragment and navigates.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ConsentTextComponent } from '@shared/forms/consent-text.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { RunningSignUp } from '../../sign-up/running-sign-up.service';
import { signUpPages, signUpState } from '../../sign-up/sign-up-address';
import { PersonFieldsComponent, personForm, personOf } from '../../form/person-fields.component';
import type { PersonForm } from '../../form/person-fields.component';
import { secondPageState } from '../sign-up-guards';
import { SignInFormComponent } from './sign-in-form.component';

/** Settles who the applicant is: a user who signs in, or a new person. It creates no account and sends no sign-up. */
@Component({
  selector: 'app-registration-public-first',
  imports: [
    AlertsComponent,
    ConsentTextComponent,
    FormActionsComponent,
    LoadStateComponent,
    MatCheckbox,
    PersonFieldsComponent,
    ReactiveFormsModule,
    SignInFormComponent,
    TranslatePipe,
  ],
  templateUrl: './registration-public-first.component.html',
  styleUrl: './registration-public-first.component.scss',
})
export default class RegistrationPublicFirstComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly running = inject(RunningSignUp);
  private readonly state = signUpState();
  protected readonly sessionExpiry = inject(SessionExpiry);

  protected readonly clubName = computed(() => this.clubsService.getClubPublicName());
  /** Someone who comes back from the second page finds what they typed. */
  protected readonly firstRequest = rxResource({
    // Undefined while the address holds no state, and the resource then stays idle and sends no
    // request. Other ids load again and build a new form.
    params: () => this.state()?.ids,
    // The record is read when the answer arrives, not in params, so a later introduce does not
    // rebuild the form under the user.
    stream: ({ params: ids }) =>
      this.apiInscriptionsService
        .getInscriptionGenderActive(ids)
        .pipe(map((hasGender) => personForm(this.running.record().newApplicant ?? {}, !!hasGender))),
  });
  protected readonly clubNotificationsPermission = new FormControl(
    !!this.running.record().newApplicant?.clubsNotifications,
    { nonNullable: true },
  );
  /**
   * The form comes late, so submission gets a function that yields null until then. hasValue is
   * asked first because value() throws once the request has failed.
   */
  protected readonly sending = submission(() => (this.firstRequest.hasValue() ? this.firstRequest.value() : null));

  constructor() {
    usePage({ title: 'global.title.inscription' });
  }

  protected async onRegister(form: PersonForm): Promise<void> {
    await this.sending.run(() => {
      const clubsNotifications = this.clubNotificationsPermission.value;
      // Must come before the navigation, because the second page reads newApplicant from the
      // record. The spread stands first, so the empty birthplace and the separate checkbox win
      // over whatever personOf returns.
      this.running.introduce({ ...personOf(form), birthplace: '', clubsNotifications });
      return this.goInscription();
    }, 'global.state.load_failed');
  }

  /** Opens the form. For a signed-in user the first page is of no use, so it then leaves the history. */
  protected goInscription(userId?: Id): Promise<boolean> {
    // Nobody misses what they typed for people without an account before they signed in.
    if (userId && this.firstRequest.hasValue()) this.firstRequest.value().markAsPristine();
    const fragment = JSON.stringify(secondPageState(this.state() ?? {}, userId));
    // Without a user id the entry stays in the history, so the back button returns to the typed
    // data.
    return this.globalVars.navigate(signUpPages.second, { fragment, replaceUrl: !!userId });
  }
}
