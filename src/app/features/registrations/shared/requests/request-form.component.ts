/*
 * Opens the form of a stored request and turns the decisions made in it into a validation, or uses
 * the same form to assign a team. The request yields ids and a mode, these open the form, and the
 * opened form together with the identities starts the payment comparison. On submit, the answers
 * are gathered after fresh checks, then either stored at once or broadcast to the purchase step.
 * Once stored, a request for a team leads on to the team assignment, and any other is finished by
 * the review.
 */
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  resource,
  signal,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { outcomeUnknownKey } from '@core/requests/api-error';
import type { MergedInscriptionData, PayerData, ValidationBody } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { LabelPipe } from '@shared/text/label.pipe';
import { DifferencesComponent } from '../../admin/validation/answers/differences.component';
import { FormLists } from '../../form/form-lists.service';
import { FormOpener } from '../../form/form-opener.service';
import { FormSectionsComponent } from '../../form/form-sections.component';
import { KnownData } from '../../admin/validation/answers/known-data.service';
import {
  inscriptionIdsOf,
  paymentBeside,
  requestIdsOf,
  RequestReview,
} from '../../admin/validation/answers/request-review.service';
import type { FormMode, SignUpForm } from '../../form/sign-up-form';
import { serveTeamDialog } from '../../admin/validation/answers/team-assignment';
import { GlobalInscriptionsService } from '../../schema/global-inscriptions.service';
import { sameIds } from '../../sign-up-address';

/**
 * A missing request and a closed one share a message, since for the office both mean that somebody
 * has dealt with it.
 */
const errorKeys = {
  404: 'module.registrations.already_validated',
  EREQUESTCLOSED: 'module.registrations.already_validated',
  default: 'module.registrations.send_error',
  unanswered: outcomeUnknownKey,
};

