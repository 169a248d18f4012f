/*
 * Asks for a role, a season and, for a team role, the teams, and then gives that role to all the
 * chosen users. The season and the form feed each other: a new role resets the season, and the
 * season decides which teams the form loads. `assign` checks the form, asks for confirmation,
 * makes sure that the teams still exist and sends the request through `saveForUsers`. The dialog
 * closes with true only once that has gone through.
 */
import { Component, computed, inject, Injector, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { concat, defer } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonForNew, seasonOf, seasonsResource } from '@communications/seasons-resource';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { assignableRoles, changesRoster, staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { UserService } from '@core/services/user.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { selectedText } from '@shared/feedback/done-rows';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { listNames } from '@shared/text/list-names';
import { whoIs } from '@shared/people/who';
import { saveForUsers } from '../save-for-users';
import type { RoleAssignData } from './assignable-roles';
import { RoleFieldsComponent } from './role-fields.component';
import { roleForm } from './role-form';
import type { RoleForm } from './role-form';

/** Gives one role to several users with a single request. */
@Component({
  selector: 'app-user-list-rol-asign-dialog',
  imports: [DialogFrameComponent, FormFields, MatOption, MatSelect, RoleFieldsComponent],
  templateUrl: './user-list-rol-asign-dialog.component.html',
})
export class UserListRolAsignDialogComponent {
  private readonly userService = inject(UserService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  private readonly data = inject<RoleAssignData>(MAT_DIALOG_DATA);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly clubSections = inject(ClubsService).getClubData()?.section ?? [];

  protected readonly title = this.data.onlyPlayer ? 'module.teams.assign_team' : 'module.shared.rol_assign.assign_rol';
  /**
   * With `onlyPlayer` there is nothing to choose, because the form below is fixed to PLA.
   */
  protected readonly roles = this.data.onlyPlayer
    ? []
    : assignableRoles(this.authService.isAdministrator()).map((code) => ({ code }));
  /** Coordinators choose among their own teams, and would find none in the other sections. */
  protected readonly ownTeams = rxResource({
    // Undefined keeps the resource idle, so no request is sent for administrators or when only
    // players are assigned. `sections` takes that idle state to mean that no limit applies.
    params: () => (this.data.onlyPlayer || this.authService.isAdministrator() ? undefined : this.authService.getId()),
    stream: ({ params }) => this.apiTeamsService.getClubTeamsByUser(params),
  });
  private readonly sections = computed(() => {
    if (this.ownTeams.status() === 'idle') return this.clubSections;
    // Until the teams have arrived the list is empty, and so no section is offered. With sections
    // 1, 2 and 3 and led teams only in section 2, just section 2 remains.
    const led = (loaded(this.ownTeams) ?? []).filter(({ team }) => changesRoster(this.authService, team.id));
    return this.clubSections.filter(({ id }) => led.some(({ team }) => team.sectionId === id));
  });
  protected readonly form: RoleForm = roleForm({
    role: this.data.onlyPlayer ? 'PLA' : undefined,
    sections: this.sections,
    // `season` is declared further down and itself reads the form's role. This works because both
    // are read inside functions, after all fields exist. A missing season gives an empty list, for
    // which the form loads no teams.
    seasons: () => [this.season() ?? []].flat(),
  });
  protected readonly sending = submission(this.form.group);

  protected readonly seasons = seasonsResource();
  protected readonly seasonList = computed(() => loaded(this.seasons)?.all ?? []);
  /** Every role starts from the same season. */
  protected readonly season = linkedSignal({
    // The role is not used in the computation. It is part of the source so that a change of role
    // discards a season picked by hand.
    source: () => ({ role: this.form.role(), seasons: loaded(this.seasons) }),
    computation: ({ seasons }) => seasons && seasonOf(seasons, this.data.seasonId ?? seasonForNew(seasons)?.id),
  });

  protected async assign(): Promise<void> {
    const { form } = this;
    const code = form.role();
    // A team role with an empty team list also counts as blocked, so nothing is sent while the
    // teams are still loading.
    if (form.isBlocked()) return;
    // Instead of running the action, this leads to the field that lacks a value.
    if (form.group.invalid || !code) return void this.sending.run(() => undefined);
    const type = this.data.onlyPlayer ? 'assign-team-multiple' : 'assing-rol-users';
    const teamIds = form.teamIds();
    const subject = [
      this.translate.instant(`global.roles.${code}`),
      ...form.teamList().flatMap(({ id, name }) => (teamIds.includes(id) ? [`${name} (${this.season()?.title})`] : [])),
      selectedText(this.injector, this.data.users.length, this.data.leftOut),
    ].join(' · ');
    const names = listNames(
      this.translate,
      this.data.users.map((user) => whoIs(this.injector, user)),
    );
    // Holds the names rather than true, and is false for roles outside the staff. The warning is
    // then an empty text.
    const opensOffice = staffRoles.includes(code) && names;
    const warning = opensOffice ? this.translate.instant('module.shared.access.office', { names }) : '';
    const { leftOut } = this.data;
    if (!(await openConfirmDialog(this.injector, { type, subject, warning, leftOut }))) return;

    // `save` changes this object while the action runs, so the same object has to be handed to
    // `sending.run`. A copy would keep the first message.
    const failed = { default: 'module.shared.dialog.info.error-saved-information' };
    // May run twice, because `saveForUsers` repeats it with the remaining users if some are gone.
    // `concat` starts the second part only when the role has been given, and `defer` keeps its
    // function from running before that.
    const save = (present: Id[]) =>
      concat(
        form.assign(present),
        defer(async () => {
          if (!this.data.afterJoining) return;
          // Whatever fails from here on, they are in the team.
          failed.default = 'module.registrations.requests_still_pending';
          await this.data.afterJoining(present, teamIds[0]);
        }),
      );
    // The teams are checked first, so that a team deleted in the meantime stops the action before
    // any user is changed.
    const assign = async () => {
      await form.checkTeams();
      const users = this.data.users.map(({ id }) => id);
      await saveForUsers(this.injector, users, save);
    };
    // A failed run leaves the dialog open with its values, ready for another try.
    if (!(await this.sending.run(assign, failed))) return;
    this.userService.setUserRoles(null);
    this.dialogRef.close(true);
  }
}
