import { Component, computed, effect, inject, Injector, linkedSignal, resource } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/dates';
import type { Id, RoleCode } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { TeamMembersAddUserSharedComponent } from '@features/teams/shared/add-member/team-members-add-user-shared.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openInfoDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { settled } from '../person/person';
import { TextFieldComponent } from '../person/text-field.component';
import { textControl } from '../settings/forms/user-forms';
import { rosterOf } from './assignable-roles';
import type { RolAsignData } from './open-role-dialog';
import { itemsOf, roleChoices } from './role-rules';

/** An administrator gives one person a role here. Anybody else asks the club for the tutor or player role. */
@Component({
  selector: 'app-rol-asign-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    TeamMembersAddUserSharedComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './rol-asign-dialog.component.html',
})
export class RolAsignDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, { saved: true }>>(MatDialogRef);

  protected readonly data = inject<RolAsignData>(MAT_DIALOG_DATA);
  private readonly userId = this.userService.getData(this.data.userPos)?.id ?? '-1';
  private readonly held = this.data.infoRoles ?? [];
  protected readonly isAdmin = inject(AuthService).isClubAdministrator();
  protected readonly today = dayOf(new Date());
  protected readonly verb = this.data.edit
    ? 'global.button.edit_info'
    : this.isAdmin
      ? 'module.shared.rol_assign.assign_rol'
      : 'module.shared.rol_assign.request_rol';

  protected readonly sections = rxResource({ stream: () => this.apiSectionsService.getAllSections() });
  protected readonly choices = computed(() => {
    const sections = settled(this.sections);
    return sections ? roleChoices(this.isAdmin, sections.length > 0, this.held) : [];
  });
  protected readonly role = linkedSignal<RoleCode | undefined>(() =>
    this.data.edit ? 'MEM' : this.choices().find(({ blocked }) => !blocked)?.code,
  );
  protected readonly roster = computed(() => rosterOf[this.role()!]);
  protected readonly picksSupervised = computed(() => this.isAdmin && this.role() === 'TUT');

  /** Every role starts from the first section. */
  protected readonly sectionId = linkedSignal({
    source: this.role,
    computation: () => settled(this.sections)?.at(0)?.id,
  });
  protected readonly teams = resource({
    params: () => (this.roster() && this.sectionId() ? { code: this.role()!, section: this.sectionId()! } : undefined),
    loader: ({ params }) => this.loadTeams(params.code, params.section),
  });
  private readonly firstFreeTeam = computed(() => settled(this.teams)?.find(({ blocked }) => !blocked)?.id);
  protected readonly isBlocked = computed(() => !this.role() || (!!this.roster() && !this.firstFreeTeam()));

  protected readonly teamForm = new FormGroup({ teamId: new FormControl<Id | Id[] | null>(null, Validators.required) });
  protected readonly memberForm = new FormGroup({
    memberNumber: new FormControl(this.data.value ?? '', { nonNullable: true }),
  });
  protected readonly tutorForm = new FormGroup({
    firstName: textControl('', notBlank),
    lastName: textControl('', notBlank, Validators.minLength(3)),
    birthdate: textControl(null, Validators.required),
  });
  protected readonly form = computed<FormGroup>(() =>
    this.roster() ? this.teamForm : this.role() === 'TUT' ? this.tutorForm : this.memberForm,
  );
  protected readonly sending = submission(this.form);

  constructor() {
    effect(() => {
      const first = this.firstFreeTeam();
      const value = !this.isAdmin ? '-1' : this.role() === 'PLA' ? (first ?? null) : first ? [first] : [];
      this.teamForm.controls.teamId.reset({ value, disabled: !first });
    });
    inject(AppService).subscribe('supervisedAsign', ({ saved }) => this.showInfoDialog(saved));
  }

  protected showActions(code: RoleCode): void {
    this.memberForm.reset();
    this.tutorForm.reset();
    this.role.set(code);
  }

  protected async applyRole(): Promise<void> {
    if (this.isBlocked() || this.picksSupervised()) return;
    const request = () => (this.isAdmin ? this.assign(this.role()!) : this.askFor(this.role()!));
    if (await this.sending.run(request, 'module.shared.dialog.info.error-saved-information'))
      await this.showInfoDialog(true);
  }

  private assign(code: RoleCode): unknown {
    const roster = this.roster();
    // Given as a list, not even a single team becomes the current one.
    if (roster)
      return this.apiTeamsService.createTeamExistingMember(
        roster,
        this.userId,
        [this.teamForm.value.teamId ?? []].flat(),
      );
    return code === 'MEM'
      ? this.apiUsersService.createClubMember(this.userId, this.memberForm.value.memberNumber)
      : this.apiUsersService.setUserRole(this.userId, code);
  }

  private askFor(code: RoleCode): unknown {
    if (code === 'TUT') return this.apiInscriptionsService.requestRol('TUT', this.tutorForm.value, this.clubId);
    const teamId = String(this.teamForm.value.teamId);
    return this.apiInscriptionsService.requestRol('PLA', undefined, this.clubId, teamId === '-1' ? '' : teamId);
  }

  private async showInfoDialog(saved: boolean): Promise<void> {
    this.userService.setUserRoles(null);
    await openInfoDialog(this.injector, { type: saved ? 'sucess-saved-information' : 'error-saved-information' });
    if (saved) this.dialogRef.close({ saved });
  }

  private async loadTeams(code: RoleCode, section: Id) {
    const entries = await firstValueFrom(
      this.apiTeamsService.getClubTeams(this.data.season, this.clubId, this.isAdmin ? 'all' : 'true', section),
    );
    return entries.map(({ team: record }) => ({
      id: record.id,
      name: this.teamService.getCustomTeamName({ ...record, clubId: record.clubId ?? this.clubId }, true),
      blocked: itemsOf(this.held, code).some(({ id }) => id === record.id),
    }));
  }
}