/** Shows the office a stored request with its answers, to validate it or to assign its team. */
@Component({
  selector: 'app-request-form',
  imports: [
    AlertsComponent,
    DifferencesComponent,
    FormActionsComponent,
    FormSectionsComponent,
    LabelPipe,
    LoadStateComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  providers: [FormLists, FormOpener, GlobalInscriptionsService, KnownData, RequestReview],
  templateUrl: './request-form.component.html',
  styleUrl: './request-form.component.scss',
})
export class RequestFormComponent {
  private readonly appService = inject(AppService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly known = inject(KnownData);
  private readonly opener = inject(FormOpener);
  private readonly review = inject(RequestReview);

  readonly dataForm = input.required<MergedInscriptionData>();
  readonly teamAssign = input(false, { transform: booleanAttribute });
  /** A validation with prices hands its answers to the purchase step instead of sending them. */
  readonly hasPurchases = input(false, { transform: booleanAttribute });

  /** Asks whether the club still does not know the people whom the validation would create. */
  readonly arePeopleNew = input<() => Promise<boolean>>(() => Promise.resolve(true));

  protected readonly mode = computed((): FormMode => (this.teamAssign() ? 'teamAssign' : 'validation'));
  /**
   * Stays empty when the request itself has no ids, even if its data name inscriptions; the form
   * then isn't opened. Lists that `sameIds` finds equal don't notify dependents, but a replaced
   * `dataForm` still reopens the form, because the params of `opened` read it themselves.
   */
  private readonly inscriptionIds = computed(
    () => (requestIdsOf(this.dataForm()).length ? inscriptionIdsOf(this.dataForm()) : []),
    { equal: sameIds },
  );
  /**
   * Undefined while a team is assigned, which also leaves `applicantId` undefined and keeps both
   * comparisons with known data from running.
   */
  private readonly identities = computed(() => (this.mode() === 'validation' ? this.review.identities() : undefined));
  private readonly applicantId = computed(() => this.identities()?.userId);
  protected readonly opened = resource({
    // Undefined params keep the resource idle. The applicant is among them, so a change of
    // applicant opens the form anew and drops what was typed in the old one.
    params: () => {
      const [mode, inscriptionIds] = [this.mode(), this.inscriptionIds()];
      const applicantId = this.applicantId();
      return inscriptionIds.length ? { mode, inscriptionIds, request: this.dataForm(), applicantId } : undefined;
    },
    // The comparison is awaited before the form is returned, so the template never gets a form
    // whose answers are still being compared. Without an applicant there is nothing to compare
    // with.
    loader: async ({ params: { applicantId, ...opening }, abortSignal }) => {
      const form = await this.opener.open(opening, abortSignal);
      if (applicantId) await this.known.compareAnswers(form, opening.request, applicantId);
      return form;
    },
  });
  /**
   * The check with `hasValue()` turns a load that is running for new params, or has failed, into
   * undefined; reading the value of a failed resource would throw.
   */
  readonly form = computed(() => (this.opened.hasValue() ? this.opened.value() : undefined));
  /** The payment data that would take the place of stored ones. */
  protected readonly payments = resource({
    // Waits for both the form and the identities. The loader's own reads, such as `dataForm` and
    // `hasPurchases`, are not tracked, so a change in those alone doesn't repeat the comparison.
    params: () => {
      const [form, identities] = [this.form(), this.identities()];
      return form && identities && { form, identities };
    },
    loader: ({ params: { form, identities } }) =>
      this.known.comparePayment(form, this.dataForm(), identities, this.ownPayment(form)),
  });
  protected readonly teamPositions = serveTeamDialog(() => (this.teamAssign() ? this.form() : undefined));

  /**
   * Without user data the five labels remain, with undefined values. The birthdate is cut to its
   * day and turned round: "2010-04-09T00:00:00" becomes "2010-04-09", then "09-04-2010".
   */
  protected readonly identity = computed(() => {
    const { firstName, lastName, secondSurname, birthdate, email } = this.dataForm().userData ?? {};
    return [
      { label: 'global.inscription.name', value: firstName },
      { label: 'global.inscription.surname', value: lastName },
      { label: 'global.inscription.second_surname', value: secondSurname },
      { label: 'global.inscription.birthdate', value: birthdate?.slice(0, 10).split('-').reverse().join('-') },
      { label: 'global.inscription.email', value: email },
    ];
  });

  protected readonly isValidated = signal(false);
  protected readonly sending = submission(() => this.form()?.group ?? null);

  constructor() {
    effect(() => {
      // A validation without requests has nothing to show, so its tab is closed. The team
      // assignment is exempt.
      if (!this.inscriptionIds().length && !this.teamAssign()) this.review.closeTab();
    });
  }

  protected async onSubmit(form: SignUpForm): Promise<void> {
    const request = this.dataForm();
    // Read before sending, because the checks in `validationBody` can raise questions that make a
    // complete form invalid. Only in that case are they shown afterwards; a form that was already
    // incomplete doesn't go through `sending` a second time.
    const wasComplete = form.group.valid;
    await this.sending.run(async () => {
      // No body means that a decision is open, so nothing is stored or broadcast. With purchases,
      // the body goes to the next step and `isValidated` stays false.
      const body = await this.validationBody();
      if (!body) return false;
      if (!this.hasPurchases()) return this.validate(request, body);
      return this.appService.broadcast('nextPhaseInscription', { purchase: true, inscriptionData: body });
    }, errorKeys);
    if (wasComplete) this.showQuestions();
  }

  /**
   * Returns what the validation stores: the decisions of the office, on top of what the club knows by now. Returns nothing if
   * that needs another decision.
   */
  async validationBody(): Promise<ValidationBody | undefined> {
    // Callers must wait until the form is open, since the assertion doesn't check it.
    const [form, user] = [this.form()!, this.applicantId()];
    // The first call reads the input, the second runs the function it holds. If that resolves to
    // false, the known data are not followed at all. The answers are read after both waits, so
    // they include changes made to the form meanwhile.
    if (!(await this.arePeopleNew()()) || (user && (await this.known.follow(form, user)))) return undefined;
    const own = this.ownPayment(form);
    const { zaldekForm, auxForm } = form.answers();
    // Order matters: the request's own payment data are spread last and win over form answers of
    // the same name.
    const body = { ...this.review.identities(), zaldekForm: { ...zaldekForm, ...own }, auxForm };
    return this.known.withChosenPayment(form, body, own);
  }

  /** Shows what the office must decide once more. */
  showQuestions(): void {
    // The task returns false without calling anything, so this goes through `sending` but stores
    // nothing.
    if (this.form()?.group.invalid) void this.sending.run(() => false);
  }

  /** Returns the payment data that came with the request for its applicant, and are not asked for by the form. */
  private ownPayment(form: SignUpForm): PayerData {
    // Without a purchase step the result is an empty object, which adds nothing when spread into
    // the body.
    return this.hasPurchases() ? paymentBeside(form.answers().zaldekForm, this.dataForm()) : {};
  }

  private async validate(request: MergedInscriptionData, body: ValidationBody): Promise<void> {
    // A failure here leaves the method at once: no success event, no next step, and the error
    // passes to `sending.run` in `onSubmit`.
    const userId = await this.review.validate(request, body);
    // After a change of tab, the events would reach the validation of somebody else.
    const isShown = !this.destroyRef.destroyed;
    if (isShown) {
      this.isValidated.set(true);
      this.appService.broadcast('success', {});
    }
    // Finishing doesn't depend on the component still being there, whereas the team step is
    // announced only while it is shown.
    if (!request.forTeam) await this.review.finish();
    else if (isShown) this.appService.broadcast('nextPhaseInscription', { teamAssign: true, userId });
  }
}
