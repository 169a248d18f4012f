/*
 * Creates a user from a form and gives them the role read from the URL fragment. onSubmit() checks
 * the age, then takes one of two paths: create() alone, or createLinked(), which wraps create()
 * between a lookup of the page's user and the guardian link. Refusals are thrown as errors inside
 * sending.run(), while an undefined id means that the team dialog was dismissed and ends the
 * attempt quietly. Once there is an id, finish() sends the optional mail, informs the office and
 * leaves the page. Two private fields carry results from the creation into finish() and into a
 * later try.
 */
import { Component, computed, effect, EnvironmentInjector, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import { errorKey, Refused, StillEditing } from '@core/requests/api-error';
import { UnsupportedCharacterError } from '@core/base64-text';
import { latestBirthdate } from '@core/days/dates';
import type { Day, Id } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { UserCreation } from '@features/users/shared/user-creation.service';
import { UserImportCsv } from '@features/users/shared/user-import-csv';
import { usePage } from '@layout/use-page';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showFailure } from '@shared/feedback/attempt';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { goOn } from '@shared/forms/go-on';
import { submission } from '@shared/forms/submission';
import { SurnameFieldsComponent } from '@shared/forms/surname-fields.component';
import { confirmTutor } from '@shared/people/confirm-tutor';
import { openTeamMembersAddDialog } from '../open-dialogs';
import { noTeam } from '../../no-team';
import { typedWearer } from '../shirt-numbers';
import { isAdult, isTeamRole, memberRoleOf, roleCodes, roleWords } from '../../add-member/member-roles';
import type { MemberRole } from '../../add-member/member-roles';

/** The user exists by then, whatever becomes of the mail. */
const mailErrors = {
  401: 'global.validator.expiredToken',
  unanswered: 'module.teams.mail_unknown',
  default: 'module.teams.mail_failed',
};

