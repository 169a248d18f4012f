import { Location } from '@angular/common';
import { Component, computed, inject, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf, yearsBetween } from '@core/dates';
import { emailOf } from '@core/people';
import type { Applicant, Id, Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RegistrationBasket } from '../../basket/registration-basket.service';
import { EligibilityService } from '../../eligibility/eligibility.service';
import { RegistrationPublicFormComponent } from '../../shared/form/registration-public-form.component';
import { signUpPages, signUpState } from '../../sign-up-address';
import { NewApplicant } from '../new-applicant.service';
import { PeopleStepperComponent } from '../../people-stepper.component';
import { RefusalComponent } from './refusal.component';
import { SupervisedPickerComponent } from './supervised-picker.component';

/** Settles who is signed up, the applicant or people in their care, and shows the form for each of them in turn. */
@Component({
  selector: 'app-registration-public-second',
  imports: [
    AppLinkDirective,
    LoadStateComponent,
    MatButton,
    MatRadioButton,
    MatRadioGroup,
    PeopleStepperComponent,
    RefusalComponent,
    RegistrationPublicFormComponent,
    SupervisedPickerComponent,
    TranslatePipe,
  ],
  templateUrl: './registration-public-second.component.html',
  styleUrl: './registration-public-second.component.scss',
})
export class RegistrationPublicSecondComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly basket = inject(RegistrationBasket);
  private readonly eligibility = inject(EligibilityService);
  private readonly globalVars = inject(GlobalVars);
  private readonly location = inject(Location);
  private readonly newApplicant = inject(NewApplicant);
  private readonly state = signUpState();

  protected readonly listPage = signUpPages.list;
  protected readonly loaded = resource({
    params: () => this.state()?.inscriptions,
    loader: ({ params }) => this.load(params),
  });
  protected readonly signUp = computed(() => (this.loaded.hasValue() ? this.loaded.value() : undefined));

  protected readonly forMyself = linkedSignal(() => !(this.signUp()?.ageMajority && this.signUp()?.supervised.length));
  /** The people in the applicant's care, once they have been chosen. */
  protected readonly supervisedSelected = this.perSignUp<Applicant[] | null>(null);
  protected readonly currentUser = this.perSignUp(0);
  protected readonly phase = this.perSignUp<'filling' | 'paying' | 'done'>('filling');

  constructor() {
    usePage({ title: 'global.title.inscription' });
    const appService = inject(AppService);
    appService.subscribe('configPaymentData', ({ value }) => this.phase.set(value ? 'paying' : 'filling'));
    appService.subscribe('nextUser', () => {
      this.phase.set('filling');
      this.currentUser.update((position) => position + 1);
    });
    appService.subscribe('success', () => this.finish());
  }

  /** A reload must not offer again what has been sent, so this entry of the history now leads to the list. */
  private finish(): void {
    this.phase.set('done');
    this.basket.empty();
    this.newApplicant.set(null);
    this.location.replaceState(this.globalVars.setLanguageInUrl(this.listPage), '', this.location.getState());
  }

  /** Returns a signal that starts again when the URL names another sign-up. */
  private perSignUp<T>(first: T) {
    return linkedSignal({ source: this.signUp, computation: (): T => first });
  }

  private async load(ids: Id[]) {
    const me = this.authService.isLoggedIn() ? this.authService.getMe() : undefined;
    const applicant = me ? applicantOf(me) : { userData: this.newApplicant.get() ?? {} };
    const [rules, supervised] = await Promise.all([
      this.eligibility.load(ids),
      me ? firstValueFrom(this.apiUsersService.getSupervisedUsers(me.id, true)) : [],
    ]);
    const birthdate = applicant.userData?.birthdate;
    return {
      rules,
      supervised,
      applicant,
      alone: [applicant],
      ageMajority: me ? this.authService.isAdult() : !!birthdate && yearsBetween(birthdate, dayOf(new Date())) >= 18,
      whyIsNotValid: this.eligibility.checkUser(rules, me ?? applicant).why,
    };
  }
}

function applicantOf({ id, firstName, lastName, secondSurname, email }: Me): Applicant {
  return { id, userData: { firstName, lastName, secondSurname, email: emailOf({ email }) } };
}
