/*
 * Runs one dialog for several uses, told apart by the injected data: adding a member in a role,
 * two kinds of request for the player role, and assigning a registration request to a team. On
 * opening, open() loads the seasons, sections and request and then sets the season control, which
 * starts the loading of that season's teams. Both results meet in loaded, from which the options,
 * the preselection and the need for a team are derived. On submit the control passes to the
 * linking table, to the sports data form, to assign(), or straight to closing.
 */
import { Component, computed, effect, inject, resource, signal, untracked, viewChild } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loadSeasons, seasonForNew, seasonOf } from '@communications/seasons-resource';
import type { Id, Json, MergedInscriptionData, SportSectionRecord } from '@core/records';
import { changesRoster } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { SectionsService } from '@core/services/sections.service';
import { TeamService } from '@core/services/team.service';
import { SportsDataComponent } from '@features/registrations/shared/sports-data.component';
import { ClubRequestInfoDialogComponent } from '@features/users/shared/club-request-info-dialog.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { SelectChoice } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { LabelPipe } from '@shared/text/label.pipe';
import { roleWords } from '../add-member/member-roles';
import type { TeamMembersAddDialogData, TeamMembersAddDialogResult } from '../shared/open-dialogs';
import { typedWearer } from '../shared/shirt-numbers';
import { noTeam } from '../no-team';
import { freeTeams, groupBySection, teamOptions } from './team-options';
import { TeamPlayersVinculationComponent } from './team-players-vinculation.component';
import type { PlayerLinking } from './player-linking';

