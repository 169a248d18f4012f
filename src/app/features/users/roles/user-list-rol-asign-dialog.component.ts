import { Component, computed, effect, inject, Injector, linkedSignal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, RoleCode, TeamListEntry } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog, openInfoDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { assignableRoles, rosterOf } from './assignable-roles';
import type { AssignedRole, RoleAssignData } from './assignable-roles';

/** Gives one role to several users with a single request. */
@Component({
  selector: 'app-user-list-rol-asign-dialog',
  imports: [AlertsComponent, DialogFrameComponent, FormFields, LoadStateComponent, MatOption, MatSelect, TranslatePipe],
  templateUrl: './user-list-rol-asign-dialog.component.html',
})
export class UserListRolAsignDialogComponent {
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, AssignedRole>>(MatDialogRef);
  private readonly isAdministrator = inject(AuthService).isAdministrator();
  protected readonly data = inject<RoleAssignData>(MAT_DIALOG_DATA);

  protected readonly title = this.data.onlyPlayer ? 'module.teams.assign_team' : 'module.shared.rol_assign.assign_rol';
  protected readonly roles = assignableRoles(this.isAdministrator);
  protected readonly form = new FormGroup({
    role: new FormControl<RoleCode | null>(this.data.onlyPlayer ? 'PLA' : null, Validators.required),
    /** A player joins one team; coaches and coordinators may join several. */
    teamId: new FormControl<Id | Id[] | null>(null, Validators.required),
  });
  protected readonly sending = submission(this.form);

  protected readonly role = toSignal(this.form.controls.role.valueChanges, {
    initialValue: this.form.controls.role.value,
  });
  protected readonly roster = computed(() => {
    const role = this.role();
    return role ? rosterOf[role] : undefined;
  });

  protected readonly sections = this.clubsService.getClubData()?.section ?? [];
  protected readonly seasons = rxResource({ stream: () => this.apiSeasonsService.getSeasons() });
  protected readonly seasonList = computed(() => (this.seasons.hasValue() ? this.seasons.value() : []));
  /** Every role starts from the first section and the first season. */
  protected readonly section = linkedSignal({ source: this.role, computation: () => this.sections.at(0) });
  protected readonly season = linkedSignal({
    source: () => ({ role: this.role(), seasons: this.seasonList() }),
    computation: ({ seasons }) => seasons.at(0),
  });

  protected readonly teams = rxResource({
    params: () => {
      const [roster, season, section] = [this.roster(), this.season(), this.section()];
      return roster && season && section && { roster, season: season.id, section: section.id };
    },
    stream: ({ params: { season, section } }) =>
      this.apiTeamsService
        .getClubTeams(season, this.clubsService.getClubId(), this.isAdministrator ? 'all' : 'true', section)
        .pipe(map((entries) => entries.map((entry) => this.teamChoice(entry)))),
  });
  protected readonly teamList = computed(() => (this.teams.hasValue() ? this.teams.value() : []));
  protected readonly isBlocked = computed(() => !!this.roster() && !this.teamList().length);
  protected readonly isPending = computed(() =>
    [this.seasons, this.teams].some((list) => list.isLoading() || list.error()),
  );

  constructor() {
    effect(() => {
      const first = this.teamList().at(0)?.id;
      const value = first && this.role() !== 'PLA' ? [first] : (first ?? null);
      this.form.controls.teamId.reset({ value, disabled: !first });
    });
  }

  protected async assign(): Promise<void> {
    const code = this.role();
    if (this.isBlocked()) return;
    if (this.form.invalid || !code) return this.form.markAllAsTouched();
    const type = this.data.onlyPlayer ? 'assign-team-multiple' : 'assing-rol-users';
    if (!(await openConfirmDialog(this.injector, { type, count: this.data.users.length }))) return;

    const teamIds = [this.form.value.teamId ?? []].flat();
    const result = { code, ...(teamIds.length === 1 && { team: this.teamLink(teamIds[0]) }) };
    const failed = 'module.shared.dialog.info.error-saved-information';
    if (!(await this.sending.run(() => this.request(code, teamIds), failed))) return;
    await openInfoDialog(this.injector, { type: 'sucess-saved-information' });
    this.userService.setUserRoles(null);
    this.dialogRef.close(result);
  }

  private request(code: RoleCode, teamIds: Id[]): unknown {
    const users = this.data.users.map(({ id }) => id);
    const roster = this.roster();
    // Given as a list, not even a single team becomes the current one.
    if (roster) return this.apiTeamsService.createTeamExistingMember(roster, users, teamIds);
    return code === 'MEM'
      ? this.apiUsersService.createClubMember(users, null)
      : this.apiUsersService.setUserRole(users, code);
  }

  /** The name depends on the team's club, which some responses give only on the entry, under either spelling. */
  private teamChoice({ team, clubId, ClubId }: TeamListEntry & { clubId?: Id; ClubId?: Id }) {
    const name = this.teamService.getCustomTeamName({ ...team, clubId: team.clubId ?? clubId ?? ClubId }, true);
    return { id: team.id, name };
  }

  private teamLink(id: Id): AssignedRole['team'] {
    const { name } = this.teamList().find((team) => team.id === id)!;
    return { title: `${name} (${this.season()?.title}) (${this.section()?.name})`, link: `/team/${id}/home` };
  }
}
