/*
 * Gives a role to one person, changes a member number, or sends a request for a role, depending on
 * the dialog data and on whether the viewer administers the club. The loaded sections and seasons
 * determine the choices, and the chosen role determines which of three forms is submitted.
 * Applying first checks the teams and then saves through the member field, the role fields or a
 * request. After a success the roles held in the user service are discarded before the dialog
 * closes with its result.
 */
import { Component, computed, effect, inject, Injector, untracked, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { seasonsResource } from '@communications/seasons-resource';
import { loaded } from '@core/loaded';
import { outcomeUnknownKey } from '@core/requests/api-error';
import { dayOf } from '@core/days/dates';
import { fullNameOf, trimmedNames } from '@core/people';
import { staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { UserService } from '@core/services/user.service';
import { TeamMembersAddUserSharedComponent } from '@features/teams/shared/add-member/team-members-add-user-shared.component';
import { saveWithNotice } from '@shared/dialogs/attempt-with-dialog';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { chosenGone } from '@shared/forms/check-chosen';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { whoIs } from '@shared/people/who';
import { textControl } from '../settings/forms/user-forms';
import type { GivenRole, RolAsignData } from './open-role-dialog';
import { memberForm, MemberNumberComponent } from './member-number.component';
import { RoleFieldsComponent } from './role-fields.component';
import { roleForm } from './role-form';
import { roleChoices } from './role-rules';

/** Who asks for a role cannot see whether the request has arrived, so another try asks first. */
const saveErrors = {
  default: 'module.shared.dialog.info.error-saved-information',
  unanswered: { text: outcomeUnknownKey },
};

/** An administrator gives one person a role here. Anybody else asks the club for the tutor or player role. */
@Component({
  selector: 'app-rol-asign-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    LoadStateComponent,
    FormFields,
    MemberNumberComponent,
    RoleFieldsComponent,
    TeamMembersAddUserSharedComponent,
    TranslatePipe,
  ],
  templateUrl: './rol-asign-dialog.component.html',
  styles: `
    app-alerts {
      display: block;
      margin-bottom: var(--space-3);
    }
  `,
})
export class RolAsignDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly userService = inject(UserService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, GivenRole>>(MatDialogRef);

  protected readonly data = inject<RolAsignData>(MAT_DIALOG_DATA);
  /**
   * If the slot holds nobody, the id is `'-1'` and the person an empty object, so the fields below
   * can be built without a null check.
   */
  protected readonly userId = this.userService.getData(this.data.userPos)?.id ?? '-1';
  private readonly person = this.userService.getData(this.data.userPos) ?? {};
  /** Who gets access to other people's data. */
  protected readonly viewer = whoIs(this.injector, this.person);
  /**
   * Field initialisers run from top to bottom, so this has to stand above `choices` and `fields`,
   * which use it.
   */
  private readonly held = this.data.infoRoles ?? [];
  protected readonly isAdmin = inject(AuthService).isClubAdministrator();
  /**
   * Taken once when the dialog is created, so it does not move on if the dialog stays open past
   * midnight.
   */
  protected readonly today = dayOf(new Date());
  /**
   * Editing comes first: an administrator who changes a member number sees the edit text, not the
   * one for assigning.
   */
  protected readonly verb = this.data.edit
    ? 'global.button.edit_info'
    : this.isAdmin
      ? 'module.shared.rol_assign.assign_rol'
      : 'module.shared.rol_assign.request_rol';

  protected readonly seasons = seasonsResource();
  protected readonly sections = rxResource({ stream: () => this.apiSectionsService.getAllSections() });
  /**
   * Empty until the sections are loaded, because whether the club has any is one of the inputs to
   * the rules.
   */
  protected readonly choices = computed(() => {
    const sections = loaded(this.sections);
    return sections ? roleChoices(this.isAdmin, sections.length > 0, this.held) : [];
  });
  protected readonly fields = roleForm({
    sections: () => loaded(this.sections) ?? [],
    seasons: () => {
      const { all, own } = loaded(this.seasons) ?? {};
      // A season asked for that is in `all` but not in `own` becomes the only one offered. If it
      // is among `own`, cannot be found or was not given, the whole of `own` is offered. Before
      // loading ends the result is undefined.
      const asked = all?.find(({ id }) => id === this.data.season);
      // Between two seasons the page shows one of them, and a new role may belong to either.
      return !asked || own?.some(({ id }) => id === asked.id) ? own : [asked];
    },
    held: this.held,
    isRequest: !this.isAdmin,
  });
  protected readonly role = this.fields.role;
  /**
   * In this case `applyRole` does nothing, since an administrator picks the supervised person
   * instead of describing one in the tutor form.
   */
  protected readonly picksSupervised = computed(() => this.isAdmin && this.role() === 'TUT');
  /** Whom the chosen role lets into the admin area. */
  protected readonly newOfficer = computed(() => {
    const role = this.role();
    return this.isAdmin && role && staffRoles.includes(role) ? this.viewer : '';
  });
  protected readonly isBlocked = this.fields.isBlocked;

  protected readonly memberForm = memberForm();
  /**
   * Undefined while no member number field is rendered. `giveRole` relies on that to tell the two
   * ways of saving apart.
   */
  private readonly membership = viewChild(MemberNumberComponent);
  /**
   * The comparison with `false` matters: without a member field the value is undefined, and then
   * no number is lacking.
   */
  protected readonly lacksNumber = computed(() => this.membership()?.member.isReady() === false);
  protected readonly tutorForm = new FormGroup({
    firstName: textControl('', notBlank),
    lastName: textControl('', notBlank),
    birthdate: textControl(null, Validators.required),
  });
  /**
   * With a roster or without a role it is the group of the role fields. Otherwise TUT uses the
   * tutor form and any other role the member form, so the submission follows the form that belongs
   * to the role.
   */
  protected readonly form = computed<FormGroup>(() =>
    this.fields.roster() || !this.role() ? this.fields.group : this.role() === 'TUT' ? this.tutorForm : this.memberForm,
  );
  protected readonly sending = submission(this.form);

  constructor() {
    const { role } = this.fields.group.controls;
    effect(() => {
      // Read only to make the effect depend on it: when the choices change, as when the sections
      // arrive, the role is reset.
      this.choices();
      // No role is preset, because a single press would give it.
      untracked(() => role.reset({ value: this.data.edit ? 'MEM' : null, disabled: !!this.data.edit }));
    });
    // What was typed for one role does not pass to the next.
    role.valueChanges.subscribe(() => this.tutorForm.reset());
  }

  protected async applyRole(): Promise<void> {
    // Checked here as well, so that nothing is sent whichever way the method is called.
    if (this.isBlocked() || this.picksSupervised()) return;
    const apply = async () => {
      // The teams are checked before anything is saved, and a rejection here skips the save. Both
      // steps belong to one submission, so an error from either is handled by `sending`.
      await this.fields.checkTeams();
      await saveWithNotice(this.injector, this.isAdmin ? this.giveRole() : this.askForRole());
    };
    const person = chosenGone(fullNameOf(this.person));
    // Of a role that is edited, the person may still be there without it.
    if (!(await this.sending.run(apply, this.data.edit ? saveErrors : { ...saveErrors, 404: person }))) return;
    // Discarded before closing, so that whoever waits for the result does not find the earlier
    // roles there.
    this.userService.setUserRoles(null);
    this.dialogRef.close({ saved: true, seasonId: this.fields.seasonId() });
  }

  private giveRole(): unknown {
    // `save()` returns a promise, which is never nullish, so with a member field on screen the
    // right side is not evaluated. Roles are assigned through the fields only when there is no
    // such field.
    return this.membership()?.save() ?? this.fields.assign(this.userId);
  }

  /**
   * A tutor request carries the trimmed details of the supervised person and no team. Any other
   * role is sent as PLA with the first chosen team only, or with an empty string if none is
   * chosen.
   */
  private askForRole(): unknown {
    return this.role() === 'TUT'
      ? this.apiInscriptionsService.requestRol('TUT', trimmedNames(this.tutorForm.value), this.clubId)
      : this.apiInscriptionsService.requestRol('PLA', undefined, this.clubId, this.fields.teamIds().at(0) ?? '');
  }

  /**
   * Reports a save that happened outside `applyRole`. The held roles are discarded even after a
   * failure, but the dialog closes only after a success, once the message has been awaited, and
   * its result then has no season.
   */
  protected async showInfoDialog(saved: boolean): Promise<void> {
    this.userService.setUserRoles(null);
    await openInfoDialog(this.injector, { type: saved ? 'sucess-saved-information' : 'error-saved-information' });
    if (saved) this.dialogRef.close({ saved });
  }
}