/** Asks for a season and a team: for a new member, a request for the player role, or a registration request. */
@Component({
  selector: 'app-team-members-add-dialog',
  imports: [
    AlertsComponent,
    ClubRequestInfoDialogComponent,
    DialogFrameComponent,
    FormFields,
    LabelPipe,
    LoadStateComponent,
    SelectFieldComponent,
    SportsDataComponent,
    TeamPlayersVinculationComponent,
  ],
  templateUrl: './team-members-add-dialog.component.html',
  styles: `
    app-alerts {
      margin-block: var(--space-2);
    }
  `,
})
export class TeamMembersAddDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly sectionsService = inject(SectionsService);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly dialogRef = inject<MatDialogRef<unknown, TeamMembersAddDialogResult>>(MatDialogRef);
  private readonly authService = inject(AuthService);
  private readonly isAdministrator = this.authService.isAdministrator();
  /**
   * Has to stay above the fields below, whose initialisers read it for the flags, the form and the
   * title.
   */
  private readonly data = inject<TeamMembersAddDialogData>(MAT_DIALOG_DATA);

  protected readonly param = this.data.param ?? {};
  protected readonly isRolRequest = this.data.type === 'request-rol';
  protected readonly isRolAdminRequest = this.data.type === 'adminRolRequest';
  protected readonly isInscription = !!this.param.inscription;
  protected readonly noTeam = noTeam;

  /**
   * The season starts undefined and is set by open(). The number is optional: an empty field
   * passes the pattern, as do 0 and 12, while -1 and 1.5 do not.
   */
  protected readonly dataForm = new FormGroup({
    season: new FormControl<Id | undefined>(undefined, { nonNullable: true }),
    team: new FormControl(this.param.data?.teamId ?? noTeam, { nonNullable: true }),
    numberPlayer: new FormControl<number | null>(null, Validators.pattern(/^\d+$/)),
  });
  protected readonly sending = submission(this.isInscription ? this.dataForm : null);
  /**
   * Has no initial value, so it is undefined until the season control first emits. It subscribes
   * at construction, before open() sets that control, and so does not miss the value.
   */
  private readonly season = toSignal(this.dataForm.controls.season.valueChanges);
  protected readonly teamSelected = toSignal(this.dataForm.controls.team.valueChanges, {
    initialValue: this.dataForm.controls.team.value,
  });

  protected readonly wearer = typedWearer(this.dataForm.controls.numberPlayer, () =>
    this.isInscription ? this.teamSelected() : undefined,
  );

  /**
   * The loader also has an effect outside its result: open() sets the season control.
   */
  protected readonly opening = resource({ loader: () => this.open() });
  private readonly sections = computed(() => (this.opening.hasValue() ? this.opening.value().sections : []));
  /**
   * Idle while the season is undefined. A new season drops the old teams at once, so loaded goes
   * back to null and submitting is blocked until the new ones arrive.
   */
  protected readonly seasonTeams = rxResource({
    params: () => this.season(),
    stream: ({ params }) => this.getSeasonTeams(params),
  });
  /** The applicant may be in a team already, and need no other one. */
  protected readonly ownTeams = computed(() => (this.seasonTeams.hasValue() ? this.seasonTeams.value().ownNames : ''));
  /**
   * Null until both the sections and the season's teams are there, which lets the signals below
   * tell "still loading" from "no teams".
   */
  private readonly loaded = computed(() => {
    if (!this.opening.hasValue() || !this.seasonTeams.hasValue()) return null;
    const { entries, userTeams } = this.seasonTeams.value();
    // For a registration the applicant's own teams are left out of this call, so that they remain
    // available as a choice.
    return { userTeams, teams: teamOptions(entries, this.sections(), this.isInscription ? [] : userTeams) };
  });
  /**
   * The user's own teams count here for a registration too. Someone in team 10 may thus still
   * choose it, but of teams 10 and 20 just 20 is free to be proposed.
   */
  private readonly free = computed(() => freeTeams(this.loaded()?.teams ?? [], this.loaded()?.userTeams ?? []));
  protected readonly teamsLoaded = computed(() => !!this.loaded());
  /** A member is only added without a team in a season that has none. */
  protected readonly needsTeam = computed(() =>
    this.isInscription ? !!this.loaded()?.teams.length : !!this.data.rol && this.free().length > 0,
  );
  protected readonly teamsShow = computed(() => groupBySection(this.loaded()?.teams ?? [], this.sections()));
  /**
   * Undefined while no team is chosen, since noTeam matches no team id.
   */
  protected readonly sportId = computed(
    () => this.teamsShow().find(({ teams }) => teams.some(({ id }) => id === this.teamSelected()))?.sportId,
  );
  /**
   * An entry for going without a team is offered to the two role requests alone. Each team carries
   * its section's name as heading.
   */
  protected readonly teamChoices = computed((): SelectChoice[] => {
    const text = this.isRolRequest ? 'module.teams.continue_without_selecting' : 'module.teams.select_team';
    return [
      ...(this.isRolRequest || this.isRolAdminRequest ? [{ id: noTeam, name: text }] : []),
      ...this.teamsShow().flatMap(({ name: heading, teams }) =>
        teams.map(({ id, editableName: name, disabled }) => ({ id, name, disabled, heading })),
      ),
    ];
  });
  /**
   * Can be true for a registration, or for a team that was preselected by the caller.
   */
  protected readonly alreadyInTeam = computed(() => !!this.loaded()?.userTeams.includes(this.teamSelected()));
  protected readonly showInscription = signal(true);

  /**
   * Undefined until the linking table is rendered. Until then verb falls back to its default text
   * and canSubmit is false for an administrator's request.
   */
  protected readonly linking = viewChild<PlayerLinking>('linking');
  private readonly sportsData = viewChild<SportsDataComponent>('sportsData');

  /**
   * Undefined when no role is being added; title and verb then fall back to a translation key.
   */
  private readonly addMember =
    this.data.rol &&
    this.translate.instant('module.teams.add_role_named', {
      role: this.translate.instant(`module.teams.${roleWords[this.data.rol]}`),
    });
  protected readonly title = this.addMember ?? 'module.teams.player_request';
  protected readonly verb = computed(() => {
    if (this.isRolAdminRequest) return this.linking()?.verb() ?? 'module.teams.create_player';
    return this.isInscription ? 'module.teams.assign_team' : (this.addMember ?? 'module.teams.player_requested');
  });
  /**
   * A registration needs a real team even in a season that has none, where needsTeam is false and
   * the form alone would let noTeam pass.
   */
  protected readonly canSubmit = computed(() => {
    if (this.isRolAdminRequest) return !!this.linking()?.isReady();
    return this.teamsLoaded() && !(this.isInscription && this.teamSelected() === noTeam);
  });

  constructor() {
    const { team } = this.dataForm.controls;
    // noTeam is a non-empty string, which the built-in required validator would accept, so this
    // one reports the same error for it.
    team.addValidators(({ value }) => (value === noTeam && this.needsTeam() ? { required: true } : null));
    // Proposes a team when the season's teams arrive: with 20 as the only free team it selects 20,
    // with 10 and 20 it selects none. Setting noTeam again is not idle, since it makes the control
    // validate anew, and validators do not run by themselves when needsTeam changes. The selected
    // team is read untracked, as otherwise choosing "no team" would rerun the effect and put the
    // single free team back.
    effect(() => {
      const free = this.free();
      // Nobody has chosen the first of several teams, whose coaches may read its members' data.
      if (this.teamsLoaded() && untracked(this.teamSelected) === noTeam)
        team.setValue(free.length === 1 ? free[0].id : noTeam);
    });
    effect(() => {
      // A refusal was about the team that was chosen then.
      this.teamSelected();
      this.sending.error.set('');
    });
  }

  /** Only the first season keeps a preselected team. */
  protected onSeasonChange(): void {
    // Needed for the effect on free teams, which leaves a chosen team alone. Without the reset, a
    // team of the previous season would stay selected in the new one.
    this.dataForm.controls.team.setValue(noTeam);
  }

  protected onSubmit(): void {
    // Both checks count: canSubmit covers data that is still loading and the state of the linking
    // table, and the form covers a required team and a malformed number.
    if (!this.canSubmit() || this.dataForm.invalid) return;
    // An administrator's request is sent by the linking table. Other non-registrations close with
    // the team id, which may be noTeam. A registration first consults its sports data form, or is
    // assigned with empty data if that form is not shown.
    if (this.isRolAdminRequest) void this.linking()?.onSubmit();
    else if (!this.isInscription) this.dialogRef.close({ team: this.teamSelected() });
    else if (this.showInscription()) this.sportsData()?.ask();
    else void this.assign({});
  }

  /**
   * Skips the checks of onSubmit(), so the result may carry noTeam.
   */
  protected close(): void {
    this.dialogRef.close({ team: this.teamSelected() });
  }

  protected async assign(playerForm: Json): Promise<void> {
    const { team, numberPlayer: number } = this.dataForm.getRawValue();
    // The number key is left out for null alone, so shirt number 0 is still sent.
    const choice = { team, playerForm, isInscription: true, ...(number !== null && { number }) } as const;
    // Closes after a successful run only; after a failure the dialog stays open with its input,
    // ready for another attempt. Without an assign callback nothing is sent from here, and the
    // caller gets the choice as the dialog's result.
    if (await this.sending.run(() => this.data.assign?.(choice), 'module.registrations.team_assign_error'))
      this.dialogRef.close(choice);
  }

  /**
   * Loads in parallel what the dialog needs before teams can be shown; if one part fails, opening
   * has no value. With isTable a registration request is fetched by its id, otherwise the data
   * passed in is used as it stands.
   */
  private async open() {
    const { param } = this;
    const requestedTeam = this.isRolAdminRequest && param.data?.teamId;
    const [seasons, sections, request, requested] = await Promise.all([
      loadSeasons(this.apiSeasonsService),
      this.loadSections(),
      this.isInscription && param.isTable ? this.loadRequest(String(param.data?.id)) : param.data,
      requestedTeam ? this.apiTeamsService.getTeam(requestedTeam) : null,
    ]);
    // The season of the requested team comes first. Failing that, a registration starts in the
    // season it was given, and the other uses in the one for new entries.
    const season =
      requested?.team.season ?? seasonOf(seasons, this.isInscription ? param.season : seasonForNew(seasons)?.id);
    // Emitting the season triggers the first load of teams. An undefined id would leave that
    // resource idle.
    this.dataForm.controls.season.setValue(season?.id);
    return { seasons: seasons.all, sections, request: request as MergedInscriptionData };
  }

  /**
   * Goes together with the visibility in getSeasonTeams(): administrators get all sections and all
   * teams, others the visible ones. Teams are grouped by these sections, so the two rules should
   * change together.
   */
  private async loadSections(): Promise<SportSectionRecord[]> {
    if (!this.isAdministrator) return this.sectionsService.getVisibleSections();
    return firstValueFrom(this.apiSectionsService.getAllSections());
  }

  private async loadRequest(id: Id) {
    const { inscriptions } = await firstValueFrom(this.apiInscriptionsService.getInscriptionRequestByIdNew(id));
    const [request] = inscriptions[0].inscriptionRequest;
    const { inscriptionCheckForms: checkForms } = request as { inscriptionCheckForms?: unknown[] };
    // Brings the fetched request into the shape used for merged registrations, with the check
    // forms under a shorter name and the single id in a list: inscriptionId 5 becomes
    // inscriptionIds [5].
    return { ...request, checkForms, inscriptionIds: [request.inscriptionId] };
  }

  private getSeasonTeams(seasonId: Id) {
    const visibility = this.isAdministrator ? 'all' : 'true';
    // Emits once, after both requests have completed, and fails if either does. When a role is
    // being added, entries keeps just the teams whose roster the current user may change; the
    // member's own teams are not filtered that way.
    return forkJoin([
      this.apiTeamsService.getClubTeamsByUser(this.param.userId ?? '-1', seasonId, false, visibility),
      this.apiTeamsService.getClubTeams(seasonId, undefined, visibility),
    ]).pipe(
      map(([own, entries]) => ({
        entries: this.data.rol ? entries.filter(({ team }) => changesRoster(this.authService, team.id)) : entries,
        userTeams: own.map(({ team }) => team.id),
        ownNames: own.map(({ team }) => this.teamService.getCustomTeamName(team, true)).join(', '),
      })),
    );
  }
}
