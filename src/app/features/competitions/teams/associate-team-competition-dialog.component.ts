/*
 * Offers the teams of a club for a competition and lets the user take one or create a new one.
 * `loadOffer` reads sections, sport and teams, and the signals built on it decide whether the
 * dialog starts with the list or with creating. `choose` and `create` each obtain a team and then
 * go through `enter`, which runs the caller's own step and closes the dialog with that team. Teams
 * already linked or created are remembered, so a retry does not repeat that request.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  linkedSignal,
  resource,
  viewChild,
} from '@angular/core';
import type { ElementRef } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { firstValueFrom, lastValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, TeamListEntry, TeamRecord } from '@core/records';
import { sectionRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { SportNamePipe } from '@shared/text/sport-name.pipe';
import { ImageRowComponent } from '@shared/zaldek-table/cells/image-row.component';
import type { AssociateTeamData, AssociateTeamResult } from '../open-dialogs';
import { associationRules, hostOf } from './association-rules';
import type { Association } from './association-rules';

/**
 * Keyed by HTTP status.
 */
const creationErrors = {
  409: 'module.competition.team_name_taken',
  500: 'module.competition.team_not_created',
};

/** The second step of adding a team: takes, links or creates a team of the chosen club. */
@Component({
  selector: 'app-associate-team-competition-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    ImageRowComponent,
    LoadStateComponent,
    MatButton,
    MatOption,
    MatSelect,
    SportNamePipe,
  ],
  templateUrl: './associate-team-competition-dialog.component.html',
  styleUrl: './team-dialogs.scss',
})
export class AssociateTeamCompetitionDialogComponent {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  protected readonly dialogRef = inject<MatDialogRef<unknown, AssociateTeamResult>>(MatDialogRef);
  protected readonly data = inject<AssociateTeamData>(MAT_DIALOG_DATA);
  protected readonly mayAddSections = inject(AuthService).hasSomeRole(sectionRoles);

  private readonly association: Association = {
    isSuper: inject(AuthService).isSuperAdmin(),
    currentClub: inject(ClubsService).getClubData()!,
    club: this.data.club,
    sportId: this.data.organizator.sportId,
  };
  protected readonly offer = resource({ loader: () => this.loadOffer() });
  /**
   * Reading `value()` of a resource that has failed throws, so `hasValue()` is asked first and the
   * signals below see undefined instead.
   */
  private readonly loaded = computed(() => (this.offer.hasValue() ? this.offer.value() : undefined));
  /**
   * A club without teams goes straight to creating. While the offer is loading, undefined is not
   * 0, so this is false. `startCreating` can override it until the offer changes.
   */
  protected readonly isCreating = linkedSignal(() => this.loaded()?.teams.length === 0);
  protected readonly needsSection = computed(() => this.isCreating() && !this.loaded()?.canCreateTeam);

  /**
   * Starts with the section the rules preset and stays writable, so another can be picked.
   */
  protected readonly sectionId = linkedSignal(() => this.loaded()?.presetSection ?? null);
  protected readonly form = new FormGroup({ name: requiredText() });
  /**
   * The form counts only while a team is being created; choosing an existing team must not fail
   * because the name is empty.
   */
  protected readonly sending = submission(() => (this.isCreating() ? this.form : null));
  // Another try after a failure goes on with these teams.
  private readonly linked = new Map<Id, TeamRecord>();
  /**
   * Set once the platform has returned the new team, even if entering it fails afterwards.
   */
  private created?: TeamRecord;
  private readonly nameInput = viewChild<ElementRef<HTMLElement>>('name');

  protected async choose({ team, owner }: Pick<TeamListEntry, 'team' | 'owner'>): Promise<void> {
    const link = { target: team.id, parent: this.association.currentClub.clubParent, sectionId: this.sectionId() };
    await this.sending.run(async () => {
      // A team with an owner, or any team if the rules allow it, is entered as it is. Any other
      // has to be linked first, and the team returned by that request is the one entered.
      if (owner || this.loaded()?.takesAnyTeam) return this.enter(team);
      const linked =
        this.linked.get(team.id) ?? (await firstValueFrom(this.apiTeamsService.vinculateTeamCompetition(link)));
      // Stored before `enter`, so if that step fails, the next try finds the link and skips the
      // request.
      this.linked.set(team.id, linked);
      await this.enter(linked);
    });
  }

  protected startCreating(): void {
    // Removes the error left by a failed choice, since both ways share `sending`.
    this.sending.error.set('');
    this.isCreating.set(true);
    // The name field may not exist until `isCreating` has been rendered, so the focus waits for
    // that. The injector is passed because an event handler runs outside an injection context.
    afterNextRender(() => this.nameInput()?.nativeElement.focus(), { injector: this.injector });
  }

  protected async create(): Promise<void> {
    if (this.needsSection()) return;
    const { seasonId, club } = this.data;
    // The body is read before the submission starts, so disabling the form later does not affect
    // it.
    const body = { name: this.form.controls.name.value, seasonId, target: club.id, sectionId: this.sectionId() };
    await this.sending.run(async () => {
      // After a failed request `created` is still undefined and the next try sends it again. After
      // a failed `enter` it is set, so no second team is created.
      this.created ??= await firstValueFrom(this.apiTeamsService.createTeam(body));
      // What is typed from now on would not be saved.
      this.form.disable();
      await this.enter(this.created);
    }, creationErrors);
  }

  private async enter(team: TeamRecord): Promise<void> {
    // `lastValueFrom` waits for completion and rejects if nothing was emitted. The default value
    // lets a step that completes without a value count as done.
    await lastValueFrom(this.data.enter(team), { defaultValue: null });
    this.dialogRef.close(team);
  }

  protected goToSections(): void {
    // Closes without a team, so the caller receives undefined.
    this.dialogRef.close();
    void this.globalVars.navigate('/admin/config/sections');
  }

  private async loadOffer() {
    const { sportId, club } = this.association;
    // The sections are those of the host club, which `hostOf` determines, while the teams further
    // down are those of the chosen club.
    const [{ rows: sections }, sport] = await Promise.all([
      firstValueFrom(this.apiSectionsService.getSectionBySport(sportId, hostOf(this.association).id, true)),
      this.apiSectionsService.getSport(sportId),
    ]);
    const rules = associationRules(
      this.association,
      sections.map(({ id }) => id),
    );
    // Has to wait for the rules, because `rules.sectionIds` is part of the request.
    const teams = await firstValueFrom(
      this.apiTeamsService.getClubTeamsCompetition(this.data.seasonId, club.id, 'true', rules.sectionIds),
    );
    // Spreading the rules puts `canCreateTeam`, `presetSection` and `takesAnyTeam` beside the
    // loaded lists, where the signals and `choose` read them.
    return { ...rules, sections, sport, teams };
  }
}
