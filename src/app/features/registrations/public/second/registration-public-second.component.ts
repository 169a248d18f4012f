/*
 * Loads the rules, the applicant and the people in their care for the registrations in the
 * address, then leads through the forms one person at a time. The linked signals start from the
 * record that RunningSignUp keeps, so a reload resumes the former choice, and each new choice is
 * written to both the signal and the record. currentUser is a position in supervisedSelected, and
 * phase tells how far that person has come; showNext moves the position on and returns the phase
 * to filling.
 */
import { Location } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  resource,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { Applicant, Id, Me } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { NextStep } from '@layout/next-step.service';
import { PageTitle } from '@layout/page-title.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { EligibilityService } from '../../eligibility/eligibility.service';
import { isOfAge } from '../../form/tutors';
import { RegistrationPublicFormComponent } from '../../form/registration-public-form.component';
import { RunningSignUp } from '../../sign-up/running-sign-up.service';
import { signUpPages, signUpState } from '../../sign-up/sign-up-address';
import { PeopleStepperComponent } from '../../form/people-stepper.component';
import { RefusalComponent } from './refusal.component';
import { SupervisedPickerComponent } from './supervised-picker.component';

/**
 * The keys are also the type of phase, so a new phase needs a title here.
 */
const titles = {
  filling: 'global.title.my_inscription',
  paying: 'global.title.payment_config',
  done: 'module.registrations.request_success',
};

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
export default class RegistrationPublicSecondComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly eligibility = inject(EligibilityService);
  private readonly nextStep = inject(NextStep);
  private readonly globalVars = inject(GlobalVars);
  private readonly location = inject(Location);
  private readonly running = inject(RunningSignUp);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly state = signUpState();

  protected readonly listPage = signUpPages.list;
  protected readonly loaded = resource({
    // Undefined while the address holds no state, and load is then not called.
    params: () => this.state()?.inscriptions,
    loader: ({ params }) => this.load(params),
  });
  protected readonly signUp = computed(() => (this.loaded.hasValue() ? this.loaded.value() : undefined));

  /**
   * A former answer wins, even false, since ?? passes over only null and undefined. Without one,
   * an adult with two people in their care starts with false, while an adult with none, or a
   * minor, starts with true.
   */
  protected readonly forMyself = linkedSignal(
    () => this.signUp()?.former.forMyself ?? !(this.signUp()?.ageMajority && this.signUp()?.supervised.length),
  );
  /** The people in the applicant's care, once they have been chosen. */
  protected readonly supervisedSelected = linkedSignal(() => this.signUp()?.former.people ?? null);
  /**
   * Starts after those already sent: with three people of whom one has been sent, the position is
   * 1, the second person. This relies on people being sent in the order of the list.
   */
  protected readonly currentUser = linkedSignal(() => this.countSent(this.supervisedSelected() ?? []));
  protected readonly phase = linkedSignal({
    source: this.signUp,
    computation: (): keyof typeof titles => 'filling',
  });
  /** Whose prices are being chosen, if it is not the applicant. */
  protected readonly buyerName = computed(() =>
    this.phase() === 'paying' ? fullNameOf(this.supervisedSelected()?.[this.currentUser()]?.userData ?? {}) : '',
  );
  private readonly question = viewChild<ElementRef<HTMLElement>>('question');

  constructor() {
    // What a visitor has typed outlasts a reload, unless somebody has signed in beside it.
    askBeforeLosing(() => !!this.running.record().newApplicant && !!this.authService.otherSession());
    // There is a way back to the choice of people only while a form is being filled in, not while
    // paying or when done.
    usePage(() => ({
      title: 'global.title.inscription',
      stepBack: this.supervisedSelected() && this.phase() === 'filling' ? () => this.choosePeople(null) : null,
    }));
    inject(PageTitle).addPart(() => titles[this.phase()]);
  }

  protected showNext(): void {
    // The position is not checked against the number of people, so call this only while somebody
    // is left.
    this.phase.set('filling');
    this.currentUser.update((position) => position + 1);
  }

  protected chooseMyself(forMyself: boolean): void {
    this.forMyself.set(forMyself);
    this.running.update({ forMyself });
  }

  /** Null leads back to the choice. What has been typed for somebody is kept. */
  protected choosePeople(people: readonly Applicant[] | null): void {
    // Null is recorded too, so a reload after stepping back shows the choice again.
    this.running.update({ people });
    // currentUser is linked to this signal, so a new choice also works out anew whose turn it is.
    this.supervisedSelected.set(people);
    // The form's heading tells whose turn it is.
    afterNextRender(
      () => {
        // Looked up after the render, because the form or the question only then stands in the
        // page. With no form heading there, the question is used.
        const heading = this.host.querySelector<HTMLElement>('h2.start') ?? this.question()?.nativeElement;
        if (heading) this.nextStep.startOn(heading);
      },
      { injector: this.injector },
    );
  }

  /** A reload must not offer again what has been sent, so this entry of the history now leads to the list. */
  protected finish(): void {
    this.phase.set('done');
    // Changes the address without navigating, so the confirmation stays on screen. The entry's
    // state is handed back because the router keeps its navigation id in it.
    this.location.replaceState(this.globalVars.setLanguageInUrl(this.listPage), '', this.location.getState());
  }

  private countSent(people: readonly Applicant[]): number {
    // Untracked, so that a person being sent does not move currentUser by itself. Only showNext or
    // a new choice of people does.
    return untracked(() => people.filter((person) => this.running.isSent(person, this.state()?.inscriptions ?? [])))
      .length;
  }

  private async load(ids: Id[]) {
    const former = this.running.begin(ids);
    const me = this.authService.isLoggedIn() ? this.authService.getMe() : undefined;
    // Without an account the applicant has no id and consists of what was typed on the first page,
    // or of nothing.
    const applicant = me ? applicantOf(me) : { userData: former.newApplicant ?? {} };
    // Both requests run at once, and if either fails the whole resource fails. Someone without an
    // account has nobody in their care.
    const [rules, supervised] = await Promise.all([
      this.eligibility.load(ids),
      me ? firstValueFrom(this.apiUsersService.getSupervisedUsers(me.id, true)) : [],
    ]);
    // Age and rules are checked against the full user where there is one, because applicantOf
    // keeps only the id, names and e-mail address.
    return {
      former,
      rules,
      supervised,
      applicant,
      alone: [applicant],
      ageMajority: isOfAge(applicant, me),
      whyIsNotValid: this.eligibility.checkUser(rules, me ?? applicant).why,
    };
  }
}

function applicantOf({ id, firstName, lastName, secondSurname, email }: Me): Applicant {
  return { id, userData: { firstName, lastName, secondSurname, email: emailOf({ email }) } };
}