/** Creates one user and gives them the role named by the URL fragment. */
@Component({
  selector: 'app-team-members-add-new-shared',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    FormActionsComponent,
    FormFields,
    MatButton,
    MatCheckbox,
    RouterLink,
    SurnameFieldsComponent,
  ],
  templateUrl: './team-members-add-new-shared.component.html',
  styleUrl: '../../add-member/add-member.scss',
})
export default class TeamMembersAddNewSharedComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly route = inject(ActivatedRoute);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly userCreation = inject(UserCreation);
  private readonly userService = inject(UserService);

  private readonly fragment = toSignal(this.route.fragment);
  protected readonly role = computed(() => memberRoleOf(this.fragment()));
  /**
   * Falls back to the words for "users" while there is no role, so the key stays well formed until
   * the navigation to the 404 page has happened.
   */
  protected readonly roleKey = computed(() => `module.teams.${roleWords[this.role() ?? 'users']}`);
  protected readonly hasTitle = this.route.snapshot.data['layout'] !== 'admin';
  /** A tutor is of age. */
  protected readonly latestBirthdate = computed(() => latestBirthdate(this.role() === 'tutor' ? 18 : 0));

  /**
   * A number is optional, but if given it must be digits only: 7 passes, -1 and 1.5 do not. The
   * notification box starts disabled, and a disabled control is missing from form.value though
   * present in getRawValue(); finish() relies on that difference.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    firstName: requiredText(),
    lastName: requiredText(),
    secondSurname: [''],
    birthdate: [null as Day | null],
    email: ['', FormValidators.email],
    number: [null as number | null, Validators.pattern(/^\d+$/)],
    notification: [{ value: false, disabled: true }],
    clubNotificationsResponsibleAll: [false],
    dataPrivacyAll: [false],
  });
  /** The office chooses the team only when the form is sent. */
  protected readonly wearer = typedWearer(this.form.controls.number, () =>
    this.role() === 'players' ? this.teamService.getTeamId() : undefined,
  );
  protected readonly sending = submission(this.form);
  protected readonly mailSent = signal(false);

  /** Set when a player, coach or coordinator is created without a team, which the lists of these roles leave out. */
  private isWithoutTeam = false;
  /** Set when the user exists but their guardian link failed, so that another try does not create them twice. */
  private unlinkedId?: Id;

  constructor() {
    usePage({ rightIcon: null, rightLink: null, bottomBar: false });
    const { birthdate, email, notification } = this.form.controls;
    // Runs again whenever the fragment changes the role on the same page, which is why the
    // validator is also removed. Adding or removing a validator does not recheck the control by
    // itself, so updateValueAndValidity() has to follow; otherwise an empty birthdate would keep
    // its old validity.
    effect(() => {
      if (!this.role()) void this.globalVars.navigate('/404');
      if (this.role() === 'tutelado') birthdate.addValidators(Validators.required);
      else birthdate.removeValidators(Validators.required);
      birthdate.updateValueAndValidity();
    });
    // Clearing the address also unticks the box, so a tick made earlier cannot ask for a mail to a
    // user who has no address.
    email.valueChanges.pipe(takeUntilDestroyed()).subscribe((address) => {
      if (address) notification.enable();
      else notification.reset({ value: false, disabled: true });
    });
  }

  /**
   * The age check comes before any request, so a supervised user born on 1990-01-01 is refused
   * with nothing created. Errors thrown inside run() end the attempt before finish().
   */
  protected async onSubmit(role: MemberRole): Promise<void> {
    await this.sending.run(async () => {
      if (role === 'tutelado' && isAdult(this.form.value.birthdate)) {
        throw new Refused('module.teams.supervised_too_old');
      }
      const userId = role === 'tutor' || role === 'tutelado' ? await this.createLinked(role) : await this.create(role);
      if (userId) await this.finish(userId);
    });
  }

  /** Returns the new user's id, or nothing if the team dialog was dismissed. */
  private async create(role: MemberRole): Promise<Id | undefined> {
    // Encoding comes first, so an unsupported character is reported before the office is asked to
    // choose a team.
    const csv = this.encode();
    const teamId = await this.teamFor(role);
    if (!teamId) return undefined;
    // Stays false for roles that belong to no team, although teamFor() returns noTeam for them
    // too. Only a team role without a team gets the extra text in finish().
    this.isWithoutTeam = isTeamRole(role) && teamId === noTeam;
    const { clubNotificationsResponsibleAll, dataPrivacyAll } = this.form.getRawValue();
    const consents = { clubNotificationsResponsibleAll, dataPrivacyAll };
    const outcome = await this.userCreation.create(csv, consents, roleCodes[role], teamId);
    // The outcome may lack a user without an error having been thrown. Turning that into a refusal
    // keeps the callers from going on without an id.
    if (!outcome.user) throw new Refused(outcome.refusal ?? 'global.state.action_failed');
    return outcome.user.id;
  }

  /** The page's user is looked up first, so that nobody is created who could not be linked. */
  private async createLinked(role: 'tutor' | 'tutelado'): Promise<Id | undefined> {
    const username = this.userService.getUsername() ?? '';
    const users = await firstValueFrom(this.apiUsersService.getPublicUserInfo(username));
    // The response is searched for the exact username, as it can contain other people.
    const pageUser = users.find((user) => user.username === username);
    if (!pageUser) throw new Error(`Nobody is called ${username}`);
    // A page user whose birthdate is unknown is let through; only a known adult is refused.
    if (role === 'tutor' && pageUser.birthdate && isAdult(pageUser.birthdate)) {
      throw new Refused('module.shared.request.supervised_of_age');
    }
    const { firstName, lastName, secondSurname, birthdate, email } = this.form.getRawValue();
    const access = { viewer: { firstName, lastName, secondSurname, birthdate, email }, person: pageUser };
    // Declining throws before create() is reached, so no tutor exists after a "no".
    if (role === 'tutor' && !(await confirmTutor(this.injector, access, true))) throw new StillEditing();
    // Assigned before the link is attempted. If user 9 is created and linking to 7 fails, the next
    // try finds 9 here and skips create(). A dismissed dialog returns undefined, which leaves the
    // field unset, so the next try does create.
    const userId = (this.unlinkedId ??= await this.create(role));
    if (!userId) return undefined;
    // The tutor's id goes first. With page user 7 and new user 9, a new tutor gives the pair 9, 7
    // and a new supervised user gives 7, 9.
    const [tutor, supervised] = role === 'tutor' ? [userId, pageUser.id] : [pageUser.id, userId];
    await firstValueFrom(this.apiUsersService.linkTutor(tutor, supervised));
    return userId;
  }

  /**
   * Uses the team already held without asking, and opens the dialog if a team role has none.
   * Continuing without a team yields "-1", a non-empty string that create() accepts as an answer;
   * undefined is left to mean that the dialog was dismissed.
   */
  private async teamFor(role: MemberRole): Promise<Id | undefined> {
    if (!isTeamRole(role)) return noTeam;
    const held = this.teamService.getTeamId() || noTeam;
    return held === noTeam ? (await openTeamMembersAddDialog(this.injector, { rol: role }))?.team : held;
  }

  /**
   * Replaces only the unsupported character error, putting its parameters into a translated
   * refusal. Other errors pass through unchanged.
   */
  private encode(): string {
    try {
      return UserImportCsv.encodeUser('member', this.form.getRawValue());
    } catch (error) {
      if (!(error instanceof UnsupportedCharacterError)) throw error;
      throw new Refused(this.translate.instant('module.teams.unsupported_character', error.params));
    }
  }

  /**
   * The mail is started but not awaited, so a slow mail request delays neither the dialog nor the
   * navigation. The page is left only after the dialog has closed.
   */
  private async finish(userId: Id): Promise<void> {
    // form.value leaves out the disabled box, so this is undefined when no address was entered.
    if (this.form.value.notification) this.sendMail(userId);
    const list = this.translate.instant('global.common.users');
    const details = this.isWithoutTeam
      ? this.translate.instant('module.teams.added_without_team', { list })
      : undefined;
    await openInfoDialog(this.injector, { type: 'sucess-registration-users', details });
    // No list has been left if the page was opened by its address.
    await goOn(this.injector, this.teamService.getUrl() || '/admin/users/database');
  }

  /** The response may come after this page has been left, so a failure goes to the page alert. */
  private sendMail(userId: Id): void {
    // Fetched before the request, while the component still exists, for use in an error callback
    // that may run after it is gone.
    const root = this.injector.get(EnvironmentInjector);
    // The subscription is not tied to the component's lifetime, so leaving the page neither
    // cancels the request nor hides its failure.
    this.apiUsersService.sendMailRegistration({ ids: [userId] }).subscribe({
      next: () => this.mailSent.set(true),
      error: (error) => showFailure(root, errorKey(error, mailErrors)),
    });
  }
}
